import type { OnError, Release } from '../local/types';
import type { Listen } from './types';

type Args<Options, OnNext> = [options: Options, onNext: OnNext, onError?: OnError];

/** For members whose options may be left out: then the function comes first. */
export const createListen =
  <Options extends object, OnNext>(
    start: (...args: Args<Options, OnNext>) => Release,
  ): Listen<Options, OnNext> =>
  (first: Options | OnNext, second?: OnNext | OnError, third?: OnError) =>
    typeof first === 'function'
      ? start({} as Options, first, second as OnError | undefined)
      : start((first ?? {}) as Options, second as OnNext, third);
