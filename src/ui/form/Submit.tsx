import omit from 'lodash/omit';
import { memo } from 'react';
import { Button, type ButtonProps } from '../kit/Button';
import { FORM_ONLY } from './fieldProps';

interface SubmitProps extends Omit<ButtonProps, 'ref'> {
  field?: string;
  name?: string;
}

/** The button that sends the form around it. */
export const Submit = memo(function Submit(props: SubmitProps) {
  return <Button {...omit(props, FORM_ONLY, 'value', 'error', 'onChangeText', 'onSubmitEditing', 'ref')} />;
});
Submit.displayName = 'Submit';
