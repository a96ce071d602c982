export const DicePadTry = (_: { campaignId: string }) => null;
