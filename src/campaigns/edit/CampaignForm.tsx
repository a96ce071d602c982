/*
 * Lays out the fields of a campaign over its picture, for creating as well as for editing. The
 * caller owns the editor and passes it in; the form spreads it and reads its current values, so a
 * newly picked picture or a typed name shows before anything is saved. Further fields come in as
 * children, after the description.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import type { useEditor } from '../../app/navigation/useEditor';
import { AVATAR_TYPES } from '../../core/clientConstants';
import { FIELD_LIMITS } from '../../core/constants';
import { useTranslation } from '../../i18n';
import { AvatarPicker } from '../../ui/images';
import { Form, Icon, ScrollViewWithImage, TEXT_FADE, useTheme } from '../../ui/kit';
import { canHover } from '../../ui/kit/pointer';

export interface CampaignValues {
  name: string;
  description: string;
  /** A new picture as a data URL, the link of the stored one, or null for none. */
  avatarUrl?: string | null;
}

/**
 * Less `TOP`, this gives the offset at which the content begins over the picture: 343 - 90 = 253.
 */
const PICTURE_HEIGHT = 343;
/** From the header to the avatar. */
const TOP = 90;

/**
 * Generic so that a caller can have more fields than these, as the creating screen does with
 * `copyFrom`.
 */
interface Props<T extends CampaignValues> {
  editor: ReturnType<typeof useEditor<T>>;
  /** Further fields. */
  children?: ReactNode;
}

/** What people say about their campaign, over its picture. */
export function CampaignForm<T extends CampaignValues>({ editor, children }: Props<T>) {
  const { t } = useTranslation();
  const theme = useTheme();
  // Taken from the live values and not from the stored ones. While the name is empty the avatar
  // gets an icon, and the name field may take the focus.
  const { name, avatarUrl } = editor.values;
  // Without a picture the content gets a top padding of 16 of its own. The scroll props are spread
  // after the editor's, so they win where both have the same name. Focus is taken only where a
  // pointer can hover, since on touch devices it would bring up the keyboard.
  return (
    <ScrollViewWithImage
      item={{ avatarUrl }}
      maxHeight={PICTURE_HEIGHT}
      paddingTopOffset={PICTURE_HEIGHT - TOP}
      fade={TEXT_FADE}
      contentContainerStyle={[{ gap: 8 }, !avatarUrl && { paddingTop: 16 }]}
    >
      {scroll => (
        <Form {...editor} {...scroll} contentPadding={15} style={layout.form}>
          <AvatarPicker
            field="avatarUrl"
            avatarType={AVATAR_TYPES.CAMPAIGN}
            campaign={{ name }}
            icon={!name && <Icon name="image-outline" size={32} />}
            color={theme.backgroundBasicColor4}
            textColor={theme.textBasicColor}
          />
          <Form.Input
            field="name"
            label={t('client:campaign.edit.name')}
            required
            autoFocus={!name && canHover()}
            maxLength={FIELD_LIMITS.CAMPAIGN_NAME}
          />
          <Form.Input
            field="description"
            label={t('client:campaign.edit.description')}
            multiline
            dynamicHeight
            maxLength={FIELD_LIMITS.CAMPAIGN_DESCRIPTION}
          />
          {children}
        </Form>
      )}
    </ScrollViewWithImage>
  );
}

const layout = StyleSheet.create({
  form: { flex: 1 },
});
