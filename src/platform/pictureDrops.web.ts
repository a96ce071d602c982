import type { DroppedFile, PictureDrops } from './contracts';

const readFiles = ({ files }: DataTransfer): DroppedFile[] =>
  Array.from(files, file => ({
    uri: URL.createObjectURL(file),
    fileName: file.name,
    mimeType: file.type,
    isPicture: file.type.startsWith('image/'),
  }));

const holds = (data: DataTransfer | null, kind: string) => !!data?.types.includes(kind);

/** What lies under a dialog gets nothing. */
const isInFront = (element: HTMLElement) => {
  const dialog = Array.from(document.querySelectorAll('[aria-modal=true]')).at(-1);
  return !dialog || dialog.contains(element);
};

/** For files that miss: the browser would leave the app and show them. */
const refuse = (event: DragEvent) => {
  if (event.defaultPrevented || !event.dataTransfer || !holds(event.dataTransfer, 'Files')) return;
  event.preventDefault();
  event.dataTransfer.dropEffect = 'none';
};
globalThis.addEventListener?.('dragover', refuse);
globalThis.addEventListener?.('drop', refuse);

export const pictureDrops: PictureDrops = {
  listen: (view, { onOver, onFiles }) => {
    const element = view as HTMLElement;
    const over = (event: DragEvent) => {
      if (!holds(event.dataTransfer, 'Files')) return;
      event.preventDefault();
      onOver(true);
    };
    const leave = ({ relatedTarget }: DragEvent) => {
      if (!element.contains(relatedTarget as Node | null)) onOver(false);
    };
    const drop = (event: DragEvent) => {
      onOver(false);
      if (!event.dataTransfer || !holds(event.dataTransfer, 'Files')) return;
      event.preventDefault();
      onFiles(readFiles(event.dataTransfer));
    };
    const paste = (event: ClipboardEvent) => {
      const data = event.clipboardData;
      // The keyboard is elsewhere.
      if (event.target !== document.body && !element.contains(event.target as Node)) return;
      if (!isInFront(element)) return;
      // What office programs copy is text first, with a picture of it for who can't read it.
      if (!data || !holds(data, 'Files') || holds(data, 'text/plain')) return;
      event.preventDefault();
      onFiles(readFiles(data));
    };
    element.addEventListener('dragover', over);
    element.addEventListener('dragleave', leave);
    element.addEventListener('drop', drop);
    document.addEventListener('paste', paste);
    return () => {
      element.removeEventListener('dragover', over);
      element.removeEventListener('dragleave', leave);
      element.removeEventListener('drop', drop);
      document.removeEventListener('paste', paste);
    };
  },
};
