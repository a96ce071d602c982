import regular from '@expo-google-fonts/nunito-sans/400Regular/NunitoSans_400Regular.ttf';
import italic from '@expo-google-fonts/nunito-sans/400Regular_Italic/NunitoSans_400Regular_Italic.ttf';
import demibold from '@expo-google-fonts/nunito-sans/600SemiBold/NunitoSans_600SemiBold.ttf';
import bold from '@expo-google-fonts/nunito-sans/700Bold/NunitoSans_700Bold.ttf';

/** The same names as `FONTS`. */
export const TEXT_FACES = {
  NunitoSans_400Regular: regular,
  NunitoSans_600SemiBold: demibold,
  NunitoSans_700Bold: bold,
  NunitoSans_400Regular_Italic: italic,
};
