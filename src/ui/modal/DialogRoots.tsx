import { ConfirmRoot } from './confirm';
import { LoadingRoot } from './loading';
import { SelectRoot } from './select';

/** Draws what `confirm`, `select` and `setAppLoading` ask for; mounted once, as long as the app shows. */
export const DialogRoots = () => (
  <>
    <ConfirmRoot />
    <SelectRoot />
    <LoadingRoot />
  </>
);
