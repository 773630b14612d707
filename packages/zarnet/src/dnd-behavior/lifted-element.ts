import { clamp } from 'es-toolkit';
import { isRTL } from '../locale-utils/locale-utils';

const SIDES = ['top', 'right', 'bottom', 'left'];
/**
 * The styles that browsers change when an element moves to the top layer. The element keeps its own
 * values by inline styles.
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
 * An element that follows the pointer above the rest of the page. It is shown in the browser's top
 * layer, where nothing clips it. Its position in the document doesn't change, so that the view can
 * still update it.
 */
export class LiftedElement {
  private readonly originalStyles = new Map<string, string>();
  private readonly grabPoint: { inline: number; block: number };
  private readonly isOwnPopover: boolean;

  constructor(
    private readonly element: HTMLElement,
    x: number,
    y: number,
  ) {
    const box = element.getBoundingClientRect();
    const computed = getComputedStyle(element);
    const originalLook = PINNED.map((name) => [name, computed.getPropertyValue(name)] as const);
    // Outside of its table, a row would make its cells only as wide as their content.
    if (computed.display === 'table-row') this.set('display', 'table');
    this.grabPoint = {
      inline: this.inlineDistance(x) - this.inlineDistance(isRTL(element) ? box.right : box.left),
      block: y - box.top,
    };

    // An open dialog or popover is already in the top layer.
    this.isOwnPopover = !element.matches(':modal, :popover-open');
    if (this.isOwnPopover) {
      for (const [name, value] of originalLook) this.set(name, value);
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
    const { inline, block } = this.grabPoint;
    const inlineStart = clamp(this.inlineDistance(x) - inline, 0, clientWidth - inline);
    const blockStart = clamp(y - block, 0, clientHeight - block);
    this.set('inset-inline-start', `${inlineStart}px`);
    this.set('inset-block-start', `${blockStart}px`);
  }

  /**
   * Restores all styles except the insets, because the page may leave the element where it was
   * released.
   */
  putDown(): void {
    if (this.isOwnPopover) this.element.removeAttribute('popover');
    const names = [...this.originalStyles.keys()];
    this.restore(names.filter((name) => !INSETS.includes(name)));
  }

  restoreInsets(): void {
    this.restore(INSETS);
  }

  /** Returns the distance from the side of the window where lines start. */
  private inlineDistance(x: number) {
    return isRTL(this.element) ? document.documentElement.clientWidth - x : x;
  }

  private set(name: string, value: string) {
    const { style } = this.element;
    if (!this.originalStyles.has(name)) this.originalStyles.set(name, style.getPropertyValue(name));
    style.setProperty(name, value);
  }

  private restore(names: string[]) {
    for (const name of names)
      this.element.style.setProperty(name, this.originalStyles.get(name) ?? '');
  }
}
