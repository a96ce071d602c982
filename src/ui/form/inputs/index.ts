/** The plain inputs of the kit, for use without a form; a form's own ones are in `../index`. */
export { Input } from './Input';
export { Password } from './Password';
export { Search } from './Search';
export { TextArea } from './TextArea';
