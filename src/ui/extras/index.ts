/**
 * Rarer pieces of the kit. They come with the screen that shows them: what the app loads at its start imports nothing
 * from here.
 */
import { Form as KitForm } from '../form';
import { Radio } from '../kit/Radio';
import { Autocomplete } from './Autocomplete';
import { ButtonRadioGroup } from './ButtonRadioGroup';
import { DateTimepicker } from './dates/DateTimepicker';
import { FormDatepicker } from './dates/FormDatepicker';
import { PaperDatePicker } from './dates/PaperDatePicker';

const members = {
  Datepicker: FormDatepicker,
  DatePicker: FormDatepicker,
  DateTimepicker,
  PaperDatePicker,
  ButtonRadioGroup,
  Radio,
  Autocomplete,
};

/** The kit's form with these fields besides its own. */
export const Form: typeof KitForm & typeof members = Object.assign(KitForm, members);

export { AlertIndicator } from './AlertIndicator';
export { AnimatedChevron, ChevronPositions } from './AnimatedChevron';
export { Autocomplete, AutocompleteItem } from './Autocomplete';
export { Avatar } from './Avatar';
export { ButtonGroup } from './ButtonGroup';
export { Canvas, type CanvasProps } from './Canvas';
export { Card } from './Card';
export { Carousel } from './Carousel';
export { CollapsibleView } from './CollapsibleView';
export { Dropzone } from './Dropzone';
export { Calendar } from './dates/Calendar';
export { Datepicker } from './dates/Datepicker';
export { TimePicker } from './dates/TimePicker';
export { ImageBackground, ImageStorage } from './images/ImageStorage';
export { Survey } from './survey/Survey';
export { ButtonRadioGroup, DateTimepicker, PaperDatePicker };
