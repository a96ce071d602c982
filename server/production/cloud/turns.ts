/** A transaction that hangs must not hold up the others for longer; nor must two that wait for each other. */
const LONGEST = 3000;

export interface Turns {
  /** Ends once nobody else has the document. */
  take: (path: string) => Promise<void>;
  /** Lets the next ones go on. */
  end: () => void;
}

/**
 * Transactions of one running function that read the same document take turns. The cloud lets rivals meet only at their
 * commit, and each loser then begins anew: fifty messages to one chat would take a minute. Nothing relies on it, since the
 * cloud itself decides between functions that run side by side.
 */
export const createTurns = (longest = LONGEST) => {
  const lines = new Map<string, Promise<void>>();

  return (): Turns => {
    const held = new Map<string, () => void>();
    return {
      take: async path => {
        if (held.has(path)) return;
        const before = lines.get(path);
        let timer: NodeJS.Timeout | undefined;
        const turn = new Promise<void>(resolve => {
          held.set(path, () => {
            clearTimeout(timer);
            if (lines.get(path) === turn) lines.delete(path);
            resolve();
          });
        });
        lines.set(path, turn);
        await before;
        const end = held.get(path);
        if (end) timer = setTimeout(end, longest);
      },
      end: () => {
        for (const end of held.values()) end();
        held.clear();
      },
    };
  };
};
