const SECOND = 1000;

export const wait = (milliseconds = SECOND) =>
  new Promise<void>(resolve => {
    setTimeout(resolve, milliseconds);
  });
