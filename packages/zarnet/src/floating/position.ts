import { arrow, type ComputePositionReturn, computePosition, flip, offset, shift, size } from '@floating-ui/dom';
import { isRTL } from '../locale-utils/locale-utils';

export type Placement = 'above' | 'below' | 'beside';
export type Alignment = 'flush' | 'center' | 'end';
/** On which side of its anchor a panel stands, how it is aligned with it, and the gap between them in pixels. */
export type Position = { placement: Placement; alignment: Alignment; offset: number };

const suffixes = { flush: '-start', center: '', end: '-end' } as const;
const sides = ['top', 'bottom', 'left', 'right'] as const;
/** What stays free between a panel and the edge of the window. */
const padding = 8;

/** Computes where the panel goes so that it can be seen, and how tall it may be there. */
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
      // No boundary but the window itself.
      shift({ boundary: [], padding }),
      size({
        padding,
        apply: ({ availableHeight }) => panel.style.setProperty('--max-clipped-height', `${Math.max(0, Math.floor(availableHeight))}px`),
      }),
      arrowElement ? arrow({ element: arrowElement, padding: getBorderRadiusPixels(panel) }) : undefined,
    ],
  });
}

/** Writes a computed position onto the panel and its arrow, whose styles read the properties. */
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
  // Empty, but there: `var(--top) 1px` holds only while the property is set.
  style.setProperty(`--${placement.split('-')[0]}`, '/* true */');
  for (const key of ['x', 'y', 'centerOffset', 'alignmentOffset'] as const) {
    if (data[key] === undefined) style.removeProperty(`--${key}`);
    else style.setProperty(`--${key}`, `${data[key]}px`);
  }
}

/** The first corner's radius, from which an arrow keeps away. */
export const getBorderRadiusPixels = (element: Element) => Number.parseFloat(getComputedStyle(element).borderRadius) || 0;
