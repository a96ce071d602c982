import { memo } from 'react';
import { Input, type InputProps } from './Input';

export const TextArea = memo(function TextArea(props: InputProps) {
  return <Input numberOfLines={4} {...props} multiline />;
});
TextArea.displayName = 'TextArea';
