import { type NavigationProp, type ParamListBase, useNavigation } from '@react-navigation/native';
import { useCallback } from 'react';

/**
 * Closes the modal stack around a screen from any depth. In one step, so that a screen with unsaved changes asks once and
 * can let the whole of it go.
 */
export const useModalCloser = () => {
  const navigation = useNavigation<NavigationProp<ParamListBase>>();
  return useCallback(() => (navigation.getParent() ?? navigation).goBack(), [navigation]);
};
