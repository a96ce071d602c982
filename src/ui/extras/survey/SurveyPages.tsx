/*
 * Leads through the questions page by page, with a bar that counts them between two round buttons.
 * The page number is the only state here; answers come from the parent and open the way forward as
 * soon as the current question has what it requires. On the last page the right button sends
 * instead of turning the page.
 */
import { type ComponentProps, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../../i18n';
import { Icon } from '../../kit/Icon';
import { ScrollView } from '../../kit/ScrollView';
import { Text } from '../../kit/Text';
import { type KitTouchableProps, TouchableOpacity } from '../../kit/Touchable';
import { ViewPager } from '../../kit/ViewPager';
import { useTheme } from '../../theme/ThemeProvider';
import { isRequiredAndEmpty } from './questions';
import type { FlowProps } from './Survey';

const BUTTON_SIZE = 40;

/** One question after the other. */
export function SurveyPages({ questions, answers, onSubmit }: FlowProps) {
  const { t } = useTranslation();
  const theme = useTheme();
  const [index, setIndex] = useState(0);
  // Without questions this is -1: `isLast` is then true, but `question` is undefined and keeps the
  // right button off, so nothing is sent.
  const last = questions.length - 1;
  const question = questions[index];
  const isLast = index >= last;
  // Sending leaves the page number as it is, so the last page stays in view and can send again.
  const goOn = () => {
    if (isLast) onSubmit();
    else setIndex(index + 1);
  };
  // Swiping is off because it would get past the check for a required answer, which only the right
  // button makes.
  return (
    <>
      <ViewPager selectedIndex={index} swipeEnabled={false}>
        {questions.map(element => (
          <ScrollView key={element.key} contentContainerStyle={layout.page}>
            {element}
          </ScrollView>
        ))}
      </ViewPager>
      <View style={layout.controls}>
        <SurveyBar index={index} total={questions.length} buttonSize={BUTTON_SIZE} />
        <SurveyButtonLeft
          size={BUTTON_SIZE}
          accessibilityLabel={t('client:template.header.back')}
          disabled={index === 0}
          onPress={() => setIndex(index - 1)}
        />
        <SurveyButtonRight
          size={BUTTON_SIZE}
          accessibilityLabel={t(isLast ? 'shared:common.send' : 'shared:common.continue')}
          disabled={!question || isRequiredAndEmpty(question.props, answers)}
          onPress={goOn}
          {...(isLast && { icon: 'checkmark', color: theme.textSuccessColor })}
        />
      </View>
    </>
  );
}

interface BarProps {
  index: number;
  total: number;
  buttonSize: number;
}

/**
 * Page numbers start at 0 but are shown and read out from 1: index 0 of 2 gives "1/2" and a filled
 * width of 50%, index 1 gives "2/2" and 100%.
 */
export function SurveyBar({ index, total, buttonSize }: BarProps) {
  const theme = useTheme();
  // Half a button, 20 of 40, puts each end of the bar at the middle of a button. The buttons are
  // drawn later and so cover its ends.
  const inset = buttonSize / 2;
  return (
    <View
      role="progressbar"
      aria-valuenow={index + 1}
      aria-valuemin={1}
      aria-valuemax={total}
      style={[
        layout.bar,
        {
          left: inset,
          right: inset,
          borderColor: theme.borderBasicColor3,
          backgroundColor: theme.backgroundBasicColor2,
        },
      ]}
    >
      <View
        style={[
          layout.done,
          { width: `${(100 * (index + 1)) / total}%`, backgroundColor: theme.backgroundBasicColor3 },
        ]}
      />
      <Text category="p1">{`${index + 1}/${total}`}</Text>
    </View>
  );
}

interface ButtonProps extends KitTouchableProps {
  size: number;
  icon?: string;
  color?: string;
}

export function SurveyButton({ size, icon = '', color, disabled, style, ...rest }: ButtonProps) {
  const theme = useTheme();
  // When disabled, the grey ground wins over a given `color`, also over that of the last page.
  const ground = disabled ? theme.backgroundBasicColor4 : color;
  return (
    <TouchableOpacity
      {...rest}
      disabled={disabled}
      style={[
        layout.button,
        { width: size, height: size, borderRadius: size / 2, backgroundColor: ground, borderColor: ground },
        style,
      ]}
    >
      <Icon name={icon} size={size} fill={theme.backgroundBasicColor1} />
    </TouchableOpacity>
  );
}

/**
 * The props come after the defaults, so a caller can replace icon and colour, as the last page
 * does on the right with its checkmark.
 */
export function SurveyButtonLeft(props: ComponentProps<typeof SurveyButton>) {
  return <SurveyButton icon="chevron-left" color={useTheme().textPrimaryColor} {...props} />;
}

export function SurveyButtonRight(props: ComponentProps<typeof SurveyButton>) {
  return <SurveyButton icon="chevron-right" color={useTheme().textPrimaryColor} {...props} />;
}

/**
 * The bar is placed absolutely and takes no room in the row, so `space-between` moves the two
 * buttons to the outer edges. A height of 60 less twice the padding of 10 leaves 40, the size of a
 * button.
 */
const layout = StyleSheet.create({
  page: { padding: 20, paddingBottom: 100 },
  controls: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    height: 60,
    marginHorizontal: '10%',
    paddingVertical: 10,
  },
  bar: {
    position: 'absolute',
    top: 10,
    bottom: 10,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
  },
  done: { position: 'absolute', top: 0, bottom: 0, left: 0 },
  button: { alignItems: 'center', justifyContent: 'center', borderWidth: 1 },
});
