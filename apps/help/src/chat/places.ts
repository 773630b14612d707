import type { OneOf } from '@vandrel/core/one-of';
import { clamp, mapValues } from 'es-toolkit';

/** Where the window can be dropped: the ids of the places’ elements. In FULLSCREEN it stays where it was let go. */
export const ChatDropzone = {
  TOP_LEFT: 'chatbot-top-left',
  TOP_RIGHT: 'chatbot-top-right',
  BOTTOM_LEFT: 'chatbot-bottom-left',
  BOTTOM_RIGHT: 'chatbot-bottom-right',
  FULLSCREEN: 'chatbot-fullscreen',
} as const;
export type Dropzone = OneOf<typeof ChatDropzone>;

/** As CSS lengths. */
export interface DialogPosition {
  insetBlockStart: string;
  insetBlockEnd: string;
  insetInlineStart: string;
  insetInlineEnd: string;
}

const nowhere: DialogPosition = { insetBlockStart: 'auto', insetBlockEnd: 'auto', insetInlineStart: 'auto', insetInlineEnd: 'auto' };
const top = 'calc(var(--top-bar-height) + 16px)';
const edge = '30px';

export const corners: Readonly<Record<string, DialogPosition>> = {
  [ChatDropzone.TOP_LEFT]: { ...nowhere, insetBlockStart: top, insetInlineStart: edge },
  [ChatDropzone.TOP_RIGHT]: { ...nowhere, insetBlockStart: top, insetInlineEnd: edge },
  [ChatDropzone.BOTTOM_LEFT]: { ...nowhere, insetBlockEnd: edge, insetInlineStart: edge },
  [ChatDropzone.BOTTOM_RIGHT]: { ...nowhere, insetBlockEnd: edge, insetInlineEnd: edge },
};

/** At the other side, where a drawer has its buttons in the corner. */
export const besideDrawer = (position: DialogPosition): DialogPosition =>
  position.insetInlineEnd === 'auto' ? position : { ...position, insetInlineStart: position.insetInlineEnd, insetInlineEnd: 'auto' };

interface Size {
  width: number;
  height: number;
}

/** So that all of the window can be seen, as far as there is room. */
export function clampDialogPosition<P extends Partial<DialogPosition>>(position: P, { width, height }: Size): P {
  return mapValues(position as Record<string, string>, (value, side) => {
    const pixels = Number(value.replace(/px$/, ''));
    if (Number.isNaN(pixels)) return value;
    const free = side.startsWith('insetBlock') ? innerHeight - height : innerWidth - width;
    return `${clamp(pixels, 0, Math.max(0, free))}px`;
  }) as unknown as P;
}

/** With its upper left corner there. */
export const positionAt = (left: number, top: number, size: Size): DialogPosition =>
  clampDialogPosition({ ...nowhere, insetBlockStart: `${top}px`, insetInlineStart: `${left}px` }, size);
