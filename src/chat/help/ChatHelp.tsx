import { StyleSheet } from 'react-native';
import type { ScreenProps } from '../../core/routes';
import { Screen } from '../../ui/kit';
import { ChatHelpText } from './ChatHelpText';

export const ChatHelp = ({ route }: ScreenProps<'CHAT_HELP'>) => (
  <Screen scroll scrollProps={{ contentContainerStyle: layout.content }}>
    <ChatHelpText hideFormattingRules={route.params?.hideFormattingRules} />
  </Screen>
);

const layout = StyleSheet.create({ content: { paddingHorizontal: 20, paddingTop: 4, paddingBottom: 32 } });
