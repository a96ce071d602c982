export type Placement = `${'top' | 'bottom'}${'' | ' start' | ' end'}`;

export interface Size {
  width: number;
  height: number;
}
export interface Frame extends Size {
  x: number;
  y: number;
}

/** Between anchor and layer, and between layer and window. */
const GAP = 6;
export const EDGE = 8;

/**
 * Where a layer stands beside its anchor; it changes sides when the other one has more room for it. What a phone's own bars
 * cover of the window is no room.
 */
export const placeLayer = (
  anchor: Frame,
  layer: Size,
  window: Size,
  placement: Placement,
  bars?: { top: number; bottom: number } | null,
) => {
  const [wanted, align] = placement.split(' ');
  const above = anchor.y - (bars?.top ?? 0) - GAP - EDGE;
  const below = window.height - (bars?.bottom ?? 0) - anchor.y - anchor.height - GAP - EDGE;
  const [room, otherRoom] = wanted === 'top' ? [above, below] : [below, above];
  const changesSides = layer.height > room && otherRoom > room;
  const isAbove = (wanted === 'top') !== changesSides;
  const maxHeight = changesSides ? otherRoom : room;

  const spare = anchor.width - layer.width;
  const left = anchor.x + (align === 'start' ? 0 : align === 'end' ? spare : spare / 2);
  return {
    isAbove,
    maxHeight,
    x: Math.max(EDGE, Math.min(left, window.width - layer.width - EDGE)),
    y: isAbove ? anchor.y - GAP - Math.min(layer.height, maxHeight) : anchor.y + anchor.height + GAP,
  };
};
