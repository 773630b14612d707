import { html, LitElement, nothing, type PropertyValues } from 'lit';
import { customElement, property, query } from 'lit/decorators.js';
import { rememberFocus } from '../component-utils/focus';
import { initialFocusTarget } from '../component-utils/initial-focus';
import { closest, elementById } from '../component-utils/tree';
import { elementStyles } from '../element-styles/element-styles';
import { emit } from '../runtime/runtime';
import { dialogStyles } from './dialog.styles';

/**
 * A dialog above the page. The page opens and closes it with `open`. It also closes by Escape, by
 * `close()`, and when a form with the method "dialog" is submitted in it. A click outside doesn't
 * close it.
 *
 * The element with `data-autofocus` gets the focus, or else the first field or button. When the
 * dialog closes, the previous element gets the focus back.
 *
 * Screen readers read the text in `data-description` together with the dialog's name. If it
 * contains a form, a table or a list with buttons, they read only the text above that.
 *
 * @attr data-variant - info, warning or danger
 * @attr aria-label - the name of the dialog. By default, its first heading
 * @attr aria-labelledby - id of the element with the name
 * @fires zrtEventDialogShow - the dialog was opened
 * @fires zrtEventDialogCancel - the user pressed Escape or the back button of the phone. If prevented, the dialog stays open
 * @fires zrtEventDialogClose - the dialog is about to close, but not because the page changed `open`. If prevented, it stays open
 * @slot - a header, the content, and a footer with buttons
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
    this.addEventListener('submit', this.onSubmit);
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
    const mayClose = emit(this, 'zrtEventDialogClose');
    this.closing = false;
    if (!mayClose) return;
    this.open = false;
    this.showOrHide();
  }

  override connectedCallback(): void {
    super.connectedCallback();
    this.showOrHide();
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
    if (changed.has('open')) this.showOrHide();
  }

  protected override render() {
    return html`
      <dialog part="dialog" data-focus-boundary aria-label=${this.label() || nothing} @cancel=${this.onCancel} @close=${this.showOrHide}>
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
    const heading = this.querySelector('h1, h2, h3, h4, h5, h6, [slot="caption"]');
    return names || this.ariaLabel || heading?.textContent?.trim();
  }

  /** Returns the elements whose text screen readers read together with the dialog's name. */
  private description() {
    const marked = this.querySelector('[data-description]');
    if (!marked) return null;
    const control = marked.querySelector(
      'input, select, textarea, canvas, table, li :is(a, button, zrt-button)',
    );
    if (!control) return [marked];
    const controls = control.closest('ul, ol') ?? control;
    const isAbove = (text: Element) =>
      text.compareDocumentPosition(controls) & Node.DOCUMENT_POSITION_FOLLOWING;
    return [...marked.querySelectorAll('p')].filter(
      (text) => isAbove(text) && text.checkVisibility(),
    );
  }

  /** Opens or closes the native dialog to match `open`. The browser can also close it by itself. */
  private showOrHide() {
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
    window.addEventListener('keydown', this.onKeydown);
    emit(this, 'zrtEventDialogShow');
  }

  private hide() {
    if (!this.dialog.open) return;
    window.removeEventListener('keydown', this.onKeydown);
    this.dialog.close();
    this.returnFocus();
  }

  /**
   * Closes the dialog on Escape. It listens on the window, after all other listeners, because a
   * popup in the dialog or the page may use the key.
   */
  private readonly onKeydown = (event: KeyboardEvent) => {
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
  private onCancel(event: Event) {
    // A file input in the dialog fires the same event.
    if (event.target !== this.dialog) return;
    event.preventDefault();
    this.cancel();
  }

  private cancel() {
    if (emit(this, 'zrtEventDialogCancel')) this.close();
  }

  private onSubmit(event: SubmitEvent) {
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
