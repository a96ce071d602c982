import { Fragment, type ReactNode } from 'react';
import type { MarkedPart, Part } from '../../messaging/text/parseText';

/** A parsed text as children of a text element; `draw` says what a marked part looks like. */
export const drawParts = <Mark,>(
  parts: readonly Part<Mark>[],
  draw: (part: MarkedPart<Mark>) => ReactNode,
): ReactNode =>
  parts.map((part, place) => <Fragment key={place}>{typeof part === 'string' ? part : draw(part)}</Fragment>);
