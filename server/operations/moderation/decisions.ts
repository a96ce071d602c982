import type { LfpType, ModerationAction, ReportContext } from '../../../src/core/constants';
import type { TextName } from '../../../src/i18n/keys';
import type { Call } from '../cloud';
import {
  allowListing,
  ban,
  banFromListing,
  changeListingType,
  removeMessage,
  removePicture,
  removeText,
  type Subject,
  unban,
  unlist,
} from './content';

interface Decision {
  /** What the host types. */
  word: string;
  /** After "This" and before the subject's name. */
  says: string;
  /** What it can be about; absent: everything. */
  contexts?: readonly ReportContext[];
  change?: (call: Call, subject: Subject, type: LfpType) => Promise<unknown>;
  /** Who is told; absent: nobody. */
  tells?: 'reported' | 'reporter';
  /** What it says of the report that it answers. */
  report?: 'right' | 'wrong';
  hasMail?: boolean;
}

type Mailed<Name = TextName<'server:emails'>> = Name extends `${infer Action}.body` ? Action : never;
/** The texts of its mail lie in "server:emails" under the action; one without them sends none. */
export type MailedAction = Extract<ModerationAction, Mailed>;

const OF_CAMPAIGNS = ['campaign', 'lfp'] as const;

/** All that the host can decide. */
export const DECISIONS: Record<MailedAction, Decision> &
  Record<Exclude<ModerationAction, MailedAction>, Decision & { hasMail?: false }> = {
  warnUser: { word: 'warn', says: 'warns', tells: 'reported', report: 'right', hasMail: true },
  removeAvatar: {
    word: 'remove-picture',
    says: 'removes the picture of',
    contexts: ['user', ...OF_CAMPAIGNS],
    change: removePicture,
    tells: 'reported',
    report: 'right',
    hasMail: true,
  },
  removeText: {
    word: 'remove-text',
    says: 'removes the reported texts of',
    contexts: ['user', ...OF_CAMPAIGNS],
    change: removeText,
    tells: 'reported',
    report: 'right',
    hasMail: true,
  },
  removeMessage: {
    word: 'remove-message',
    says: 'removes the message of',
    contexts: ['message'],
    change: removeMessage,
    tells: 'reported',
    report: 'right',
    hasMail: true,
  },
  removeCampaign: {
    word: 'unlist',
    says: 'takes off the listing of',
    contexts: OF_CAMPAIGNS,
    change: (call, { campaignId }) => unlist(call, campaignId),
    tells: 'reported',
    report: 'right',
    hasMail: true,
  },
  changeLfpType: {
    word: 'listing-type',
    says: 'changes the type of the listing of',
    contexts: OF_CAMPAIGNS,
    change: changeListingType,
    tells: 'reported',
    report: 'right',
    hasMail: true,
  },
  banLFP: {
    word: 'ban-listing',
    says: 'takes off all listings, and for 7 days allows no new ones, of',
    change: banFromListing,
    tells: 'reported',
    report: 'right',
    hasMail: true,
  },
  unbanLFP: {
    word: 'unban-listing',
    says: 'allows listings again to',
    change: allowListing,
    tells: 'reported',
  },
  banUser: {
    word: 'ban',
    says: 'closes the app to, and signs out at once,',
    change: ban,
    tells: 'reported',
    report: 'right',
    hasMail: true,
  },
  unbanUser: {
    word: 'unban',
    says: 'lets in again',
    change: unban,
    tells: 'reported',
    hasMail: true,
  },
  wrongReport: {
    word: 'wrong-report',
    says: 'holds a wrong report against its reporter. It was about',
    tells: 'reporter',
    report: 'wrong',
  },
  rejected: { word: 'reject', says: 'rejects, without blame, a report about', tells: 'reporter' },
  ignore: { word: 'ignore', says: 'closes without a word a report about' },
};
