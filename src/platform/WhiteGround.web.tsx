/** A browser's canvas has a ground of its own. */
export const WhiteGround = () => null;
