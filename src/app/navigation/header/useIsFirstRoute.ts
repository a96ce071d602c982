import { useNavigationState, useRoute } from '@react-navigation/native';

/** Of the header's own screen, not of the one in front: its icons stay the same while a card slides in or out. */
export const useIsFirstRoute = () => {
  const { key } = useRoute();
  return useNavigationState(({ routes }) => routes[0]?.key) === key;
};
