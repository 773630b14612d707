import {
  arrow,
  type ComputePositionReturn,
  computePosition,
  flip,
  offset,
  shift,
  size,
} from '@floating-ui/dom';
import { isRTL } from '../locale-utils/locale-utils';

export type Placement = 'above' | 'below' | 'beside';
export type Alignment = 'flush' | 'center' | 'end';
/**
 * The side of the anchor on which the panel opens, its alignment with the anchor, and the distance
 * in pixels.
 */
export type Position = { placement: Placement; alignment: Alignment; offset: number };

const suffixes = { flush: '-start', center: '', end: '-end' } as const;
const sides = ['top', 'bottom', 'left', 'right'] as const;
/** The smallest distance between a panel and the edge of the window, in pixels. */
const padding = 8;

/** Calculates a position at which the panel is visible, and its greatest height there. */
export function calculatePosition(
  anchor: Element,
  panel: HTMLElement,
  position: Position,
  arrowElement?: HTMLElement | null,
): Promise<ComputePositionReturn> {
  const side = { above: 'top', below: 'bottom', beside: isRTL(anchor) ? 'left' : 'right' } as const;
  return computePosition(anchor, panel, {
    strategy: 'fixed',
    placement: `${side[position.placement]}${suffixes[position.alignment]}`,
    middleware: [
      offset(position.offset),
      flip({ crossAxis: false, fallbackAxisSideDirection: 'start' }),
      // Only the window limits the panel, not the scrolling elements around it.
      shift({ boundary: [], padding }),
      size({
        padding,
        apply: ({ availableHeight }) =>
          panel.style.setProperty(
            '--max-clipped-height',
            `${Math.max(0, Math.floor(availableHeight))}px`,
          ),
      }),
      arrowElement
        ? arrow({ element: arrowElement, padding: getBorderRadiusPixels(panel) })
        : undefined,
    ],
  });
}

/** Sets the position of the panel and its arrow. The styles read these CSS properties. */
export function assignOverlayPosition(
  { x, y, placement, middlewareData }: ComputePositionReturn,
  panel: HTMLElement,
  arrowElement?: HTMLElement | null,
): void {
  Object.assign(panel.style, { left: `${x}px`, top: `${y}px` });
  const data = middlewareData.arrow;
  if (!arrowElement || !data) return;
  const { style } = arrowElement;
  for (const side of sides) style.removeProperty(`--${side}`);
  // The value has no effect, but the property must be set: otherwise `var(--top) 1px` would be
  // invalid.
  style.setProperty(`--${placement.split('-')[0]}`, '/* true */');
  for (const key of ['x', 'y', 'centerOffset', 'alignmentOffset'] as const) {
    if (data[key] === undefined) style.removeProperty(`--${key}`);
    else style.setProperty(`--${key}`, `${data[key]}px`);
  }
}

/** Returns the radius of the first corner. The arrow must not overlap a rounded corner. */
export const getBorderRadiusPixels = (element: Element) =>
  Number.parseFloat(getComputedStyle(element).borderRadius) || 0;
