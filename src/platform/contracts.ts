/**
 * What a phone and a browser do differently. Each contract has two files of its name: `clipboard.ts` for phones and
 * `clipboard.web.ts` for browsers (and for Node, where tests run).
 */

import type { ReactElement } from 'react';
import type { CellRendererProps } from 'react-native';

/** Outlives a restart of the app. */
export interface KeyValueStorage {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
  removeItem(key: string): Promise<void>;
}

export interface Connection {
  /** Asks the device now. */
  isConnected(): Promise<boolean>;
  /** Reports every change; the returned function ends it. */
  onChange(report: (connected: boolean) => void): () => void;
}

/**
 * Reports that the page or app is left, perhaps for good: only what is done at once is sure to be done. The returned
 * function ends it.
 */
export type OnPageHide = (report: () => void) => () => void;

/**
 * Connections that were open while the device slept, or before it went to another network, are dead, and nobody hears of it
 * for a minute: renews them at once. The returned function ends it.
 */
export type WatchSleep = () => () => void;

/** What the device tells about itself; a fact that it keeps to itself is absent. */
interface DeviceFacts {
  brand?: string;
  model?: string;
  manufacturer?: string;
  systemName?: string;
  /** In a browser its user-agent text. */
  systemVersion?: string;
  /** The build that the system comes from; in a browser the system that it runs on. */
  baseOS?: string;
  apiLevel?: number;
  /** Bytes. */
  freeDiskSpace?: number;
  /** Bytes. */
  totalMemory?: number;
  isEmulator: boolean;
  isTablet: boolean;
  /** Something at the upper edge of the screen that apps must keep clear of. */
  hasNotch: boolean;
}

/** What the system knows of the installed app; a browser knows nothing. Times are in milliseconds. */
interface InstallFacts {
  /** Of this device for this maker of apps. */
  uniqueId?: string;
  readableVersion?: string;
  bundleId?: string;
  firstInstallTime?: number;
  lastUpdateTime?: number;
}

export interface Device {
  getFacts(): DeviceFacts;
  getInstallFacts(): Promise<InstallFacts>;
  /** Language tags such as "pt-BR", the preferred one first. */
  getLocales(): string[];
  /** Of the app's texts: by it a browser chooses the voice that reads the page aloud. */
  setLanguage(tag: string): void;
  /** Where the code was loaded from; absent when it came with the installed app. */
  getCodeAddress(): string | undefined;
}

export interface Clipboard {
  read(): Promise<string>;
  write(text: string): Promise<void>;
}

export interface ShareSheet {
  /** False in a browser: its users copy. */
  canShareText: boolean;
  /** `title` heads the sheet on Android, `subject` an e-mail on iOS. */
  shareText(text: string, options?: { title?: string; subject?: string }): Promise<void>;
  /** Offers a copy of the picture to other apps; a browser saves it as a file. */
  sharePicture(address: string, fileName: string): Promise<void>;
}

/** A short pulse that confirms a long press. */
export type Pulse = () => void;

/** Tells beside the app's icon that so many messages are unread. */
export type ShowIconBadge = (count: number) => Promise<void>;

export interface StoreReview {
  /** Known at once, so that a screen can leave the question out. */
  isAvailable(): boolean;
  ask(): Promise<void>;
}

export interface SplashScreen {
  /** Call before the first drawing, else the system hides it by itself. */
  keep(): void;
  hide(): void;
}

export interface PickedPicture {
  uri: string;
  width?: number;
  height?: number;
  fileName?: string;
  mimeType?: string;
}

/** Each gives nothing when the user changes their mind. */
export interface PicturePicker {
  /** Asks the user when needed. */
  hasCameraPermission(): Promise<boolean>;
  pickPicture(): Promise<PickedPicture | undefined>;
  takePicture(): Promise<PickedPicture | undefined>;
}

/** The photos that the device keeps by itself; a browser shows none. */
export interface PhotoLibrary {
  /** Asks the user when needed. */
  hasPhotoLibraryPermission(): Promise<boolean>;
  getNewest(count: number): Promise<PickedPicture[]>;
}

/** Pictures that come by themselves, dropped on a view or pasted; never on a phone. */
export interface PictureDrops {
  /** `view` is what a view's `ref` holds. The returned function ends it. */
  listen(
    view: unknown,
    reports: { onOver: (isOver: boolean) => void; onFiles: (files: DroppedFile[]) => void },
  ): () => void;
}

export interface DroppedFile extends PickedPicture {
  isPicture: boolean;
}

export interface PictureSize {
  width: number;
  height: number;
}

/** In pixels of the picture. */
export interface PicturePart extends PictureSize {
  x: number;
  y: number;
}

export interface OpenPicture extends PictureSize {
  uri: string;
}

export interface PictureCut {
  /** Quarters of a turn, clockwise, before anything else. */
  turns: number;
  /** Of the turned picture. */
  part: PicturePart;
  /** What becomes of the part. */
  size: PictureSize;
  /** 0 to 1. */
  quality: number;
}

/** Works beside the screen, which stays free. */
export interface PictureTools {
  /** They then need no network. */
  load(): Promise<unknown>;
  /** An upright copy on white ground, at most `maxSide` long; fails for what this device can't read as a picture. */
  open(uri: string, maxSide: number): Promise<OpenPicture>;
  /** Gives a JPEG as data URL. */
  cut(picture: OpenPicture, cut: PictureCut): Promise<string>;
}

/** Turns of a mouse wheel over a view, and pinches on a touch pad; never on a phone. */
export interface Wheel {
  /** `view` is what a view's `ref` holds. Reports pixels, downwards above 0. The returned function ends it. */
  listen(view: unknown, report: (pixels: number) => void): () => void;
  /** Scrolls a view sideways that has no other way to scroll. */
  moveSideways(view: unknown): () => void;
}

export interface Opener {
  canOpen(address: string): Promise<boolean>;
  /** Only a browser knows `sameWindow`. */
  open(address: string, sameWindow?: boolean): Promise<void>;
}

/** Keeps the keyboard, and who reads by ear, in the part of the screen that is in front. A layer is a view's handle. */
export interface Layers<Layer = unknown> {
  /** Notes what has the focus; the returned function leads back to it. */
  keepFocus(): () => void;
  /** For a modal that opens. Called as it goes, and again when it is gone, it leads to where somebody has gone in between. */
  followFocus(): () => () => void;
  hasFocus(layer: Layer): boolean;
  /** Leads the focus into a layer that has opened, unless something in it has taken it. */
  enter(layer: Layer): void;
  /** A screen together with its header; one that opens over another is a dialog, named by its title. */
  getCard(screen: Layer, isDialog: boolean): Layer;
  /** As `enter`, for a screen's card, which is named by its title. */
  enterScreen(card: Layer): void;
  /** Names a part of the page by its title, also by one that comes later. */
  nameByTitle(layer: Layer | null): void;
  /** Another page is about to come beside the menu: who has chosen it by keys goes on in it, and hears its name. */
  enterNextPage(): void;
  /** Layers below another take neither focus nor press, until the returned function is called. */
  shut(below: readonly Layer[], front: Layer): () => void;
  /**
   * One that is still to be seen while it leaves takes neither focus nor press, until the returned function is called. The
   * focus goes back if it was in there.
   */
  leave(layer: Layer, goBack: () => void): () => void;
  /** Those beside the one in front are there for who reads by ear too: the navigator hides all but one. */
  show(beside: readonly Layer[]): void;
  /** Whether what stands in a layer that is not in front is read out all the same. */
  checkIsBeside(node: Layer | null): boolean;
  /** The second half of a double click must not close again what the first one has opened. */
  checkIsSecondPress(): boolean;
  /** The focus was led on: the key that has done it answers or sends nothing there when it is pressed twice. */
  noteLed(): void;
  /**
   * Something opens above the whole page. Until the returned function is called, the browser's back button calls `goBack`
   * and leaves the page where it is, and a press that began before does nothing.
   */
  cover(goBack: () => void): () => void;
  /** The back button calls `goBack` and leads nowhere, until the returned function is called. Who takes it last has it. */
  takeBack(goBack: () => void): () => void;
}

/** Reads a text to those who listen, and shows it to nobody. */
export type Say = (text: string) => void;

/** Has the browser ask before the page is closed, reloaded or left, until the returned function is called. */
export type AskBeforeClosing = () => () => void;

/** For an open page whose files the server has replaced, or whose user has: false where it stays, as without a server. */
export type ReloadOutdatedPage = (path?: string) => Promise<boolean>;

/** Ends when the code is there that screens share and the sign-in does without; fails without a network. */
export type LoadSharedCode = () => Promise<void>;

/** The frame of each row of a list; without one the platform's own. */
export type ListCellComponent = ((props: CellRendererProps<unknown>) => ReactElement) | undefined;
