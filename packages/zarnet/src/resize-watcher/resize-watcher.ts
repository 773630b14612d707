import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { parentOf } from '../component-utils/tree';
import { elementStyles } from '../element-styles/element-styles';
import { emit, runInNextFrame } from '../runtime/runtime';

/**
 * Reports its width when it is first rendered and after each change. Without content, it reports
 * the width of the element around it.
 *
 * @fires zrtEventResizeWatcherResize - detail: the width in pixels
 * @slot - the content
 */
@customElement('zrt-resize-watcher')
export class ZrtResizeWatcher extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: block;
      }

      :host(:empty) {
        display: none;
      }
    `,
  ];

  private watched?: Element | null;
  private width = 0;
  private readonly observer = new ResizeObserver(([entry]) => {
    const width = entry!.contentRect.width;
    // A hidden element has no width.
    if (!width || width === this.width) return;
    this.width = width;
    // Fires the event in the next frame. Otherwise changes by the listeners could cause an endless
    // loop of resizes.
    runInNextFrame(() => {
      if (this.isConnected && width === this.width)
        emit(this, 'zrtEventResizeWatcherResize', width);
    });
  });

  override connectedCallback(): void {
    super.connectedCallback();
    this.watch();
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    this.observer.disconnect();
    this.watched = undefined;
  }

  protected override render() {
    return html`<slot @slotchange=${this.watch}></slot>`;
  }

  private watch() {
    const watched = this.matches(':empty') ? boxAround(this) : this;
    if (watched === this.watched) return;
    this.watched = watched;
    this.observer.disconnect();
    if (watched) this.observer.observe(watched);
  }
}

/** Returns the closest ancestor that has a box, because others have no size. */
function boxAround(element: Element): Element | null {
  const parent = parentOf(element);
  return parent && getComputedStyle(parent).display === 'contents' ? boxAround(parent) : parent;
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-resize-watcher': ZrtResizeWatcher;
  }
  interface HTMLElementEventMap {
    zrtEventResizeWatcherResize: CustomEvent<number>;
  }
}
