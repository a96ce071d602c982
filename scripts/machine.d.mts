export const findChromium: () => string;
export const ensureCompiler: () => void;
export const findNodeHeaders: () => string | undefined;
