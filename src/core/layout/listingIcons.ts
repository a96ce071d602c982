import { LFP_TYPES, type LfpType } from '../constants';
import { host } from '../host';

interface ListingIcon {
  icon?: string;
  /** One of the app's listing pictures, in place of an icon. */
  image?: 'erp';
  /** In the theme in force; nothing before the first drawing. */
  readonly color: string | undefined;
}

const inColor = (name: string, picture: Pick<ListingIcon, 'icon' | 'image'>): ListingIcon => ({
  ...picture,
  get color() {
    return host.theme()?.[name];
  },
});

export const LFP_ICONS_PROPS: Readonly<Record<LfpType, ListingIcon>> = {
  [LFP_TYPES.CHAT]: inColor('colorSuccess500', { icon: 'message-circle' }),
  [LFP_TYPES.RPG]: inColor('colorPrimary500', { icon: 'map' }),
  [LFP_TYPES.ERP]: inColor('colorDanger500', { image: 'erp' }),
  [LFP_TYPES.INVITE]: inColor('colorInfo500', { icon: 'navigation-2' }),
};
