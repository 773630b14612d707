import { html, LitElement, nothing, type PropertyValues } from 'lit';
import { customElement, property, query } from 'lit/decorators.js';
import { rememberFocus } from '../component-utils/focus';
import { initialFocusTarget } from '../component-utils/initial-focus';
import { closest, elementById } from '../component-utils/tree';
import { elementStyles } from '../element-styles/element-styles';
import { emit } from '../runtime/runtime';
import { dialogStyles } from './dialog.styles';

/**
 * A dialog over the page. Its owner opens it, and it closes by Escape, by a form of method "dialog"
 * inside it, by `close()` or when the owner says so; a press outside leaves it open, and so does a
 * `dismiss` from a popup in it. The focus goes to what is marked `data-autofocus`, else to the
 * first field or button, and returns to where it came from. What is marked `data-description` is
 * read with its name; of a form, a table or a list with buttons in it only the text above.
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
  /** True if the rest of the page can't be used while the dialog is open. */
  @property({ type: Boolean, reflect: true }) modal = false;
  /**
   * The value of the button that submitted the form, or the argument of `close`. Empty after
   * Escape.
   */
  returnValue = '';

  @query('dialog') private readonly dialog!: HTMLDialogElement;
  private returnFocus: () => void = () => undefined;
  private closing = false;

  constructor() {
    super();
    this.addEventListener('submit', this.submitted);
    this.addEventListener('quonEventClose', (event) => {
      // Stops the event, because it would also close the drawer around the dialog.
      event.stopPropagation();
      this.close();
    });
  }

  /** Closes the dialog, unless a listener of `zrtEventDialogClose` prevents it. */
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

  /** Waits until the content is rendered, because one of its fields may need the focus. */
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

  /**
   * Returns the name of the dialog as text. An element in the shadow root can't refer to ids
   * outside of it.
   */
  private label() {
    const ids = this.getAttribute('aria-labelledby')?.split(/\s+/) ?? [];
    const names = ids.map((id) => elementById(this, id)?.textContent?.trim() ?? '').join(' ');
    return (
      names ||
      this.ariaLabel ||
      this.querySelector('h1, h2, h3, h4, h5, h6, [slot="caption"]')?.textContent?.trim()
    );
  }

  private description() {
    const marked = this.querySelector('[data-description]');
    const control = marked?.querySelector(
      'input, select, textarea, canvas, table, li :is(a, button, zrt-button)',
    );
    const work = control?.closest('ul, ol') ?? control;
    if (!marked || !work) return marked && [marked];
    const isAbove = (text: Element) =>
      text.compareDocumentPosition(work) & Node.DOCUMENT_POSITION_FOLLOWING;
    return [...marked.querySelectorAll('p')].filter(
      (text) => isAbove(text) && text.checkVisibility(),
    );
  }

  /** Opens or closes the native dialog to match `open`. The browser can also close it by itself. */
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

  /**
   * Closes the dialog on Escape. It listens on the window, after all other listeners, because a
   * popup in the dialog or the page may use the key.
   */
  private readonly escaped = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
    const innermost = event
      .composedPath()
      .find((node) => node instanceof HTMLDialogElement && node.open);
    if (innermost !== this.dialog) return;
    // Without this, the browser fires `cancel` only once, and closes the dialog at the next Escape.
    event.preventDefault();
    // Ignores a key that is held down. It was meant for a popup or dialog that has just closed.
    if (!event.repeat) this.cancel();
  };

  /**
   * Handles the browser's own request to close the dialog: the back button on phones, or Escape
   * when nothing in the dialog has the focus.
   */
  private cancelled(event: Event) {
    // A file input in the dialog fires the same event.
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
    // Waits for the page's listeners, which may prevent the event.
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
