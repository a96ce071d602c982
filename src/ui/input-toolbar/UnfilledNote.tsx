import { useMemo } from 'react';
import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import { SECOND } from '../../core/time';
import { useCampaign, useUserCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { findUnfilled } from '../../messaging/suggestions/unfilled';
import { processMacros } from '../../messaging/text/substitution';
import { useLasting } from '../useLasting';
import { Note } from './Note';
import type { InputToolbarProps } from './types';

interface Props extends Pick<InputToolbarProps, 'campaignId' | 'chatSender' | 'suggestionsProps'> {
  text: string;
}

/** Says before a text is sent that a field of it, or of its macros, has no value in the chosen voice. */
export function UnfilledNote({ campaignId, chatSender, suggestionsProps: { suggestionsMap }, text }: Props) {
  const { t } = useTranslation();
  const [campaign] = useCampaign(campaignId);
  const [record] = useUserCampaign(campaignId);
  const isCharacter = chatSender.type === CHAT_SENDER_TYPES.CHARACTER;
  const command = useMemo(
    () => findUnfilled(processMacros(text, campaign, record), suggestionsMap, isCharacter),
    [text, campaign, record, suggestionsMap, isCharacter],
  );
  const isOfCharacter = !!command && !isCharacter && suggestionsMap.has(command);
  // It may be half typed, or its sheet still on the way.
  const hasNoValue = useLasting(!!command && !isOfCharacter, SECOND);
  if (!isOfCharacter && !hasNoValue) return null;
  return <Note>{t(`client:chat.unfilled.${isOfCharacter ? 'noCharacter' : 'noValue'}`, { command })}</Note>;
}
