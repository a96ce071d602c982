import { unknownError } from '../../core/errors';
import { setAppLoading } from './loading';

/** For a server call that the user waits for: covers the app, and tells of a failure. */
export const whileLoading = async (message: string, run: () => Promise<unknown>, context: string) => {
  const showDone = setAppLoading(message);
  try {
    await run();
  } catch (error) {
    unknownError(error, context);
  } finally {
    showDone();
  }
};
