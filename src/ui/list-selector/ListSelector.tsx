import {
  type NavigationProp,
  type ParamListBase,
  StackActions,
  useNavigation,
} from '@react-navigation/native';
import isEmpty from 'lodash/isEmpty';
import {
  type ComponentType,
  type ReactNode,
  type Ref,
  useContext,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import type { TextInput } from 'react-native';
import {
  clearListSelector,
  setListSelectorData,
  setListSelectorFunctions,
  setListSelectorParams,
  setListSelectorSelected,
  useDispatch,
} from '../../core/store';
import { FormContext } from '../form/FormContext';
import { useFieldError, useLatest } from '../form/fieldHooks';
import type { FieldHandle } from '../form/formController';
import { OpeningInput, type OpeningInputProps } from '../form/inputs/OpeningInput';
import { readPath } from '../form/paths';
import { Icon } from '../kit/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { openListSelector } from './openListSelector';
import { CLEAR, type ListOption, type Selection } from './options';
import { type ListSelectorFunctions, type ListSelectorParams, useListSelectorSelected } from './state';
import { type TitleSources, useSelectedTitles } from './useSelectedTitles';

type Described = Pick<
  ListSelectorParams,
  'headerTitle' | 'multi' | 'multiLimit' | 'cleanSelection' | 'searchRequired' | 'editScreenName'
>;

interface ListSelectorProps
  extends Omit<OpeningInputProps, 'text' | 'onOpen' | 'sign' | 'multiline' | 'ref'>,
    Described,
    TitleSources,
    ListSelectorFunctions {
  /** Where the choice lies meanwhile, when two fields of one name are shown together. */
  paramKey?: string;
  value?: Selection | null;
  /** Gets null, or an empty list with `multi`, when the choice is taken back. */
  onChange?: (value: Selection | null) => void;
  listOptionsScreenName?: string;
  /** Drawn in place of the input; its content is what was chosen, or the placeholder. */
  Component?: ComponentType<{ onPress: () => void; children?: ReactNode }>;
  ref?: Ref<FieldHandle>;
}

/** While the field is shown, the options screen finds its list in the store. */
const useSharedOptions = (
  key: string,
  options: readonly ListOption[] | undefined,
  { getOptions, onSearch }: ListSelectorFunctions,
) => {
  const dispatch = useDispatch();
  useEffect(() => () => void dispatch(clearListSelector(key)), [dispatch, key]);
  useEffect(() => {
    dispatch(setListSelectorData(key, options?.filter(({ ignore }) => !ignore) ?? []));
  }, [dispatch, key, options]);
  useEffect(() => {
    dispatch(setListSelectorFunctions(key, getOptions, onSearch));
  }, [dispatch, key, getOptions, onSearch]);
};

const isAbsent = (value: unknown) => value === undefined || value === null;

/** True from the moment the form empties the value until it gives the next one. */
const useIsEmptied = (value: unknown) => {
  const [seen, setSeen] = useState({ value, isEmptied: false });
  const isNew = !Object.is(seen.value, value);
  if (isNew) setSeen({ value, isEmptied: isAbsent(value) });
  return isNew ? isAbsent(value) : seen.isEmptied;
};

/** A form field whose value is chosen from a list on a screen of its own. */
function ListSelectorField({
  field,
  paramKey,
  value,
  onChange,
  error,
  disabled,
  options,
  getOptions,
  onSearch,
  getSelectedOptions,
  multi,
  multiSeparator,
  multiLimit,
  cleanSelection,
  searchRequired,
  editScreenName,
  headerTitle,
  listOptionsScreenName = 'LIST_SELECTOR_OPTIONS',
  Component,
  ref,
  ...rest
}: ListSelectorProps) {
  const key = paramKey ?? String(field);
  const theme = useTheme();
  const dispatch = useDispatch();
  const navigation = useNavigation<NavigationProp<ParamListBase>>();
  const [shownError, clearError] = useFieldError(error);
  useSharedOptions(key, options, { getOptions, onSearch });

  const selected = useListSelectorSelected(key);
  const latest = useLatest({ value, onChange, multi, clearError });
  useEffect(() => {
    const { value, onChange, multi, clearError } = latest.current;
    if (selected === undefined || selected === value || !onChange) return;
    onChange(selected === CLEAR ? (multi ? [] : null) : selected);
    clearError();
  }, [selected, latest]);

  const current = selected === CLEAR ? undefined : (selected ?? value);
  const titles = useSelectedTitles(current, { options, getSelectedOptions, multi, multiSeparator });
  const text = useIsEmptied(value) ? '' : titles;

  const input = useRef<TextInput>(null);
  const isReturning = useRef(false);
  useEffect(
    () =>
      navigation.addListener('focus', () => {
        // Who came by keyboard goes on from here.
        if (isReturning.current) input.current?.focus();
        isReturning.current = false;
      }),
    [navigation],
  );

  const onNavigateToListSelector = () => {
    // The second press of two comes when the list is already opening.
    if (disabled || !navigation.isFocused()) return;
    dispatch(
      setListSelectorParams({
        [key]: { key: current },
        field: key,
        editScreenName,
        headerTitle,
        searchRequired,
        multi,
        multiLimit,
        cleanSelection,
        borderStyle: rest.borderStyle,
      }),
    );
    isReturning.current = !!input.current?.isFocused();
    // Choosing the same once more must be news: the form may have changed its value since.
    if (onChange) dispatch(setListSelectorSelected(key, undefined));
    navigation.dispatch(StackActions.push(listOptionsScreenName));
  };

  const form = useContext(FormContext);
  useImperativeHandle(ref, () => ({
    // The form moves on to the field, and there is nothing to type; but what is wrong must be read first.
    focus: () => {
      if (field && form && readPath(form.getErrors(), field)) input.current?.focus();
      else onNavigateToListSelector();
    },
    blur: () => input.current?.blur(),
  }));

  if (Component)
    return (
      <Component onPress={onNavigateToListSelector}>{isEmpty(current) ? rest.placeholder : text}</Component>
    );
  return (
    <OpeningInput
      {...rest}
      ref={input}
      text={text}
      error={shownError}
      disabled={disabled}
      onOpen={onNavigateToListSelector}
      sign={
        <Icon
          name="list-outline"
          size={20}
          fill={disabled ? theme.textDisabledColor : theme.textBasicColor}
        />
      }
    />
  );
}
ListSelectorField.displayName = 'ListSelector';

export const ListSelector = Object.assign(ListSelectorField, { openListSelector });
