import { useEffect, useState } from 'react';
import { catchUnknownError } from '../../core/errors';
import type { Option } from './Options';

export interface OptionsSource {
  options?: readonly Option[];
  /** Asked each time the menu opens, unless there are `options`. */
  getOptions?: () => Promise<readonly Option[] | undefined>;
  visible: boolean;
}

export const useOptions = ({ options, getOptions, visible }: OptionsSource) => {
  const [produced, setProduced] = useState<readonly Option[]>([]);
  useEffect(() => {
    if (!visible || options || !getOptions) return undefined;
    let isAwaited = true;
    getOptions()
      .then(list => {
        if (isAwaited) setProduced(list ?? []);
      })
      .catch(catchUnknownError('MoreOptions getOptions'));
    return () => {
      isAwaited = false;
    };
  }, [visible, options, getOptions]);
  return options ?? produced;
};
