import type { Reducer, UnknownAction } from 'redux';

export interface Action<P = unknown> extends UnknownAction {
  type: string;
  payload: P;
}

interface ActionCreator<A extends unknown[], P> {
  (...args: A): Action<P>;
  type: string;
}

/** `prepare` makes the payload of the arguments. */
export const createAction = <A extends unknown[], P>(
  type: string,
  prepare: (...args: A) => P,
): ActionCreator<A, P> => Object.assign((...args: A) => ({ type, payload: prepare(...args) }), { type });

type Handler<S> = [type: string, handle: (state: S, payload: never) => S];

/** Binds a creator to what its action does with a slice. */
export const on = <S, P>(
  creator: { (...args: never[]): Action<P>; type: string },
  handle: (state: S, payload: P) => S,
): Handler<S> => [creator.type, handle];

export const createSlice = <S>(initial: S, ...handlers: Handler<S>[]): Reducer<S> => {
  const byType = new Map(handlers);
  return (state = initial, action) => {
    const handle = byType.get(action.type);
    return handle ? handle(state, (action as Action).payload as never) : state;
  };
};
