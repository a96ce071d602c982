import { useState } from 'react';
import { Button, copyTextToClipboard, HtmlRender, OnlineDot, Pill, ShowMoreText } from '../ui/kit';
import { Page, Section } from './parts';

const STORY =
  'The village of Thornwell lies where two rivers meet, and for as long as anybody remembers it has paid for its peace. Each autumn a cart goes up the old road, and each autumn it comes back empty. This year nobody wants to drive it. The miller’s daughter has offered, and the elders, ashamed, have put up a notice in three towns: brave people wanted, bring your own boots. Payment is in silver, cheese, and the gratitude of eighty-one souls.';

export default function Widgets() {
  const [count, setCount] = useState(1);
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
