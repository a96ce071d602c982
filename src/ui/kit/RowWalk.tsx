import { memo, type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isWeb } from '../../core/env';
import { enterFromEnd, stepRows, walkRows } from './walkRows';

/** Screen readers tell of a toolbar that arrow keys lead through it. */
const toolbar: object = { ...walkRows, role: 'toolbar', 'aria-orientation': 'vertical' };
const form: object = { ...stepRows, role: 'group' };

/** A finger's click comes a moment after it has left. */
const CLICK_MS = 100;

/** Whether one of the rows is being pressed, and what the list needs to tell. */
const usePress = (): [isPressed: boolean, events: object] => {
  const [isPressed, setPressed] = useState(false);
  const [events] = useState(() => {
    let ending: ReturnType<typeof setTimeout> | undefined;
    const end = () => {
      clearTimeout(ending);
      ending = setTimeout(() => setPressed(false), CLICK_MS);
    };
    const begin = ({ nativeEvent }: { nativeEvent: { button: number } }) => {
      clearTimeout(ending);
      // Of another button nobody may hear the end: the browser opens its own menu.
      setPressed(!nativeEvent.button);
    };
    return { onPointerDown: begin, onPointerUp: end, onPointerLeave: end };
  });
  return [isPressed, events];
};

/** No news moves a row that is being pressed: the browser would press what has come there, or nothing at all. */
const Rows = memo(
  function Rows({ children }: { isPressed: boolean; children: ReactNode }) {
    return children;
  },
  (_, { isPressed }) => isPressed,
);
Rows.displayName = 'Rows';

interface Props {
  name: string;
  /** Its rows are there to be filled in: nobody looks for them with other keys than Tab. */
  isForm?: boolean;
  children: ReactNode;
}

/** Makes a long list one stop for the tab key: arrow keys lead on from row to row, which `walkedRow` marks. */
export const RowWalk = ({ name, isForm, children }: Props) => {
  const [isPressed, events] = usePress();
  return (
    <View {...(isWeb && { ...(isForm ? form : toolbar), ...events, 'aria-label': name })} style={layout.list}>
      <Rows isPressed={isPressed}>{children}</Rows>
      {isWeb && !isForm && <View {...enterFromEnd} style={layout.end} />}
    </View>
  );
};

const layout = StyleSheet.create({ list: { flex: 1, outlineWidth: 0 }, end: { outlineWidth: 0 } });
