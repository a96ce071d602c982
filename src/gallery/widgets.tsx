import { useState } from 'react';
import { BR, Bullet, RollTest } from '../ui/help';
import {
  AnimatedView,
  Button,
  copyTextToClipboard,
  HtmlRender,
  OnlineDot,
  Pill,
  ShowMoreText,
  Text,
} from '../ui/kit';
import { Page, Section } from './parts';

const STORY =
  'The village of Thornwell lies where two rivers meet, and for as long as anybody remembers it has paid for its peace. Each autumn a cart goes up the old road, and each autumn it comes back empty. This year nobody wants to drive it. The miller’s daughter has offered, and the elders, ashamed, have put up a notice in three towns: brave people wanted, bring your own boots. Payment is in silver, cheese, and the gratitude of eighty-one souls.';

const ANIMATIONS = ['fadeInUp', 'fadeOutDown', 'bounceIn', 'bounceOut'] as const;
const BLINK = {
  0: { opacity: 0.2, scale: 0.8 },
  0.5: { opacity: 1, scale: 1 },
  1: { opacity: 0.2, scale: 0.8 },
};

export default function Widgets() {
  const [count, setCount] = useState(1);
  const [played, setPlayed] = useState(0);
  const animation = ANIMATIONS[played % ANIMATIONS.length] ?? 'fadeInUp';
  return (
    <Page>
      {(['tiny', 'small', 'medium'] as const).map(size => (
        <Section key={size} title={`Pills, ${size}`}>
          {(['basic', 'primary', 'success', 'info', 'warning', 'danger'] as const).map(status => (
            <Pill key={status} status={status} size={size}>
              {status}
            </Pill>
          ))}
        </Section>
      ))}
      <Section title="Online dots">
        <OnlineDot onlineCount={count} />
        <OnlineDot loop status="danger" />
        <Button size="small" appearance="outline" onPress={() => setCount(count + 1)}>
          Pulse
        </Button>
      </Section>
      <Section title="Animations">
        <AnimatedView animation={animation}>
          <Pill>{animation}</Pill>
        </AnimatedView>
        <Button size="small" appearance="outline" onPress={() => setPlayed(played + 1)}>
          Next animation
        </Button>
        {[0, 150, 300].map(delay => (
          <AnimatedView
            key={delay}
            animation={BLINK}
            duration={600}
            delay={delay}
            iterationCount={Infinity}
            iterationDelay={600}
          >
            <OnlineDot />
          </AnimatedView>
        ))}
      </Section>
      <Section title="Help" column>
        <Text>
          Three things to remember:
          <BR />
          <Bullet>{'<b>Light</b>, or you see nothing;'}</Bullet>
          <Bullet>{'rope, and <code>// d20 + 2 //</code> to throw it;'}</Bullet>
          <Bullet>a friend.</Bullet>
        </Text>
        <RollTest initialValue="4d6 + 2d10" />
        <RollTest initialValue="5d6!" />
      </Section>
      <Section title="Tagged text" column>
        <HtmlRender>
          {'Type <b>/roll 2d6</b> or <code>[[strength]]</code>,<br>and <i>hope</i> &amp; pray.'}
        </HtmlRender>
      </Section>
      <Section title="Show more" column>
        <ShowMoreText>{STORY}</ShowMoreText>
        <ShowMoreText>A short one.</ShowMoreText>
      </Section>
      <Section title="Clipboard">
        <Button size="small" icon="copy-outline" onPress={() => copyTextToClipboard('ZUND-1234')}>
          ZUND-1234
        </Button>
      </Section>
    </Page>
  );
}
