/*
 * Gathers what listings offer the server: operations that users call by name, a delayed job, and
 * the step for an account that ends.
 */
import type { Feature } from '../feature';
import { answerRequest } from './answerRequest';
import { askToJoin } from './askToJoin';
import { acknowledgeAnswer, cancelRequest, endJoinWait } from './closeRequest';
import { endRequests } from './requests';
import { searchListings } from './search';
import { updateListing } from './update';

/**
 * The job's key equals the kind that closing a request passes to addJob.
 */
export const listings = {
  endAccount: endRequests,
  forUsers: {
    LFP_ACK_ASK_TO_JOIN: acknowledgeAnswer,
    LFP_ASK_TO_JOIN: askToJoin,
    LFP_CANCEL_ASK_TO_JOIN: cancelRequest,
    LFP_RESPOND_ASK_TO_JOIN: answerRequest,
    LFP_SEARCH: searchListings,
    LFP_UPDATE: updateListing,
  },
  jobs: { endJoinWait },
} satisfies Feature;
