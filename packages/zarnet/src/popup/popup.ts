import { css, html, LitElement, nothing } from 'lit';
import { customElement, property, query } from 'lit/decorators.js';
import { findFocusBoundary } from '../component-utils/focus';
import { disabled } from '../component-utils/visibility';
import { boxlessStyles } from '../element-styles/element-styles';
import { type Alignment, FloatingPanel, floatingStyles, type Placement, setARIARelationship, triggerIn } from '../floating/floating';
import { isRTL } from '../locale-utils/locale-utils';
import { emit } from '../runtime/runtime';

/** How long the pointer rests on the trigger of a submenu before it opens, and is away before it closes. */
const HOVER = { open: 150, close: 300 };

/**
 * A menu or a small panel that opens from a button. A `dismiss` event from inside closes it, as does choosing a menu
 * item that carries `data-close`; other items leave that to their owner.
 *
 * @fires zrtEventPopupOpen - it has opened
 * @fires zrtEventPopupClose - it has closed
 * @slot trigger - the button, or the menu item that opens a submenu; a click that is prevented opens nothing
 * @slot - what opens: a menu, or a section with a form, filters or a list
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

  /** The side of the trigger on which it opens: above, below or beside. */
  @property() placement: Placement = 'below';
  /** Which edges are in line with the trigger's: flush, the starts; center, the middles; end, the ends. */
  @property() alignment: Alignment = 'flush';
  /** menu or explicit, for a menu: the arrow key opens it too; submenu, for one that opens from a menu item. */
  @property() activation?: 'menu' | 'submenu' | 'explicit';
  @property({ type: Boolean, reflect: true }) open = false;

  @query('slot[name=trigger]') private readonly triggerSlot!: HTMLSlotElement | null;
  @query('slot:not([name])') private readonly contentSlot!: HTMLSlotElement | null;
  @query('[part=overlay]') private readonly panel!: HTMLElement | null;
  private timer = 0;

  private readonly floating = new FloatingPanel(this, {
    anchor: () => this.trigger,
    panel: () => this.panel,
    position: () => ({ placement: this.placement, alignment: this.alignment, offset: this.activation === 'submenu' ? 0 : 4 }),
    changed: (open) => emit(this, open ? 'zrtEventPopupOpen' : 'zrtEventPopupClose'),
    nested: () => this.activation === 'submenu',
  });

  constructor() {
    super();
    // In the capture phase, since the page's listeners may open or close it themselves.
    this.addEventListener('click', this.press, { capture: true });
    this.addEventListener('keydown', this.key);
    this.addEventListener('pointerenter', (event) => this.hover(event, true));
    this.addEventListener('pointerleave', (event) => this.hover(event, false));
    this.addEventListener('zrtEventTrigger', this.floating.respond);
    this.addEventListener('dismiss', (event) => {
      // Opening a submenu is no choice, even where every click in a menu is taken for one.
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
    // "true" promises a menu, which a panel is not.
    if (trigger?.ariaHasPopup === 'true') trigger.ariaHasPopup = null;
    else if (trigger && content && !content.ariaLabel && !content.hasAttribute('aria-labelledby'))
      content.ariaLabelledByElements = [trigger];
  }

  protected override render() {
    // A menu holds nothing but items, groups and menus.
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
    // A menu says what it is once it is loaded.
    const { content } = this;
    if (content?.matches(':not(:defined)')) void customElements.whenDefined(content.localName).then(() => this.requestUpdate());
  }

  private isFromTrigger(event: Event) {
    return Boolean(this.triggerSlot && event.composedPath().includes(this.triggerSlot));
  }

  private press(event: Event) {
    const fromTrigger = this.isFromTrigger(event);
    const wasOpen = this.open;
    const marked = event.composedPath().find((target) => target instanceof Element && target.matches('[data-close]'));
    const isChoice = marked && findFocusBoundary(marked as Element) === this.panel;
    // The page's listeners come first, and may prevent it.
    setTimeout(() => {
      if (event.defaultPrevented) return;
      if (fromTrigger && wasOpen && this.activation !== 'submenu') this.close();
      else if (fromTrigger) void this.floating.enter();
      else if (isChoice) this.panel?.dispatchEvent(new Event('dismiss', { bubbles: true, composed: true }));
    });
  }

  private key(event: KeyboardEvent) {
    if (event.defaultPrevented || !this.trigger) return;
    const [into, back] = isRTL(this.trigger) ? ['ArrowLeft', 'ArrowRight'] : ['ArrowRight', 'ArrowLeft'];
    const submenu = this.activation === 'submenu';
    const opening = submenu && !this.trigger.closest('[role=menubar]') ? into : 'ArrowDown';
    if (this.isFromTrigger(event)) {
      if (event.key !== opening || !this.activation || disabled(this.trigger)) return;
      void this.floating.enter();
    } else if (submenu && event.key === back) this.close();
    else return;
    event.preventDefault();
  }

  private hover({ pointerType }: PointerEvent, over: boolean) {
    clearTimeout(this.timer);
    if (this.activation !== 'submenu' || pointerType !== 'mouse' || !this.trigger || disabled(this.trigger)) return;
    this.timer = window.setTimeout(
      () => {
        this.open = over;
      },
      over ? HOVER.open : HOVER.close,
    );
  }
}

/** What opens inside a popup is no opening of the popup itself, for which its owner would take it. */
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
