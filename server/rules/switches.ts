import type { TestSwitches } from '../options';
import type { Guard } from './guard';

/** The rules, with what a test has switched: some writes are refused, and its administrator reaches every node. */
export const withSwitches = (guard: Guard, test: TestSwitches): Guard => {
  const isRefused = (path: string) => test.refuseWrites.some(prefix => path.startsWith(prefix));
  return {
    ...guard,
    writeDocument: (caller, write) => !isRefused(write.path) && guard.writeDocument(caller, write),
    readNode: (caller, path) => caller?.administrator || guard.readNode(caller, path),
    writeNode: (caller, path, value) =>
      caller?.administrator || (!isRefused(path) && guard.writeNode(caller, path, value)),
  };
};
