import { memo, type ReactNode, type Ref } from 'react';
import { type View as PlatformView, StyleSheet } from 'react-native';
import { isWeb } from '../../core/env';
import { type KitTextProps, Text, type TextCategory } from '../kit/Text';
import { type KitViewProps, View } from '../kit/View';
import type { FieldErrors } from './fieldProps';

/** The frame of a form field: a label, the control and its error stand in it. */
export const Field = memo(function Field({ style, ...rest }: KitViewProps) {
  return <View {...rest} style={[{ marginVertical: 5 }, style]} />;
});
Field.displayName = 'Field';

/** Read out as the field's own "required", so the sign itself stays silent. */
export function RequiredMark({ required }: { required?: boolean }) {
  return required ? (
    <Text category="label" status="danger" aria-hidden>
      {' *'}
    </Text>
  ) : null;
}

export interface LabelProps extends KitViewProps {
  label?: ReactNode;
  subtitle?: string;
  required?: boolean;
  category?: TextCategory;
  labelProps?: KitTextProps;
  subtitleProps?: KitTextProps;
  /** Without the space below it. */
  inline?: boolean;
}

export const Label = memo(function Label({
  label,
  subtitle,
  required,
  category = 'label',
  labelProps,
  subtitleProps,
  inline,
  style,
  ...rest
}: LabelProps) {
  if (!label) return null;
  return (
    <View flex {...rest} style={[!inline && { marginBottom: 5 }, style]}>
      <Text category={category} {...labelProps}>
        {label}
        <RequiredMark required={required} />
      </Text>
      {!!subtitle && (
        <Text category="c1" appearance="hint" {...subtitleProps}>
          {subtitle}
        </Text>
      )}
    </View>
  );
});
Label.displayName = 'Label';

const joinErrors = (error: FieldErrors | undefined) =>
  typeof error === 'object' && error ? Object.values(error).join('; ') : error;

interface ErrorProps extends KitViewProps {
  error?: FieldErrors;
  /** Of the field: several errors come at once, and each is read out with its own. */
  label?: ReactNode;
  /** Takes up its line also while there is nothing to say, so that what follows never moves. */
  keepsRoom?: boolean;
  ref?: Ref<PlatformView>;
}

/** The error line under a field, read out as soon as it appears. */
export const Error = memo(function Error({ id, error, label, keepsRoom, style, ...rest }: ErrorProps) {
  const text = joinErrors(error);
  if (!text && !keepsRoom) return null;
  return (
    <View role={text ? 'alert' : undefined} {...rest} style={[{ marginTop: 2 }, style]}>
      {isWeb && !!text && typeof label === 'string' && <Text style={layout.unseen}>{`${label}: `}</Text>}
      <Text id={id} category="c2" status="danger">
        {text || ' '}
      </Text>
    </View>
  );
});
Error.displayName = 'Error';

const layout = StyleSheet.create({
  unseen: { position: 'absolute', width: 1, height: 1, overflow: 'hidden' },
});
