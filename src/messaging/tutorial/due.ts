import { ZUND_BOT_USER_ID } from '../../core/constants';
import type { Maybe } from '../permissions/roles';
import type { Step } from './steps';

interface Said {
  player?: Maybe<string>;
  text?: Maybe<string>;
}

/**
 * Whether the script has more to say: the current step's last line has not come yet, or the player has answered since.
 * `messages` are the chat's stored ones, the newest first.
 */
export const checkIsScriptDue = ({ messages: lines, actions }: Step, messages: readonly Said[]) => {
  const newest = messages.findIndex(({ player }) => player === ZUND_BOT_USER_ID);
  if (newest < 0) return !messages.length;
  return messages[newest]?.text !== lines.at(-1)?.text || (newest > 0 && !actions);
};
