/** What a report is about. */
export const REPORT_CONTEXTS = {
  USER: 'user',
  CAMPAIGN: 'campaign',
  LFP: 'lfp',
  MESSAGE: 'message',
} as const;
export type ReportContext = (typeof REPORT_CONTEXTS)[keyof typeof REPORT_CONTEXTS];

/** Which parts of it are meant. */
export const REPORT_AREAS = {
  IMAGE: 'image',
  DESCRIPTION: 'description',
  NAME: 'name',
  PINNED: 'pinned',
  TEXT: 'text',
  LISTING: 'listing',
} as const;
export type ReportArea = (typeof REPORT_AREAS)[keyof typeof REPORT_AREAS];

const CAMPAIGN_AREAS = ['image', 'description', 'listing', 'name', 'pinned'] as const;
/** In display order. */
export const REPORT_CONTEXT_AREAS: Readonly<Record<ReportContext, readonly ReportArea[]>> = {
  user: ['name', 'image'],
  campaign: CAMPAIGN_AREAS,
  lfp: CAMPAIGN_AREAS,
  message: ['text', 'image'],
};

/** Each is also the last part of its text's key in "client:moderationWarnings.actions". */
export const MODERATION_ACTIONS = {
  WRONG_REPORT: 'wrongReport',
  IGNORE: 'ignore',
  REJECTED: 'rejected',
  BAN_LFP: 'banLFP',
  UNBAN_LFP: 'unbanLFP',
  REMOVE_CAMPAIGN: 'removeCampaign',
  WARN_USER: 'warnUser',
  REMOVE_AVATAR: 'removeAvatar',
  REMOVE_TEXT: 'removeText',
  REMOVE_MESSAGE: 'removeMessage',
  BAN_USER: 'banUser',
  UNBAN_USER: 'unbanUser',
  CHANGE_LFP_TYPE: 'changeLfpType',
} as const;
export type ModerationAction = (typeof MODERATION_ACTIONS)[keyof typeof MODERATION_ACTIONS];

interface Score {
  lc: number;
  ge: number;
}

/** What a report weighs on both alignment axes, for who reports and who is reported. */
interface Scores {
  reporter: Score;
  reported: Score;
}

/** The texts are keys. */
interface ReportSubType<Text = string> {
  id: string;
  label: Text;
  scores?: Scores;
}

interface ReportType<Text = string> {
  id: string;
  label: Text;
  description: Text;
  scores: Scores;
  subTypes: readonly ReportSubType<Text>[];
}

const TYPES = [
  {
    id: 'spam',
    label: 'client:report.types.spam',
    description: 'client:report.types.spamDesc',
    scores: { reporter: { lc: 1, ge: 1 }, reported: { lc: 4, ge: 2.2 } },
    subTypes: [
      { id: 'spam', label: 'client:report.subTypes.spam' },
      {
        id: 'impersonation',
        label: 'client:report.subTypes.impersonation',
        scores: { reporter: { lc: 1, ge: 2 }, reported: { lc: 4, ge: 4 } },
      },
      { id: 'fakeInfo', label: 'client:report.subTypes.fakeInfo' },
      { id: 'maliciousContent', label: 'client:report.subTypes.maliciousContent' },
      { id: 'noMeaningfulDescription', label: 'client:report.subTypes.noMeaningfulDescription' },
      { id: 'wrongType', label: 'client:report.subTypes.wrongCategorization' },
      { id: 'misleadingInfo', label: 'client:report.subTypes.misleadingInfo' },
    ],
  },
  {
    id: 'sexualisationOfMinors',
    label: 'client:report.types.sexualizationOfMinors',
    description: 'client:report.types.sexualizationOfMinorsDesc',
    scores: { reporter: { lc: 5, ge: 10 }, reported: { lc: 10, ge: 50 } },
    subTypes: [],
  },
  {
    id: 'violence',
    label: 'client:report.types.harassment',
    description: 'client:report.types.harassmentDesc',
    scores: { reporter: { lc: 3, ge: 4 }, reported: { lc: 7, ge: 10 } },
    subTypes: [
      { id: 'hateSpeech', label: 'client:report.subTypes.hateSpeech' },
      { id: 'identityHarassment', label: 'client:report.subTypes.identityHarassment' },
      { id: 'sexualHarassment', label: 'client:report.subTypes.sexualHarassment' },
      {
        id: 'privateInfo',
        label: 'client:report.subTypes.privateInfo',
        scores: { reporter: { lc: 1, ge: 2 }, reported: { lc: 4, ge: 4 } },
      },
      { id: 'violentThreats', label: 'client:report.subTypes.violentThreats' },
    ],
  },
  {
    id: 'nudity',
    label: 'client:report.types.disturbingContent',
    description: 'client:report.types.disturbingContentDesc',
    scores: { reporter: { lc: 2, ge: 3 }, reported: { lc: 4, ge: 9 } },
    subTypes: [
      { id: 'adultPornography', label: 'client:report.subTypes.adultPornography' },
      { id: 'unnecessaryGore', label: 'client:report.subTypes.unnecessaryGore' },
      {
        id: 'selfHarmSuicide',
        label: 'client:report.subTypes.selfHarmSuicide',
        scores: { reporter: { lc: 2, ge: 5 }, reported: { lc: 10, ge: 15 } },
      },
      {
        id: 'rape',
        label: 'client:report.subTypes.rape',
        scores: { reporter: { lc: 2, ge: 5 }, reported: { lc: 10, ge: 15 } },
      },
      {
        id: 'violence',
        label: 'client:report.subTypes.violence',
        scores: { reporter: { lc: 2, ge: 5 }, reported: { lc: 10, ge: 15 } },
      },
    ],
  },
  {
    id: 'unauthorizedSales',
    label: 'client:report.types.illegalTransactions',
    description: 'client:report.types.illegalTransactionsDesc',
    scores: { reporter: { lc: 2, ge: 3 }, reported: { lc: 10, ge: 20 } },
    subTypes: [],
  },
] as const satisfies readonly ReportType[];
type Type = (typeof TYPES)[number];

/** In display order. Ids are stored in reports and differ only within their level. */
export const REPORT_TYPES: readonly ReportType<
  Type['label' | 'description'] | Type['subTypes'][number]['label']
>[] = TYPES;
