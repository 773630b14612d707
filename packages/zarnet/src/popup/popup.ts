import { css, html, LitElement, nothing } from 'lit';
import { customElement, property, query } from 'lit/decorators.js';
import { findFocusBoundary } from '../component-utils/focus';
import { disabled } from '../component-utils/visibility';
import { boxlessStyles } from '../element-styles/element-styles';
import {
  type Alignment,
  FloatingPanel,
  floatingStyles,
  type Placement,
  setARIARelationship,
  triggerIn,
} from '../floating/floating';
import { isRTL } from '../locale-utils/locale-utils';
import { emit } from '../runtime/runtime';

/**
 * How long the pointer must be on the trigger before a submenu opens, and away from it before it
 * closes, in milliseconds.
 */
const HOVER_DELAY = { open: 150, close: 300 };

/**
 * A menu or a small panel that opens from a button. A `dismiss` event from inside closes it, and so
 * does a click on a menu item with `data-close`.
 *
 * @fires zrtEventPopupOpen - the popup has opened
 * @fires zrtEventPopupClose - the popup has closed
 * @slot trigger - the button, or the menu item that opens a submenu. If its click is prevented, the popup doesn't open
 * @slot - the content: a menu, or a section with a form, filters or a list
 * @csspart overlay - the panel
 */
@customElement('zrt-popup')
export class ZrtPopup extends LitElement {
  static override styles = [
    boxlessStyles,
    floatingStyles,
    css`
      [part='content'] {
        max-height: calc(var(--max-clipped-height) - 10px);
        overflow-y: auto;
      }
    `,
  ];

  @property() placement: Placement = 'below';
  /**
   * The edges that are aligned with the trigger: "flush" for the start, "center" for the middle,
   * "end" for the end.
   */
  @property() alignment: Alignment = 'flush';
  /**
   * "menu" or "explicit" for a menu, which also opens with the arrow key. "submenu" for a menu that
   * opens from a menu item.
   */
  @property() activation?: 'menu' | 'submenu' | 'explicit';
  @property({ type: Boolean, reflect: true }) open = false;

  @query('slot[name=trigger]') private readonly triggerSlot!: HTMLSlotElement | null;
  @query('slot:not([name])') private readonly contentSlot!: HTMLSlotElement | null;
  @query('[part=overlay]') private readonly panel!: HTMLElement | null;
  private timer = 0;

  private readonly floating = new FloatingPanel(this, {
    anchor: () => this.trigger,
    panel: () => this.panel,
    position: () => ({
      placement: this.placement,
      alignment: this.alignment,
      offset: this.activation === 'submenu' ? 0 : 4,
    }),
    onOpenChange: (open) => emit(this, open ? 'zrtEventPopupOpen' : 'zrtEventPopupClose'),
    nested: () => this.activation === 'submenu',
  });

  constructor() {
    super();
    // Uses the capture phase to read `open` before the page's listeners change it.
    this.addEventListener('click', this.onClick, { capture: true });
    this.addEventListener('keydown', this.onKeydown);
    this.addEventListener('pointerenter', (event) => this.hover(event, { opens: true }));
    this.addEventListener('pointerleave', (event) => this.hover(event, { opens: false }));
    this.addEventListener('zrtEventTrigger', this.floating.onTriggerEvent);
    this.addEventListener('dismiss', (event) => {
      // Opening a submenu must not close the menu, even in menus where every click closes them.
      if (this.activation === 'submenu' && this.isFromTrigger(event)) event.stopPropagation();
    });
  }

  show(): void {
    this.open = true;
  }

  close(): void {
    this.open = false;
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    clearTimeout(this.timer);
  }

  protected override updated(): void {
    const { trigger, content } = this;
    setARIARelationship(trigger, content, this.open);
    // The value "true" tells screen readers that a menu opens, but this is a panel.
    if (trigger?.ariaHasPopup === 'true') trigger.ariaHasPopup = null;
    else if (trigger && content && !content.ariaLabel && !content.hasAttribute('aria-labelledby'))
      content.ariaLabelledByElements = [trigger];
  }

  protected override render() {
    // Inside a menu, ARIA allows only items, groups and menus.
    const role = this.activation === 'submenu' ? 'group' : nothing;
    return html`
      <slot name="trigger" @slotchange=${this.refresh}></slot>
      <div
        part="overlay"
        role=${role}
        tabindex="-1"
        data-focus-boundary
        hidden
        @zrtEventPopupOpen=${keepInside}
        @zrtEventPopupClose=${keepInside}
      >
        <div part="content"><slot @slotchange=${this.refresh}></slot></div>
      </div>
    `;
  }

  private get trigger() {
    return triggerIn(this.triggerSlot);
  }

  private get content() {
    return this.contentSlot?.assignedElements({ flatten: true })[0];
  }

  private refresh() {
    this.requestUpdate();
    // The role of a menu is only known when its element is loaded.
    const { content } = this;
    if (content?.matches(':not(:defined)'))
      void customElements.whenDefined(content.localName).then(() => this.requestUpdate());
  }

  private isFromTrigger(event: Event) {
    return Boolean(this.triggerSlot && event.composedPath().includes(this.triggerSlot));
  }

  private onClick(event: Event) {
    const fromTrigger = this.isFromTrigger(event);
    const wasOpen = this.open;
    const marked = event
      .composedPath()
      .find((target) => target instanceof Element && target.matches('[data-close]'));
    const isChoice = marked && findFocusBoundary(marked as Element) === this.panel;
    // Waits for the page's listeners, which may prevent the event.
    setTimeout(() => {
      if (event.defaultPrevented) return;
      if (fromTrigger && wasOpen && this.activation !== 'submenu') this.close();
      else if (fromTrigger) void this.floating.enter();
      else if (isChoice)
        this.panel?.dispatchEvent(new Event('dismiss', { bubbles: true, composed: true }));
    });
  }

  private onKeydown(event: KeyboardEvent) {
    if (event.defaultPrevented || !this.trigger) return;
    const [inward, outward] = isRTL(this.trigger)
      ? ['ArrowLeft', 'ArrowRight']
      : ['ArrowRight', 'ArrowLeft'];
    const isSubmenu = this.activation === 'submenu';
    const opensSideways = isSubmenu && !this.trigger.closest('[role=menubar]');
    const openingKey = opensSideways ? inward : 'ArrowDown';
    if (this.isFromTrigger(event)) {
      if (event.key !== openingKey || !this.activation || disabled(this.trigger)) return;
      void this.floating.enter();
    } else if (isSubmenu && event.key === outward) this.close();
    else return;
    event.preventDefault();
  }

  /** Opens or closes a submenu when the mouse pointer has moved to it or away from it. */
  private hover({ pointerType }: PointerEvent, { opens }: { opens: boolean }) {
    clearTimeout(this.timer);
    if (this.activation !== 'submenu' || pointerType !== 'mouse') return;
    if (!this.trigger || disabled(this.trigger)) return;
    const delay = opens ? HOVER_DELAY.open : HOVER_DELAY.close;
    this.timer = window.setTimeout(() => {
      this.open = opens;
    }, delay);
  }
}

/**
 * Stops events of popups inside this one. Otherwise the page would think that this popup has opened
 * or closed.
 */
const keepInside = (event: Event) => event.stopPropagation();

declare global {
  interface HTMLElementTagNameMap {
    'zrt-popup': ZrtPopup;
  }
  interface HTMLElementEventMap {
    zrtEventPopupOpen: CustomEvent<undefined>;
    zrtEventPopupClose: CustomEvent<undefined>;
  }
}
