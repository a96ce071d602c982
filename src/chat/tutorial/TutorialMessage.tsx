import { useEffect, useState } from 'react';
import { logEvent } from '../../core/analytics';
import { callableCampaignTutorialStep } from '../../core/callables';
import { catchUnknownError } from '../../core/errors';
import {
  getInstructionDelay,
  STEP_ACTIONS,
  type Step,
  type StepAction,
} from '../../messaging/tutorial/steps';
import { TutorialFinished } from './TutorialFinished';
import { TutorialMessageView } from './TutorialMessageView';
import { useIsScriptDue, useTutorialStep } from './useTutorialStep';

const logStep = (step: string) => {
  if (step === 'WELCOME') logEvent('TUTORIAL_START');
  if (step === 'END') logEvent('TUTORIAL_DONE');
  logEvent('TUTORIAL_STEP', { step });
};

/** An instruction comes when the messages before it have been read, and at once to who comes back to it. */
const useIsTime = (campaignId: string, step: Step | undefined) => {
  const isDue = useIsScriptDue(campaignId);
  const [found, setFound] = useState(step);
  if (!found && step) setFound(step);
  const [shown, setShown] = useState<Step>();
  if (step && step === found && step !== shown && isDue === false) setShown(step);
  useEffect(() => {
    if (!step) return undefined;
    const timer = setTimeout(() => setShown(step), getInstructionDelay(step));
    return () => clearTimeout(timer);
  }, [step]);
  // Whoever has to try again finds it standing there: taken away for a moment, it would be read out twice.
  return !!step && step.instruction === shown?.instruction;
};

interface Props {
  campaignId: string;
  /** The user has pressed the button of a step, and the story goes on. */
  onNext: () => void;
}

/** What to do next in the tutorial; nothing in other campaigns. */
export function TutorialMessage({ campaignId, onNext }: Props) {
  const step = useTutorialStep(campaignId);
  const isTime = useIsTime(campaignId, step);
  const [running, setRunning] = useState<StepAction>();
  const [isFinished, setFinished] = useState(false);
  useEffect(() => {
    if (step) logStep(step.key);
  }, [step]);
  if (!step && isFinished) return <TutorialFinished onClose={() => setFinished(false)} />;
  if (!step?.instruction) return null;

  const press = (action: StepAction) => {
    setRunning(action);
    callableCampaignTutorialStep({ campaignId, action })
      .then(() => {
        if (action === STEP_ACTIONS.NEXT) onNext();
        if (step.key !== 'END' || action !== STEP_ACTIONS.FINISH) return;
        logEvent('TUTORIAL_FINISH');
        setFinished(true);
      })
      .catch(catchUnknownError(`TutorialMessage action ${campaignId} ${step.key} ${action}`))
      .finally(() => setRunning(undefined));
  };
  return <TutorialMessageView step={step} isTime={isTime} running={running} onAction={press} />;
}
