import { html, noChange, nothing, type TemplateResult } from 'lit';
import { ACTIVATION_CODES } from '../activation/activation';
import { counter } from '../component-utils/attributes';
import { activeElement, focus } from '../component-utils/focus';
import { fireChange } from '../component-utils/form-values';
import { elementById } from '../component-utils/tree';
import { disabled, isVisible } from '../component-utils/visibility';
import { FloatingPanel } from '../floating/floating';
import { CheckmarkGlyph, glyph } from '../glyphs/glyphs';
import '../keyboard-navigation/keyboard-navigation';
import '../keyboard-roving-tabindex/keyboard-roving-tabindex';
import '../keyboard-typeahead/keyboard-typeahead';
import type { ZrtInputContainer } from './input-container';

/** Selects placeholder options, such as "Choose one". */
const SELECTOR_PLACEHOLDER = 'option:is(:not([value]), [value=""]):not([data-allow-empty])';
const ITEMS = 'option:not([role]),[role=option]';
const OPENING_KEYS = [...ACTIVATION_CODES, 'ArrowDown', 'ArrowUp', 'F4'];
/** The keys that a select handles, whether it is open or closed. */
const SELECT_KEYS = /^(.|Enter|Arrow.*|Page.*|Home|End|F4)$/u;
/** The pause after which the browser starts a new search word, in milliseconds. */
const WORD_PAUSE = 1000;
const IconSelected = glyph(CheckmarkGlyph, { part: 'svg selected' });

const nextNumber = counter();
const ids = new WeakMap<HTMLOptionElement, string>();
function idOf(option: HTMLOptionElement) {
  const id = ids.get(option) ?? `zrt-option-${nextNumber()}`;
  ids.set(option, id);
  return id;
}

/**
 * The list that replaces the browser's own list of a select. The select keeps the value. It also
 * keeps the focus while the user uses a mouse or touch.
 */
export class SelectList {
  private readonly floating: FloatingPanel;
  /** The time of the last letter that was typed while the list was closed. */
  private typedAt = Number.NEGATIVE_INFINITY;

  constructor(private readonly host: ZrtInputContainer) {
    this.floating = new FloatingPanel(host, {
      anchor: () => this.frame,
      panel: () => this.panel,
      position: () => {
        this.updateDropdownSize();
        return { alignment: 'center', offset: 6 };
      },
      onOpenChange: (open) => {
        // The select may have been removed while its list was open.
        if (this.select) this.select.ariaExpanded = open ? 'true' : null;
        // Waits until the list is positioned, because only then its height is known.
        if (open) setTimeout(this.scrollToSelected);
      },
    });
  }

  toggle(): void {
    if (this.host.open) this.close();
    else if (!this.floating.isClosing && !disabled(this.select)) this.host.open = true;
  }

  /**
   * Focuses the select. On touch devices, this would open the native list, so only the keyboard is
   * closed by removing the focus.
   */
  takeFocus(): void {
    this.floating.isClosing = false;
    if (!matchMedia('(pointer: coarse)').matches) focus(this.select);
    else if (activeElement() !== this.select) activeElement()?.blur();
  }

  readonly onKeydown = (event: KeyboardEvent): void => {
    const { key } = event;
    const { open } = this.host;
    if (key === 'Tab') this.close();
    if (event.defaultPrevented || event.ctrlKey || event.metaKey || !SELECT_KEYS.test(key)) return;
    const isWithinWord = key === ' ' && event.timeStamp - this.typedAt < WORD_PAUSE;
    const opens = !open && !isWithinWord && OPENING_KEYS.includes(key);
    // While the list is closed, the browser finds options by the typed letters.
    if (!opens && !open && !disabled(this.select)) {
      if (key.length === 1) this.typedAt = event.timeStamp;
      return;
    }
    event.preventDefault();
    if (opens || ACTIVATION_CODES.includes(key)) {
      this.floating.isClosing = false;
      this.toggle();
    }
    void this.enter(opens ? undefined : event);
  };

  render(): TemplateResult {
    return html`
      <div
        part="overlay dropdown"
        tabindex="-1"
        data-focus-boundary
        hidden
        @mousedown=${keepFocus}
        @click=${this.updateAndClose}
        @keydown=${this.onKeydownInList}
      >
        ${this.host.open ? this.list() : noChange}
      </div>
    `;
  }

  private get select() {
    return this.host.control as HTMLSelectElement;
  }

  private get frame() {
    return this.host.renderRoot.querySelector<HTMLElement>('[part="input"]');
  }

  private get panel() {
    return this.host.renderRoot.querySelector<HTMLElement>('[part~="dropdown"]');
  }

  private list() {
    const { select } = this;
    const options = [...select.options].filter((option) => !option.matches(SELECTOR_PLACEHOLDER));
    const current = options.find((option) => option.selected);
    const start =
      current ?? options.find((option) => !option.hidden && !option.matches(':disabled'));

    const drawOption = (option: HTMLOptionElement, part = 'option') => {
      const isPlaceholder = option.matches(SELECTOR_PLACEHOLDER);
      const isDisabled = isPlaceholder || option.matches(':disabled');
      return html`
        <div
          id=${idOf(option)}
          role="option"
          part=${part}
          tabindex=${isPlaceholder ? -1 : 0}
          aria-disabled=${isDisabled || nothing}
          aria-selected=${option === current}
          data-value=${option.getAttribute('value') ?? ''}
          ?data-placeholder=${isPlaceholder}
          ?data-destructive=${option.hasAttribute('data-destructive')}
          ?data-allow-empty=${option.hasAttribute('data-allow-empty')}
          ?data-autofocus=${option === start}
          ?hidden=${option.hidden}
        >${option.label}${IconSelected}</div>
      `;
    };

    const drawChild = (child: Element) => {
      if (child instanceof HTMLOptionElement) return drawOption(child);
      if (child.matches('hr, [role="separator"]'))
        return html`<hr part="separator" aria-hidden="true" />`;
      if (!(child instanceof HTMLOptGroupElement)) return nothing;
      return html`
        <div role="group" part="optgroup" aria-label=${child.label} aria-disabled=${child.disabled || nothing}>
          <div part="optgroup-label" class="group-label" aria-hidden="true">${child.label}</div>
          ${[...child.querySelectorAll('option')].map((option) => drawOption(option, 'option nested'))}
        </div>
      `;
    };

    return html`
      <div role="listbox" aria-label=${this.name} aria-activedescendant=${current ? idOf(current) : nothing}>
        <zrt-keyboard-navigation hidden selector=${ITEMS}></zrt-keyboard-navigation>
        <zrt-keyboard-typeahead hidden selector=${ITEMS}></zrt-keyboard-typeahead>
        <zrt-keyboard-roving-tabindex hidden selector=${ITEMS}></zrt-keyboard-roving-tabindex>
        ${[...select.children].map(drawChild)}
      </div>
    `;
  }

  /** Returns the label of the select, which is also the label of the list. */
  private get name() {
    const { select } = this;
    const labelledBy = select.getAttribute('aria-labelledby')?.split(/\s+/) ?? [];
    const labels =
      labelledBy.length > 0 ? labelledBy.map((id) => elementById(select, id)) : [...select.labels];
    const labelText = labels.map((label) => label?.textContent?.trim()).join(' ');
    return select.ariaLabel || labelText || nothing;
  }

  private close() {
    this.host.open = false;
  }

  /**
   * Moves the focus into the list for keyboard users, because screen readers read the options
   * there. The key that opened the list is passed on.
   */
  private async enter(event?: KeyboardEvent) {
    await this.host.updateComplete;
    const start = this.panel?.querySelector<HTMLElement>('[data-autofocus]');
    if (!start || !this.host.open) return;
    focus(start, { preventScroll: true });
    if (!event) return;
    // If nothing is selected, the first arrow key only moves to the first option.
    const isFirstMove = start.ariaSelected !== 'true' && event.key.startsWith('Arrow');
    if (!isFirstMove) start.dispatchEvent(new KeyboardEvent('keydown', event));
  }

  private readonly onKeydownInList = (event: KeyboardEvent) => {
    if (event.defaultPrevented) return;
    if (event.key === 'Tab') this.close();
    if (!ACTIVATION_CODES.includes(event.key)) return;
    event.preventDefault();
    (event.target as HTMLElement).click();
  };

  private readonly updateAndClose = (event: Event) => {
    event.preventDefault();
    event.stopImmediatePropagation();
    const option = (event.target as Element).closest<HTMLElement>('[role="option"]');
    if (!option || (disabled(option) && !option.matches('[data-placeholder]'))) return;
    const { select } = this;
    const { value = '' } = option.dataset;
    const isAllowed = value !== '' || option.matches('[data-allow-empty]');
    if (isAllowed && value !== select.value) {
      select.value = value;
      fireChange(select);
    }
    this.close();
  };

  private updateDropdownSize() {
    this.panel?.style.setProperty('--frame-width', `${this.frame?.offsetWidth}px`);
  }

  private readonly scrollToSelected = () => {
    const chosen = this.panel?.querySelector<HTMLElement>('[data-autofocus]');
    const list = chosen?.closest<HTMLElement>('[role="listbox"]');
    // Scrolls the list itself, because `scrollIntoView` would also scroll the page.
    if (chosen && list && !isVisible(chosen))
      list.scrollTop = chosen.offsetTop + chosen.offsetHeight - list.clientHeight;
  };
}

/** Keeps the focus in the select when the user clicks in the list. */
function keepFocus(event: Event) {
  event.preventDefault();
  event.stopPropagation();
}
