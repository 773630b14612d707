import { clamp } from 'es-toolkit';
import { isRTL } from '../locale-utils/locale-utils';

const SIDES = ['top', 'right', 'bottom', 'left'];
/**
 * What the browser gives an element in the top layer, unless the element says how it looks itself.
 */
const PINNED = [
  'color',
  'height',
  'overflow-x',
  'overflow-y',
  'width',
  ...SIDES.flatMap((side) => [
    `border-${side}-color`,
    `border-${side}-style`,
    `border-${side}-width`,
    `padding-${side}`,
  ]),
];
const INSETS = ['inset-inline-start', 'inset-inline-end', 'inset-block-start', 'inset-block-end'];

/**
 * An element that follows the pointer over everything else on the page. It is drawn in the top
 * layer, where nothing clips it, and so keeps its place in the document: who rendered it finds it
 * there.
 */
export class LiftedElement {
  private readonly saved = new Map<string, string>();
  private readonly grab: { inline: number; block: number };
  private readonly popover: boolean;

  constructor(
    private readonly element: HTMLElement,
    x: number,
    y: number,
  ) {
    const box = element.getBoundingClientRect();
    const computed = getComputedStyle(element);
    const look = PINNED.map((name) => [name, computed.getPropertyValue(name)] as const);
    // On its own, a table row would draw its cells only as wide as they need.
    if (computed.display === 'table-row') this.set('display', 'table');
    this.grab = {
      inline: this.inline(x) - this.inline(isRTL(element) ? box.right : box.left),
      block: y - box.top,
    };

    // Already there: an open dialog, say.
    this.popover = !element.matches(':modal, :popover-open');
    if (this.popover) {
      for (const [name, value] of look) this.set(name, value);
      element.popover = 'manual';
      element.showPopover();
    }
    this.set('position', 'fixed');
    this.set('z-index', '9999');
    this.set('min-inline-size', computed.width);
    for (const side of SIDES) this.set(`margin-${side}`, '0');
    if (computed.boxShadow === 'none') this.set('box-shadow', 'var(--zrt-shadow-floating)');
    for (const name of INSETS) this.set(name, 'auto');
    this.moveTo(x, y);
  }

  moveTo(x: number, y: number): void {
    const { clientWidth, clientHeight } = document.documentElement;
    const { inline, block } = this.grab;
    this.set('inset-inline-start', `${clamp(this.inline(x) - inline, 0, clientWidth - inline)}px`);
    this.set('inset-block-start', `${clamp(y - block, 0, clientHeight - block)}px`);
  }

  /**
   * Back to its place, but for its insets: whoever takes over from here may want it to stay where
   * it was let go.
   */
  putDown(): void {
    if (this.popover) this.element.removeAttribute('popover');
    this.restore([...this.saved.keys()].filter((name) => !INSETS.includes(name)));
  }

  restoreInsets(): void {
    this.restore(INSETS);
  }

  /** The distance from the side where lines begin. */
  private inline(x: number) {
    return isRTL(this.element) ? document.documentElement.clientWidth - x : x;
  }

  private set(name: string, value: string) {
    const { style } = this.element;
    if (!this.saved.has(name)) this.saved.set(name, style.getPropertyValue(name));
    style.setProperty(name, value);
  }

  private restore(names: string[]) {
    for (const name of names) this.element.style.setProperty(name, this.saved.get(name) ?? '');
  }
}
