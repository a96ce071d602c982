import { checkIsDedaVuv, getUserName, useUser } from '../../data/app';

/** Nothing while it is on its way: a name that comes later would be read after the words, or have them read again. */
export const useSpokenName = (userId: string | undefined) => {
  const [user] = useUser(userId);
  return user || checkIsDedaVuv(userId) ? getUserName(userId, user) : undefined;
};
