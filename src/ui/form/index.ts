import { presence, validate } from '../../core/validate';
import { Checkbox, Switch } from './choices/Checkbox';
import { Checkgroup } from './choices/Checkgroup';
import { MultiSwitch } from './choices/MultiSwitch';
import { RadioGroup } from './choices/RadioGroup';
import { Select } from './choices/Select';
import { SingleSlider } from './choices/SingleSlider';
import { Error, Field, Label } from './FieldParts';
import { Form as FormBase } from './Form';
import {
  FormInput as Input,
  FormPassword as Password,
  FormSearch as Search,
  FormTextArea as TextArea,
} from './inputs/FormInput';
import { useLoadableFormState } from './loadableFormState';
import { Row } from './Row';
import { Section } from './Section';
import { Submit } from './Submit';

export { useFieldError, useLocalValue } from './fieldHooks';
export type { FieldProps } from './fieldProps';

const members = {
  displayName: 'Form',
  Input,
  Password,
  Search,
  TextArea,
  Checkbox,
  CheckBox: Checkbox,
  Checkgroup,
  CheckGroup: Checkgroup,
  Picker: Select,
  Select,
  RadioGroup,
  SingleSlider,
  MultiSwitch,
  Switch,
  Submit,
  Section,
  Row,
  Label,
  useLoadableFormState,
};

/** The form with its fields: `<Form values onChange><Form.Input field="name" /></Form>`. */
export const Form: typeof FormBase & typeof members = Object.assign(FormBase, members);

export {
  Checkbox,
  Checkgroup,
  Error,
  Field,
  Input,
  Label,
  MultiSwitch,
  Password,
  presence,
  RadioGroup,
  Row,
  Search,
  Section,
  Select,
  SingleSlider,
  Submit,
  Switch,
  TextArea,
  useLoadableFormState,
  validate,
};
