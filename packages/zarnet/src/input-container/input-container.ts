import { html, LitElement, nothing } from 'lit';
import { customElement, property, state } from 'lit/decorators.js';
import '../button/button';
import { focus } from '../component-utils/focus';
import {
  fireChange,
  fireValueSetEvents,
  setValueAndFireChange,
  VALUE_EVENTS,
} from '../component-utils/form-values';
import { closest, closestInteractive, inside } from '../component-utils/tree';
import { isTouchDevice } from '../component-utils/visibility';
import { elementStyles } from '../element-styles/element-styles';
import { floatingStyles } from '../floating/floating.styles';
import { labelStyles, labelTexts, requiredMarkStyle } from '../form-field/field-label';
import { ArrowDown, CalendarGlyph, glyph, IconInprogress, SearchGlyph } from '../glyphs/glyphs';
import { ElementTexts } from '../locale-utils/locale-utils';
import '../reset-behavior/reset-behavior';
import { runInNextFrame } from '../runtime/runtime';
import {
  type Control,
  derivedType,
  INPUTS_TO_WATCH,
  isElementDirty,
  isElementEmpty,
  rangePercent,
} from './controls';
import { inputContainerStyles } from './input-container.styles';
import { layoutStyles } from './layout.styles';
import type { SelectList } from './select-list';
import { selectListStyles } from './select-list.styles';

const endGlyphs: Partial<Record<string, string>> = {
  'select-one': ArrowDown,
  'input-time': IconInprogress,
  'input-date': CalendarGlyph,
  'input-datetime-local': CalendarGlyph,
  'input-month': CalendarGlyph,
  'input-week': CalendarGlyph,
};

const CHOICE = '[type="checkbox"], [type="radio"]';

const keepFocus = (event: Event) => event.preventDefault();

/**
 * The frame around a native input, select or textarea, with its label and messages. For a group of
 * check boxes or radio buttons, it is the layout. The list of a select looks the same in all
 * browsers.
 *
 * @attr data-invalid - shows the field as invalid, like the class `invalid`
 * @attr role - group or radiogroup, for several controls
 * @attr data-layout - row, column, or horizontal for a label next to the controls
 * @attr data-columns - the number of columns in a group
 * @attr data-align - top
 * @attr data-grouping-shown - draws a frame around a group
 * @attr data-fullrow - fills a whole row of the surrounding group
 * @attr data-row - its row in the surrounding group. Its columns are in data-col and data-colspan
 * @fires zrtEventReset - the clear button of a search field was pressed. If prevented, the text stays
 * @slot label - the label. The class `required` adds a star
 * @slot info - an explanation of the label, such as a tooltip
 * @slot top - a description above the control
 * @slot - the control
 * @slot start - content before the control
 * @slot end - content after the control, such as a unit or a character count
 * @slot bottom - a hint below the control
 * @slot error - form errors
 * @csspart input - the frame
 * @csspart input-end - the glyph or button at its end
 * @csspart container - the box around the controls of a group
 * @csspart dropdown - the list of a select
 * @csspart option - an option of the list. Inside a group, it also has the part `nested`
 * @csspart optgroup - a group of the list. Its label has the part `optgroup-label`
 * @csspart separator - a line in the list
 * @csspart reset-button - the clear button of a search
 */
@customElement('zrt-input-container')
export class ZrtInputContainer extends LitElement {
  static override styles = [
    elementStyles,
    floatingStyles,
    labelStyles,
    inputContainerStyles,
    layoutStyles,
    selectListStyles,
  ];
  /** On touch devices, the focus would open the keyboard or the native list. */
  static isTouchDevice = isTouchDevice();

  /** Also disables the controls inside. */
  @property({ type: Boolean, reflect: true }) disabled = false;
  @state() open = false;

  /** The type that the page has set. */
  private explicitType?: string;
  private list?: SelectList;
  private resetting = false;
  private connected?: AbortController;
  private readonly internals = this.attachInternals();
  private readonly texts = new ElementTexts(this, labelTexts);
  /**
   * The controls that this container has disabled. Those that the page has disabled aren't
   * included.
   */
  private readonly disabledControls = new Set<Control>();
  private readonly refresh = () => this.requestUpdate();
  private readonly observer = new MutationObserver(this.refresh);

  constructor() {
    super();
    for (const name of VALUE_EVENTS) this.addEventListener(name, this.refresh);
    for (const name of ['blur', 'focusout'] as const)
      this.addEventListener(name, this.hideBlurToList, { capture: true });
    this.addEventListener('keydown', (event) => {
      if (event.target === this.control) this.selectList?.onKeydown(event);
    });
  }

  /**
   * The type of the control, such as "input-text" or "select-one", or "custom". Derived from the
   * control, unless it is set.
   */
  @property()
  get type(): string {
    if (this.explicitType) return this.explicitType;
    return this.isCustomLayout ? 'custom' : derivedType(this.control);
  }
  set type(type: string | null | undefined) {
    this.explicitType = type ?? undefined;
  }

  get control(): Control | null {
    return this.querySelector<Control>(INPUTS_TO_WATCH);
  }

  override connectedCallback(): void {
    super.connectedCallback();
    this.connected = new AbortController();
    this.getRootNode().addEventListener('reset', this.forceFireChangeOnFormReset, {
      signal: this.connected.signal,
    });
    this.observer.observe(this, {
      subtree: true,
      childList: true,
      attributeFilter: ['type', 'role', 'size', 'multiple', 'disabled', 'required', 'aria-invalid'],
    });
    const fieldset = this.closest('fieldset');
    if (fieldset) this.observer.observe(fieldset, { attributeFilter: ['disabled'] });
    this.refresh();
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    this.connected?.abort();
    this.observer.disconnect();
  }

  protected override willUpdate(): void {
    if (!this.isSelect) this.open = false;
  }

  protected override updated(): void {
    if (this.isSelect && !this.list) void this.loadList();
    if (this.control && /^input-(search|range)$/.test(this.type)) fireValueSetEvents(this.control);
    this.disableControls();
    this.updateDirtyAndEmptyStates();
  }

  protected override render() {
    const { type, control } = this;
    const headStyle = requiredMarkStyle(this.texts.current, control ? [control] : []);
    return html`
      <div class="field ${type}">
        <div class="head" style=${headStyle}><slot name="label"></slot><slot name="info"></slot></div>
        <slot name="top"></slot>
        ${type === 'custom' ? html`<div part="container" class=${this.arrangement}><slot></slot></div>` : this.frame(type)}
        <slot name="bottom"></slot>
        <slot name="error"></slot>
      </div>
    `;
  }

  private frame(type: string) {
    const { control } = this;
    const isRange = type === 'input-range' && control instanceof HTMLInputElement;
    const rangeStyle = isRange ? `--zrt-range-percent: ${rangePercent(control)}` : nothing;
    return html`
      <div part="input" style=${rangeStyle} @mousedown=${this.delegateFocusToInput} @click=${this.toggleList}>
        <slot name="start"></slot>
        ${type === 'input-search' ? glyph(SearchGlyph) : nothing}
        <slot class="control"></slot>
        ${this.inputEndContent(type)}
        <slot name="end"></slot>
        ${this.selectList?.render()}
      </div>
    `;
  }

  private inputEndContent(type: string) {
    const drawing = endGlyphs[type];
    if (drawing)
      return html`<span part="input-end" class="over-control">${glyph(drawing, { part: 'svg directional' })}</span>`;
    if (type !== 'input-search') return nothing;
    return html`
      <span part="input-end">
        <zrt-button
          id="reset-button"
          part="button reset-button"
          data-variant="compact-nobg"
          tabindex="-1"
          @mousedown=${keepFocus}
          @zrtEventReset=${this.emptySearch}
        >
          <zrt-reset-behavior for="reset-button" exportparts="directional, svg"></zrt-reset-behavior>
        </zrt-button>
      </span>
    `;
  }

  private get controls(): Control[] {
    return [...this.querySelectorAll<Control>(INPUTS_TO_WATCH)];
  }

  /** Returns the elements in the default slot: the control and the elements next to it. */
  private get content(): Element[] {
    return [...this.children].filter((child) => !child.slot);
  }

  /**
   * Returns whether the container leaves the layout to the page. This is so for groups, for
   * controls with their own container, and for a check box or radio button whose label isn't in the
   * `label` slot.
   */
  private get isCustomLayout() {
    const { control } = this;
    if (!control || this.matches('[role="group"], [role="radiogroup"]')) return true;
    if (closest(control, this.localName) !== this) return true;
    return control.matches(CHOICE) && this.content.some((child) => child !== control);
  }

  /**
   * Returns the layout of check boxes and radio buttons with their labels. If there are
   * explanations, they are placed below one another.
   */
  private get arrangement() {
    const { content } = this;
    const choices = content.filter((child) => child.matches(CHOICE));
    const hasOtherContent = content.some((child) => !child.matches(`${CHOICE}, label, p, small`));
    if (choices.length === 0 || hasOtherContent) return '';
    const hasExplanations = content.some((child) => child.matches('p, small'));
    return choices.length === 1 || hasExplanations ? 'pairs stacked' : 'pairs';
  }

  private get isSelect() {
    return this.type === 'select-one' && this.control instanceof HTMLSelectElement;
  }

  private get selectList() {
    return this.isSelect ? this.list : undefined;
  }

  /**
   * Loads the list for select controls, which only some pages need. Until it is loaded, or if
   * loading fails, the browser's own list is used.
   */
  private async loadList() {
    const module = await import('./select-list').catch(() => undefined);
    if (!module) return;
    this.list ??= new module.SelectList(this);
    this.requestUpdate();
  }

  /** Returns whether a click in the frame is for the control, and not for a button next to it. */
  private isForControl(event: Event) {
    const clickedElement = closestInteractive(event.composedPath()[0] as Element);
    return !clickedElement || clickedElement === this.control || !inside(clickedElement, this);
  }

  private delegateFocusToInput(event: MouseEvent) {
    const { control } = this;
    if (!control || event.button !== 0 || event.defaultPrevented || !this.isForControl(event))
      return;
    if (this.selectList) {
      // Keeps the browser from opening its own list.
      event.preventDefault();
      this.selectList.takeFocus();
    } else if (event.target !== control) {
      // Keeps the focus in the control. If it lost the focus for a moment, the page would validate
      // the value too early.
      if (control.matches(':focus')) event.preventDefault();
      runInNextFrame(() => {
        if (ZrtInputContainer.isTouchDevice || event.defaultPrevented) return;
        focus(control);
        control.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, composed: true }));
      });
    }
  }

  /**
   * Hides `blur` events while the focus moves to the list. Otherwise the page would think that the
   * user left the field without a choice.
   */
  private hideBlurToList(event: FocusEvent) {
    if (event.target === this.control && event.relatedTarget === this)
      event.stopImmediatePropagation();
  }

  private toggleList(event: MouseEvent) {
    if (!event.defaultPrevented && this.isForControl(event)) this.selectList?.toggle();
  }

  /** Clears the search field, unless the page prevents it or has already set another text. */
  private emptySearch(event: Event) {
    const { control } = this;
    if (!control) return;
    const { value } = control;
    runInNextFrame(() => {
      if (!event.defaultPrevented && control.value === value) setValueAndFireChange(control, '');
      if (!ZrtInputContainer.isTouchDevice) focus(control);
    });
  }

  /**
   * Fires `change` for all controls after a form reset, so that views notice it. In nested
   * containers, only the outermost does this.
   */
  private readonly forceFireChangeOnFormReset = (event: Event) => {
    const isInForm = (event.target as Element).contains(this);
    const isNested = Boolean(this.parentElement?.closest(this.localName));
    if (this.resetting || !isInForm || isNested) return;
    this.resetting = true;
    runInNextFrame(() => {
      this.resetting = false;
      if (event.defaultPrevented) return;
      for (const control of this.controls) fireChange(control, { reset: true });
    });
  };

  private disableControls() {
    for (const control of this.disabled ? this.controls : this.disabledControls) {
      if (control.disabled !== this.disabled) {
        control.disabled = this.disabled;
        this.disabledControls.add(control);
      }
    }
    if (!this.disabled) this.disabledControls.clear();
  }

  /** Uses CSS states, because the classes belong to the page. */
  private updateDirtyAndEmptyStates() {
    const { controls, control } = this;
    const framed = this.type !== 'custom';
    const states = {
      dirty: controls.some(isElementDirty),
      empty: controls.every(isElementEmpty),
      invalid: framed && control?.ariaInvalid === 'true',
      disabled: framed && Boolean(control?.matches(':disabled')),
    };
    for (const [name, on] of Object.entries(states)) {
      if (on) this.internals.states.add(name);
      else this.internals.states.delete(name);
    }
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-input-container': ZrtInputContainer;
  }
}
