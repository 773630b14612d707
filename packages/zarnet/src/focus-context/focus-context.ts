import { css, html, LitElement } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { activeElement, focus, focusableWithin } from '../component-utils/focus';
import { within } from '../component-utils/tree';
import { elementStyles } from '../element-styles/element-styles';

/**
 * Marks a region for those who want to know whether it has the focus: the focus manager names the contexts around the
 * focused element with every change.
 *
 * @slot - the region
 */
@customElement('zrt-focus-context')
export class ZrtFocusContext extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: contents;
      }
    `,
  ];

  /** What the context stands for, when that is not its own content. */
  @property({ attribute: false }) target?: Element | null;
  /** The Tab key goes round inside the target. */
  @property({ type: Boolean }) trap = false;

  constructor() {
    super();
    this.addEventListener('keydown', this.goRound);
  }

  protected override render() {
    return html`<slot></slot>`;
  }

  private goRound(event: KeyboardEvent) {
    if (!this.trap || event.key !== 'Tab' || event.defaultPrevented) return;
    const stops = ([...focusableWithin(this.target ?? this)] as HTMLElement[]).filter(({ tabIndex }) => tabIndex >= 0);
    const focused = activeElement();
    const at = stops.findIndex((stop) => focused && within(focused, stop));
    const leaves = event.shiftKey ? at <= 0 : at === stops.length - 1;
    if (!leaves) return;
    event.preventDefault();
    const next = stops.at(event.shiftKey ? -1 : 0);
    if (next) focus(next);
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-focus-context': ZrtFocusContext;
  }
}
