export { MoreOptions, type MoreOptionsProps } from './MoreOptions';
export { type Option, Options } from './Options';
export { OptionsModal } from './OptionsModal';
export { OptionsPopover } from './OptionsPopover';
