/*
 * Shows popovers, a menu and a tooltip, each opened by its own button. The hook at the top holds
 * the open state of one layer and returns it as props ready to spread: the button sets it, a press
 * on the backdrop clears it.
 */
import { type ReactElement, useState } from 'react';
import { Button, Icon, MenuItem, OverflowMenu, Popover, Text, Tooltip, View } from '../ui/kit';
import { Page, Section } from './parts';

/**
 * The names in the returned object are the props of the layer components, so renaming one breaks
 * the spread. `anchor` is a function, which lets the layer render the button itself.
 */
const useLayer = (name: string) => {
  const [visible, setVisible] = useState(false);
  const anchor = (): ReactElement => (
    <Button appearance="outline" onPress={() => setVisible(true)}>
      {name}
    </Button>
  );
  return { anchor, visible, onBackdropPress: () => setVisible(false) };
};

export default function Layers() {
  // One call for each layer keeps their states apart, so opening one leaves the others as they
  // are.
  const below = useLayer('Popover below');
  const above = useLayer('Popover above');
  const menu = useLayer('Menu');
  const tooltip = useLayer('Tooltip');
  // Its button stands at the right end below a margin of 900, where a popover is likely to lack
  // room.
  const atEdge = useLayer('At the edge');
  // One element serves all three popovers; it can be shared because it holds no state.
  const content = (
    <View p={16} style={{ width: 260 }}>
      <Text category="s1">2d6 + 3</Text>
      <Text category="p2" appearance="hint">
        The result is the sum of two dice and the strength of the hammer.
      </Text>
    </View>
  );
  return (
    <Page>
      <Section title="Anchored layers">
        <Popover {...below}>{content}</Popover>
        <Popover {...above} placement="top">
          {content}
        </Popover>
        <OverflowMenu {...menu}>
          <MenuItem title="Edit" accessoryLeft={() => <Icon name="edit-2-outline" size={20} />} />
          <MenuItem title="Copy" accessoryLeft={() => <Icon name="copy-outline" size={20} />} />
          <MenuItem title="Locked" disabled accessoryRight={() => <Icon name="lock-outline" size={20} />} />
          <MenuItem title="Delete" accessoryLeft={() => <Icon name="trash-2-outline" size={20} />} />
        </OverflowMenu>
        <Tooltip {...tooltip}>Tuesday, 14 March, 20:30</Tooltip>
      </Section>
      <Section title="Changes sides where there is no room" column>
        <View align="flex-end" style={{ marginTop: 900 }}>
          <Popover {...atEdge}>{content}</Popover>
        </View>
      </Section>
    </Page>
  );
}
