import { html, LitElement, nothing, type PropertyValues } from 'lit';
import { customElement, property, query } from 'lit/decorators.js';
import { rememberFocus } from '../component-utils/focus';
import { initialFocusTarget } from '../component-utils/initial-focus';
import { closest, elementById } from '../component-utils/tree';
import { elementStyles } from '../element-styles/element-styles';
import { emit } from '../runtime/runtime';
import { dialogStyles } from './dialog.styles';

/**
 * A dialog over the page. Its owner opens it, and it closes by Escape, by a form of method "dialog" inside it, by `close()`
 * or when the owner says so; a press outside leaves it open, and so does a `dismiss` from a popup in it.
 * The focus goes to what is marked `data-autofocus`, else to the first field or button, and returns to where it came from.
 * What is marked `data-description` is read with its name; of a form, a table or a list with buttons in it only the text above.
 *
 * @attr data-variant - info, warning or danger
 * @attr aria-label - its name; without it and `aria-labelledby`, the first heading names it
 * @attr aria-labelledby - id of the element that names it
 * @fires zrtEventDialogShow - it was opened
 * @fires zrtEventDialogCancel - the user pressed Escape or went back on the phone; prevented, it stays open
 * @fires zrtEventDialogClose - it is about to close, but not by its owner's `open`; prevented, it stays open
 * @slot - a header, the content, the footer with its buttons
 * @csspart dialog - the box
 */
@customElement('zrt-dialog')
export class ZrtDialog extends LitElement {
  static override styles = [elementStyles, dialogStyles];

  @property({ type: Boolean, reflect: true }) open = false;
  /** The rest of the page is out of reach while it is open. */
  @property({ type: Boolean, reflect: true }) modal = false;
  /** The user's answer: the value of the button that submitted the form, or what `close` was given. Empty after Escape. */
  returnValue = '';

  @query('dialog') private readonly dialog!: HTMLDialogElement;
  private returnFocus: () => void = () => undefined;
  private closing = false;

  constructor() {
    super();
    this.addEventListener('submit', this.submitted);
    this.addEventListener('quonEventClose', (event) => {
      // Else the drawer around the dialog would close with it.
      event.stopPropagation();
      this.close();
    });
  }

  /** Asks to close it, with the user's answer. */
  close(returnValue = ''): void {
    if (!this.open || this.closing) return;
    this.returnValue = returnValue;
    this.closing = true;
    const agreed = emit(this, 'zrtEventDialogClose');
    this.closing = false;
    if (!agreed) return;
    this.open = false;
    this.follow();
  }

  override connectedCallback(): void {
    super.connectedCallback();
    this.follow();
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    if (this.hasUpdated) this.hide();
  }

  /** Its fields are drawn first: one of them may want the focus. */
  protected override async scheduleUpdate(): Promise<void> {
    if (!this.hasUpdated) await undefined;
    super.scheduleUpdate();
  }

  protected override updated(changed: PropertyValues<this>): void {
    if (changed.has('open')) this.follow();
  }

  protected override render() {
    return html`
      <dialog part="dialog" data-focus-boundary aria-label=${this.label() || nothing} @cancel=${this.cancelled} @close=${this.follow}>
        <slot @slotchange=${() => this.requestUpdate()}></slot>
      </dialog>
    `;
  }

  /** The name as text: an id means nothing across the border of the shadow tree. */
  private label() {
    const ids = this.getAttribute('aria-labelledby')?.split(/\s+/) ?? [];
    const names = ids.map((id) => elementById(this, id)?.textContent?.trim() ?? '').join(' ');
    return names || this.ariaLabel || this.querySelector('h1, h2, h3, h4, h5, h6, [slot="caption"]')?.textContent?.trim();
  }

  private description() {
    const marked = this.querySelector('[data-description]');
    const control = marked?.querySelector('input, select, textarea, canvas, table, li :is(a, button, zrt-button)');
    const work = control?.closest('ul, ol') ?? control;
    if (!marked || !work) return marked && [marked];
    const isAbove = (text: Element) => text.compareDocumentPosition(work) & Node.DOCUMENT_POSITION_FOLLOWING;
    return [...marked.querySelectorAll('p')].filter((text) => isAbove(text) && text.checkVisibility());
  }

  /** Brings what is on the page in line with `open`; the browser, too, may close a dialog. */
  private follow() {
    if (!this.isConnected || !this.hasUpdated || this.open === this.dialog.open) return;
    if (this.open) this.show();
    else this.hide();
  }

  private show() {
    this.returnValue = '';
    this.returnFocus = rememberFocus();
    if (this.modal) this.dialog.showModal();
    else this.dialog.show();
    this.dialog.ariaDescribedByElements = this.description();
    initialFocusTarget(this.dialog)?.focus();
    window.addEventListener('keydown', this.escaped);
    emit(this, 'zrtEventDialogShow');
  }

  private hide() {
    if (!this.dialog.open) return;
    window.removeEventListener('keydown', this.escaped);
    this.dialog.close();
    this.returnFocus();
  }

  /** On the window, after all others: a popup in the dialog may have used the key, or the page may have its own plans. */
  private readonly escaped = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
    const innermost = event.composedPath().find((node) => node instanceof HTMLDialogElement && node.open);
    if (innermost !== this.dialog) return;
    // The browser asks only once whether it may close a dialog, then it does so whatever anybody says.
    event.preventDefault();
    // One that is held down is not meant for the dialog below.
    if (!event.repeat) this.cancel();
  };

  /** The browser's own request: the phone's way back, or Escape while nothing in the dialog has the focus. */
  private cancelled(event: Event) {
    // A file input in the dialog raises the same event.
    if (event.target !== this.dialog) return;
    event.preventDefault();
    this.cancel();
  }

  private cancel() {
    if (emit(this, 'zrtEventDialogCancel')) this.close();
  }

  private submitted(event: SubmitEvent) {
    const form = event.target as HTMLFormElement;
    const { submitter } = event;
    const method = submitter?.getAttribute('formmethod') ?? form.getAttribute('method');
    if (method?.toLowerCase() !== 'dialog' || closest(form, 'zrt-dialog') !== this) return;
    // The page's listeners come first, and may prevent it.
    setTimeout(() => {
      if (!event.defaultPrevented) this.close(submitter?.getAttribute('value') ?? '');
    });
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-dialog': ZrtDialog;
  }
  interface HTMLElementEventMap {
    zrtEventDialogShow: CustomEvent<undefined>;
    zrtEventDialogCancel: CustomEvent<undefined>;
    zrtEventDialogClose: CustomEvent<undefined>;
  }
}
