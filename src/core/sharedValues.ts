import type { ChatStatus, ChatType, ChatUserStatusFilter } from './chatEnums';
import type { Character, SheetTemplate, SheetTemplateItem } from './records';

// The records among the values of `syncData.ts`.

/** What the chat list shows; an absent or empty field asks for nothing. */
export interface ChatFilters {
  name?: string;
  type?: readonly ChatType[];
  /** Chats that the user has listed, beside those of `type`. */
  lookingForPlayers?: boolean;
  /** A search by name looks through archived chats too. */
  userStatus?: ChatUserStatusFilter;
  status?: readonly ChatStatus[];
}

/** What a formula is evaluated on while it is written. */
export interface FormulaContext {
  sheetTemplate?: Pick<SheetTemplate, 'sheetTemplate'>;
  /** Without a key it stands in for all characters. */
  character?: Partial<Character>;
}

export type FormulaName = 'formula' | 'modFormula';

/** A formula on its way to the screen on which it is written; it comes back without its context. */
export interface SharedFormula extends FormulaContext {
  fieldName: FormulaName;
  value: string;
}

type Items = readonly SheetTemplateItem[];

/** A template while it is edited, for the editors of its items. */
export interface WorkingCopy {
  /** As the server holds it. */
  stored: Items;
  items: Items;
  /** What can be taken back, the latest last. */
  losses: readonly { before: Items; after: Items }[];
}

/** What the editor makes of a picture. */
export interface EditorProps {
  /** Longest side of the result, in pixels. */
  maxSize: number;
  /** Width by height; without it the user cuts freely. */
  imageCropAspectRatio?: number;
  /** Shows what will be seen where the picture is drawn round. */
  hasCircleGuide?: boolean;
  /** The result goes out to others at once. */
  isSent?: boolean;
}

export interface ImageViewerProps {
  source: { uri?: string };
  /** The message that it came with. */
  imageInfo: { player?: string; sTime?: Date };
}
