import { Button, Icon, Spinner, View } from '../ui/kit';
import { Page, Section } from './parts';

const STATUSES = ['primary', 'basic', 'success', 'info', 'warning', 'danger', 'dark'] as const;
const SIZES = ['tiny', 'small', 'medium', 'large', 'giant'] as const;
const APPEARANCES = ['filled', 'outline', 'ghost'] as const;

export default function Buttons() {
  return (
    <Page>
      {APPEARANCES.map(appearance => (
        <Section key={appearance} title={appearance}>
          {STATUSES.map(status => (
            <Button key={status} status={status} appearance={appearance}>
              {status}
            </Button>
          ))}
          <Button appearance={appearance} disabled>
            disabled
          </Button>
          <Button appearance={appearance} loading>
            loading
          </Button>
        </Section>
      ))}
      <Section title="On pictures and dark grounds">
        <View row p={16} style={{ gap: 16, backgroundColor: '#2D25A2', borderRadius: 8 }}>
          {APPEARANCES.map(appearance => (
            <Button key={appearance} status="control" appearance={appearance}>
              {appearance}
            </Button>
          ))}
        </View>
      </Section>
      <Section title="Sizes">
        {SIZES.map(size => (
          <Button key={size} size={size} icon="paper-plane">
            {size}
          </Button>
        ))}
      </Section>
      <Section title="Icons">
        <Button icon="plus" accessibilityLabel="Add" />
        <Button icon="trash-2-outline" status="danger" appearance="ghost" accessibilityLabel="Delete" />
        <Button icon="dice-d20" iconPack="MaterialCommunityIcons" status="basic">
          Roll
        </Button>
        <Button iconRight="arrow-ios-forward-outline" appearance="outline">
          Next
        </Button>
        <Icon name="heart" pack="Ionicons" />
        <Icon name="shield" />
      </Section>
      <Section title="Spinners">
        {SIZES.map(size => (
          <Spinner key={size} size={size} />
        ))}
      </Section>
    </Page>
  );
}
