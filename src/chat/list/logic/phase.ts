/**
 * What an open list is doing, and which steps lead from there. A step that a phase does not name changes nothing: however
 * late an older page arrives, a list that follows its chat goes on following it.
 *
 * How the user stands to it is the view's to say: who is at the newest end (`atBottom`) of a list that is following goes
 * along with what comes, and has read it.
 */
const PHASES = {
  /** A window of messages is being read, around one of them. What comes meanwhile waits. */
  opening: { reload: 'opening', draw: 'settling' },
  /** The window lies under a cover until the view stands at its place. What comes still waits. */
  settling: { reload: 'opening', follow: 'following', detach: 'detached' },
  /** The window reaches the newest message, and takes in what comes. */
  following: { reload: 'opening' },
  /** The window ends before the newest message: what comes is loaded with its page. */
  detached: { reload: 'opening', follow: 'following' },
} as const;

export type Phase = keyof typeof PHASES;
export type Step = 'reload' | 'draw' | 'follow' | 'detach';

export const getNextPhase = (phase: Phase, step: Step): Phase => {
  const steps: Partial<Record<Step, Phase>> = PHASES[phase];
  return steps[step] ?? phase;
};

export const checkIsLoading = (phase: Phase) => phase === 'opening' || phase === 'settling';
