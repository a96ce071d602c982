/** How a view looks at one moment. What a moment leaves out is on its way between its neighbours. */
export interface Look {
  opacity?: number;
  scale?: number;
  translateX?: number;
  translateY?: number;
}
/** By the share of the time that has passed, from 0 to 1. */
export type Keyframes = Readonly<Record<number, Look>>;

const ANIMATIONS = {
  fadeInUp: { 0: { opacity: 0, translateY: 24 }, 1: { opacity: 1, translateY: 0 } },
  fadeOutDown: { 0: { opacity: 1, translateY: 0 }, 1: { opacity: 0, translateY: 24 } },
  bounceIn: {
    0: { opacity: 0, scale: 0.3 },
    0.4: { opacity: 1, scale: 1.08 },
    0.7: { scale: 0.96 },
    1: { opacity: 1, scale: 1 },
  },
  bounceOut: { 0: { opacity: 1, scale: 1 }, 0.4: { opacity: 1, scale: 1.08 }, 1: { opacity: 0, scale: 0.3 } },
} as const satisfies Record<string, Keyframes>;
export type AnimationName = keyof typeof ANIMATIONS;

export interface Timing {
  duration: number;
  delay: number;
  /** How often it runs; `Infinity` for as long as it is shown. */
  iterationCount: number;
  /** The pause between two runs. */
  iterationDelay: number;
  /** Slower towards the end, as things do that come or go; keyframes of one's own set the pace themselves. */
  easesOut: boolean;
}

/** Each moment of an animation in order. With less motion things fade in place. */
export const getMoments = (animation: AnimationName | Keyframes, isMotionReduced: boolean) => {
  const keyframes: Keyframes = typeof animation === 'string' ? ANIMATIONS[animation] : animation;
  return Object.entries(keyframes)
    .map(([share, look]): Look & { at: number } => {
      const { opacity } = look;
      return { ...(isMotionReduced ? opacity !== undefined && { opacity } : look), at: Number(share) };
    })
    .sort((a, b) => a.at - b.at);
};
export type Moments = ReturnType<typeof getMoments>;
