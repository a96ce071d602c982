/*
 * Shows the text component in each category and in nearly all statuses, then in longer passages.
 * Categories and statuses are read from the shared constants, so a value added there appears here
 * without a change.
 */
import { FONT_STYLES, TEXT_CATEGORIES, TEXT_STATUS } from '../core/layout';
import { Text } from '../ui/kit';
import { Page, Section } from './parts';

/**
 * The status 'control' is filtered out; the others print their own name in their own style. The
 * long passages cover what the short samples cannot: a status or bold style nested inside running
 * text, the explicit space that JSX would otherwise drop at a line end, and a text cut to one
 * line.
 */
export default function Texts() {
  return (
    <Page>
      <Section title="Categories" column>
        {Object.values(TEXT_CATEGORIES).map(category => (
          <Text key={category} category={category}>
            {category} The dragon sleeps on its gold
          </Text>
        ))}
      </Section>
      <Section title="Statuses">
        {Object.values(TEXT_STATUS)
          .filter(status => status !== 'control')
          .map(status => (
            <Text key={status} status={status}>
              {status}
            </Text>
          ))}
        <Text appearance="hint">hint</Text>
        <Text italic>italic</Text>
      </Section>
      <Section title="Long text" column>
        <Text>
          You stand before the gate of Karn. Rain runs down the carved faces, and one of them, the third from
          the left, seems to follow you with its eyes. <Text status="primary">Roll for Perception</Text> or
          walk on.
        </Text>
        <Text category="c1" appearance="hint">
          A small one with <Text style={FONT_STYLES.BOLD}>bold</Text> and <Text status="danger">red</Text>{' '}
          inside.
        </Text>
        <Text numberOfLines={1}>
          One line alone: the rest of what the innkeeper knows about the road to the north stays with the
          innkeeper.
        </Text>
      </Section>
    </Page>
  );
}
