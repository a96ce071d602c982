/*
 * Turns the four listing types into translated options with an icon or picture, and disables ERP
 * for users without the permission instead of hiding it.
 */
import { useMemo } from 'react';
import erp from '../../../common/assets/images/lfp/erp.png';
import { LFP_TYPES } from '../../core/constants';
import { LFP_ICONS_PROPS } from '../../core/layout';
import { useTranslation } from '../../i18n';
import { useUserPermissions } from '../../messaging/permissions/accessors';

const { RPG, INVITE, CHAT, ERP } = LFP_TYPES;

/** The kinds of listings, for radio buttons and check boxes. */
export const useLfpTypeOptions = () => {
  const { t } = useTranslation();
  const { CAN_ERP } = useUserPermissions();
  // A change of theme doesn't rebuild the options, hence the getter for the colour below. Copying
  // an option by spreading would read the getter once and fix the colour of that moment.
  return useMemo(
    () =>
      [RPG, INVITE, CHAT, ERP].map(value => {
        const { icon, image } = LFP_ICONS_PROPS[value];
        return {
          value,
          label: t(`client:lookingForPlayers.types.${value}`),
          subtitle: t(`client:lookingForPlayers.types.${value}Description`),
          ...(image ? { iconImage: erp } : { icon }),
          /** Asked at each drawing, as the theme may change. */
          get iconColor() {
            return LFP_ICONS_PROPS[value].inkColor;
          },
          disabled: value === ERP && !CAN_ERP,
        };
      }),
    [t, CAN_ERP],
  );
};
