/*
 * Shows two tab bars and a page indicator that share one index, so moving any of them moves the
 * others. Below them, tag capsules keep a separate selection.
 */
import { useState } from 'react';
import { PageIndicator, Tabs, TagCapsule, Text, View } from '../ui/kit';

/**
 * Must stay as long as FIGURES and the indicator's length of 3, since one index runs through all
 * of them.
 */
const TEXT = [
  { title: 'Characters', badgeText: '3' },
  { title: 'Members' },
  { title: 'Locked', disabled: true },
];
const FIGURES = [
  { title: '128', subtitle: 'messages' },
  { title: '16', subtitle: 'rolls' },
  { title: '2', subtitle: 'deaths' },
];

export default function TabPages() {
  const [index, setIndex] = useState(0);
  // Compared with each capsule's text, so one at most is selected.
  const [tag, setTag] = useState<unknown>('Horror');
  // Built once per render and handed to both tab bars; index 1 shows Members in each.
  const pages = TEXT.map(({ title }) => (
    <View key={title} flex center level="2">
      <Text category="h4">{title}</Text>
    </View>
  ));
  return (
    <View flex level="1">
      <Tabs tabButtons={TEXT} selectedIndex={index} onTabChange={setIndex}>
        {pages}
      </Tabs>
      <PageIndicator length={3} activeIndex={index} onActiveIndexChange={setIndex} />
      <Tabs tabButtons={FIGURES} tabsMode="kpi" selectedIndex={index} onTabChange={setIndex}>
        {pages}
      </Tabs>
      <View row justify="center">
        {['Horror', 'Space', 'Fantasy'].map(text => (
          <TagCapsule key={text} text={text} selected={tag === text} onPress={setTag} />
        ))}
      </View>
    </View>
  );
}
