import type { OneOf } from '@vandrel/core/one-of';
import { clamp, mapValues } from 'es-toolkit';

/**
 * The places where the user can drop the window, by the ids of their elements. With FULLSCREEN, the
 * window stays exactly where it was dropped.
 */
export const ChatDropzone = {
  TOP_LEFT: 'chatbot-top-left',
  TOP_RIGHT: 'chatbot-top-right',
  BOTTOM_LEFT: 'chatbot-bottom-left',
  BOTTOM_RIGHT: 'chatbot-bottom-right',
  FULLSCREEN: 'chatbot-fullscreen',
} as const;
export type Dropzone = OneOf<typeof ChatDropzone>;

/** The distances from the edges of the page, as CSS lengths. */
export interface DialogPosition {
  insetBlockStart: string;
  insetBlockEnd: string;
  insetInlineStart: string;
  insetInlineEnd: string;
}

const nowhere: DialogPosition = {
  insetBlockStart: 'auto',
  insetBlockEnd: 'auto',
  insetInlineStart: 'auto',
  insetInlineEnd: 'auto',
};
const top = 'calc(var(--top-bar-height) + 16px)';
const edge = '30px';

export const corners: Readonly<Record<string, DialogPosition>> = {
  [ChatDropzone.TOP_LEFT]: { ...nowhere, insetBlockStart: top, insetInlineStart: edge },
  [ChatDropzone.TOP_RIGHT]: { ...nowhere, insetBlockStart: top, insetInlineEnd: edge },
  [ChatDropzone.BOTTOM_LEFT]: { ...nowhere, insetBlockEnd: edge, insetInlineStart: edge },
  [ChatDropzone.BOTTOM_RIGHT]: { ...nowhere, insetBlockEnd: edge, insetInlineEnd: edge },
};

/** Moves the window to the other side, because an open drawer has its buttons in this corner. */
export const besideDrawer = (position: DialogPosition): DialogPosition =>
  position.insetInlineEnd === 'auto'
    ? position
    : { ...position, insetInlineStart: position.insetInlineEnd, insetInlineEnd: 'auto' };

interface Size {
  width: number;
  height: number;
}

/** Moves a position so that the whole window is visible, as far as the page has room. */
export function clampDialogPosition<P extends Partial<DialogPosition>>(
  position: P,
  { width, height }: Size,
): P {
  return mapValues(position as Record<string, string>, (value, side) => {
    const pixels = Number(value.replace(/px$/, ''));
    if (Number.isNaN(pixels)) return value;
    const free = side.startsWith('insetBlock') ? innerHeight - height : innerWidth - width;
    return `${clamp(pixels, 0, Math.max(0, free))}px`;
  }) as unknown as P;
}

/** Returns the position for a window whose upper left corner is at this point. */
export const positionAt = (left: number, top: number, size: Size): DialogPosition =>
  clampDialogPosition(
    { ...nowhere, insetBlockStart: `${top}px`, insetInlineStart: `${left}px` },
    size,
  );
