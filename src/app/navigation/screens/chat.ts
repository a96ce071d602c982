/*
 * Maps the chat routes to screens that load on demand: the chat itself, its two help pages and the
 * named character screens. Only the help pages have a title here.
 */
import { lazyScreen } from '../lazyScreen';
import { defineScreens } from './defineScreens';

/**
 * Both help pages are exports of this module, so opening one also loads the other's code.
 */
const help = () => import('../../../chat/help');

export const chatScreens = defineScreens({
  CHAT: { component: lazyScreen(() => import('../../../chat/screen/Chat').then(code => code.Chat)) },
  CHAT_HELP: {
    title: 'client:help.syntaxSpecification',
    component: lazyScreen(() => help().then(code => code.ChatHelp)),
  },
  DICE_SPECIFICATION: {
    title: 'client:settings.app.diceSpecification',
    component: lazyScreen(() => help().then(code => code.DiceSpecification)),
  },
  NAMED_CHARACTER: {
    component: lazyScreen(() =>
      import('../../../chat/named-characters/NamedCharacterPopup').then(code => code.NamedCharacterPopup),
    ),
  },
  NAMED_CHARACTERS_SETTINGS: {
    component: lazyScreen(() =>
      import('../../../chat/named-characters/NamedCharacterSettings').then(
        code => code.NamedCharacterSettings,
      ),
    ),
  },
});
