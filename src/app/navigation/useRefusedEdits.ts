import { useEffect } from 'react';
import { catchInternalError } from '../../core/errors';
import { persist } from '../../core/persist';
import { onRefusedWrite } from '../../data/refs/refusals';

const CHARACTER_PATH = /^campaigns\/[^/]+\/characters$/;

/** Sheets and inventories are written without waiting for the server, which may think otherwise when it hears of it. */
export const useRefusedEdits = () => {
  useEffect(
    () =>
      onRefusedWrite(write => {
        if (!CHARACTER_PATH.test(write.ref.colPath)) return;
        persist(() => import('../../characters/refused/tellRefusedEdit'))
          .then(code => code.tellRefusedEdit(write))
          .catch(catchInternalError('useRefusedEdits'));
      }),
    [],
  );
};
