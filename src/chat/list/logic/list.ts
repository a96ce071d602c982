import type { LocalMessage } from '../../../data/app';
import type { DocChange } from '../../../data/db/doc';
import type { ListAlign } from './align';
import type { DirectionAdapter } from './directions';
import type { Phase } from './phase';
import type { ListRow } from './rows';

export interface ListInputs {
  /** Of a campaign or private chat. */
  campaignId: string;
  currentUserId: string;
  /** A private chat with somebody to whom the user has not written before. */
  isNewContact?: boolean;
}

/** Writes how far the chat was read. */
export interface SeqWriter {
  /** Answers when the messages up to there are marked. */
  (seq: number): Promise<void>;
  /** Tells the server at once, and answers as the last call did. */
  flush(): Promise<void> | undefined;
}

/** What a list view can do for the logic. */
export interface ListView {
  /** A reload starts. */
  resetToSeq?(seq: number): void;
  /** The next drawing shows these rows, and stands at the one with that number. */
  resetToSeqBeforeRender?(seq: number, rows: ListRow[]): void;
  /** They are drawn; the list counts as loading until this has finished. */
  resetToSeqAfterRender?(seq: number, lastMessageSeq?: number): void | Promise<void>;
  resetToSeqAfterLoading?(seq: number, lastMessageSeq?: number): void;
  scrollToBottom(isAnimated: boolean): void;
  scrollToIndex(index: number, isAnimated: boolean, align: ListAlign): void;
  /** How many rows fill the screen. */
  getScreenful(): number;
}

export interface DrawnState {
  /** The window with the rows that the list adds, in the view's direction. */
  visibleMessages: ListRow[];
  /** Rows that came at the oldest end since the last reload. */
  olderMessagesCount: number;
  phase: Phase;
  loadingOlder: boolean;
  loadingNewer: boolean;
  /** The view shows the newest end of the window; unset until it has said so. */
  atBottom?: boolean;
}

/** One open chat. Only `drawn` is shown; the rest is how the list keeps its place. */
export interface MessagesList {
  inputs: ListInputs;
  readonly adapter: DirectionAdapter;
  view?: ListView;
  drawn: DrawnState;
  /** Each message once, in the view's direction, without the rows that the list adds. */
  messages: ListRow[];
  /** How far the user has read; it never goes down. */
  lastSeq?: number;
  /** The newest one that the server has numbered, and that this device holds. */
  lastMessage?: LocalMessage;
  /** The read position behind which the separator stands. */
  unreadCountSeq?: number;
  focused: boolean;
  chatFocused: boolean;
  mounted: boolean;
  /** What has changed since the list began to load. */
  arrived: DocChange<LocalMessage>[];
  /** Numbers the reloads: what was asked for before the latest one is dropped. */
  reloads: number;
  /** Takes in what has changed among this device's messages. */
  follow(changes: DocChange<LocalMessage>[]): void;
  /** Draws at once; `onDrawn` runs when it stands on the screen. */
  draw(changes: Partial<DrawnState>, onDrawn?: () => void): void;
  /** The timer ends with the list. */
  setTimeout(callback: () => void, delay: number): ReturnType<typeof setTimeout>;
  setChatSeqWithDebounce: SeqWriter;
}

/** The user sees what comes. */
export const checkAtBottomNotDettached = ({ drawn }: { drawn: DrawnState }) =>
  drawn.phase === 'following' && !!drawn.atBottom;
