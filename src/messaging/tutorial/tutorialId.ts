/** Each user has one at most: it is never made a second time, not even after they have deleted it. */
export const getTutorialId = (userId: string) => `tutorial-${userId}`;
