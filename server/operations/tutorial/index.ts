/*
 * Ties the tutorial's calls to their operations and registers postScript, the job that says the
 * script's waiting lines one at a time.
 */
import type { Feature } from '../feature';
import { createTutorial } from './createTutorial';
import { deleteTutorial } from './deleteTutorial';
import { postScript } from './script';
import { stepTutorial } from './stepTutorial';

export const tutorial = {
  forUsers: {
    CAMPAIGN_TUTORIAL_CREATE: createTutorial,
    CAMPAIGN_TUTORIAL_DELETE: deleteTutorial,
    CAMPAIGN_TUTORIAL_STEP: stepTutorial,
  },
  jobs: { postScript },
} satisfies Feature;
