import { comingSoon } from '../ComingSoonScreen';
import { lazyScreen } from '../lazyScreen';
import { defineScreens } from './defineScreens';

export const chatScreens = defineScreens({
  CHAT: { component: lazyScreen(() => import('../../../chat/screen/Chat').then(code => code.Chat)) },
  CHAT_HELP: {
    title: 'client:help.syntaxSpecification',
    component: comingSoon('question-mark-circle-outline'),
  },
  DICE_SPECIFICATION: {
    title: 'client:settings.app.diceSpecification',
    component: comingSoon('cube-outline'),
  },
  NAMED_CHARACTER: {
    component: comingSoon('person-outline', 'client:campaign.namedCharacters.namedCharacters'),
  },
  NAMED_CHARACTERS_SETTINGS: {
    component: comingSoon('people-outline', 'client:campaign.namedCharacters.namedCharacters'),
  },
});
