/**
 * The code of the browser's workers. It stays in memory once it has come: a new worker starts without a network, and
 * when the browser's own store of files has been emptied.
 */
const codes = new Map<string, Promise<string>>();

const fetchCode = async (path: string) => {
  const answer = await fetch(path).catch(() => undefined);
  if (!answer?.ok) throw new Error('Network Error');
  return URL.createObjectURL(await answer.blob());
};

/** Answers the address that `new Worker` takes. */
export const loadWorkerCode = (path: string) => {
  const code = codes.get(path) ?? fetchCode(path);
  codes.set(path, code);
  code.catch(() => codes.delete(path));
  return code;
};
