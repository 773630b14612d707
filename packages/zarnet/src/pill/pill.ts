/*
 * Defines a label that also works as a switch or as a group of states, depending on its role, its
 * `switch` property and its children. Each update writes the mode and the current state to ARIA
 * attributes on the host and on the slotted states, and the styles and `step` read them from
 * there. Clicks and keys lead to a change event first, and the property changes only if no
 * listener prevents it.
 */
import { html, LitElement, nothing, type PropertyValues } from 'lit';
import { customElement, property, state } from 'lit/decorators.js';
import { clickOnActivation } from '../activation/activation';
import { mirrorDisabled, setDefaultAttribute } from '../component-utils/attributes';
import { closestInteractive, inside } from '../component-utils/tree';
import { disabled } from '../component-utils/visibility';
import { elementStyles } from '../element-styles/element-styles';
import { CheckmarkGlyph, glyph } from '../glyphs/glyphs';
import { ElementTexts } from '../locale-utils/locale-utils';
import { emit } from '../runtime/runtime';
import { pillStyles } from './pill.styles';

const texts = {
  en: { aria: { toggleInstructions: 'press space to switch between options' } },
  es: {
    aria: { toggleInstructions: 'presione espacio para alternar entre los estados disponibles' },
  },
};

type Offset = number | 'start' | 'end';

/**
 * Keyed by `event.code`, the physical key. A number is relative to the current state, the words
 * are absolute.
 */
const steps = new Map<string, Offset>([
  ['ArrowDown', 1],
  ['ArrowRight', 1],
  ['Enter', 1],
  ['NumpadEnter', 1],
  ['Space', 1],
  ['ArrowUp', -1],
  ['ArrowLeft', -1],
  ['Home', 'start'],
  ['End', 'end'],
]);

const isActive = (state: Element) => state.ariaChecked === 'true';

/**
 * Adding `size` keeps the result from becoming negative: with 3 states, a step of -1 from index 0
 * gives (0 - 1 + 3) % 3 = 2. If no state is active, the index is -1, and a step of 1 leads to the
 * first state. `size` must not be 0.
 */
function getNextOffset(index: number, offset: Offset, size: number): number {
  if (offset === 'start') return 0;
  if (offset === 'end') return size - 1;
  return (index + offset + size) % size;
}

/**
 * A rounded label. It can also be a switch. If its children have `data-state`, it shows one of
 * them, and each click shows the next.
 *
 * @attr role - switch for a switch. Other roles replace the default role
 * @attr data-variant - danger for something that the user must take care of
 * @fires zrtEventPillChange - detail: the new `checked` or `state`. If prevented, the pill doesn't change
 * @slot - the text, a dismiss button, or the states
 * @csspart svg - the check mark
 */
@customElement('zrt-pill')
export class ZrtPill extends LitElement {
  static override styles = [elementStyles, pillStyles];

  @property({ type: Boolean }) switch = false;
  @property({ type: Boolean, reflect: true }) checked = false;
  /** The `data-state` of the visible content. By default, the first one. */
  @property() state?: string;
  @property({ type: Boolean, reflect: true }) disabled = false;

  @state() private announcement = '';
  private readonly texts = new ElementTexts(this, texts);

  constructor() {
    super();
    this.addEventListener('click', this.press);
    this.addEventListener('keydown', this.pressKey);
  }

  /**
   * Read from the page each time, because children can come and go. Only direct children count, so
   * the states of a nested pill are left out.
   */
  private get states() {
    return [...this.querySelectorAll<HTMLElement>(':scope > [data-state]')];
  }

  /**
   * States take precedence over `switch`.
   */
  private get mode() {
    if (this.states.length > 0) return 'radiogroup';
    return this.switch || this.role === 'switch' ? 'switch' : 'note';
  }

  protected override willUpdate(changes: PropertyValues<this>): void {
    const { mode } = this;
    // A role that the page chose, such as button, stays. The three own roles are set again, so the
    // pill can change its mode along with its children.
    if (!this.role || ['note', 'switch', 'radiogroup'].includes(this.role)) this.role = mode;
    if (mode !== 'note') setDefaultAttribute(this, 'tabindex', '0');
    mirrorDisabled(this, changes);
    if (mode === 'switch') {
      this.ariaChecked = String(this.checked);
      this.ariaReadOnly = disabled(this) ? 'true' : null;
    }
    this.processInitialStates();
  }

  private processInitialStates() {
    for (const state of this.states) {
      // Without a given state, the first child sets it, and the loop then compares the others with
      // it. A state that matches no child leaves them all unchecked, and so hidden by the styles.
      this.state ??= state.dataset.state;
      setDefaultAttribute(state, 'role', 'radio');
      state.ariaChecked = String(state.dataset.state === this.state);
      state.ariaDisabled = disabled(this) ? 'true' : null;
    }
  }

  protected override render() {
    // Children aren't reactive properties, so new or removed states need an update to get their
    // roles.
    const slot = html`<slot @slotchange=${() => this.requestUpdate()}></slot>`;
    if (this.mode === 'switch')
      return html`${this.checked ? glyph(CheckmarkGlyph) : nothing}${slot}`;
    if (this.mode === 'note') return slot;
    return html`
      ${slot}
      ${disabled(this) ? nothing : html`<span class="sr-only" role="status">${this.texts.current.aria.toggleInstructions}</span>`}
      <span class="sr-only" role="alert">${this.announcement}</span>
    `;
  }

  private press(event: MouseEvent) {
    // A click on a control in the pill, such as a dismiss button, is left to that control. The
    // states are excepted, because a click on them is meant for the pill.
    const control = closestInteractive(event.target as Element);
    const isInner = control !== null && inside(control, this) && !control.matches('[data-state]');
    if (this.mode === 'note' || isInner || disabled(this)) return;
    event.preventDefault();
    if (this.mode === 'radiogroup') this.step(1);
    else if (emit(this, 'zrtEventPillChange', !this.checked)) this.checked = !this.checked;
  }

  private pressKey(event: KeyboardEvent) {
    // Keys pressed on a slotted button have that button as their target, and are ignored here.
    if (event.target !== this || disabled(this)) return;
    const step = steps.get(event.code);
    if (this.mode === 'note' || (this.mode === 'switch' && event.code === 'Space'))
      clickOnActivation(event);
    else if (this.mode === 'radiogroup' && step !== undefined) {
      // The arrow keys, the space bar, Home and End would also scroll the page.
      event.preventDefault();
      event.stopPropagation();
      this.step(step);
    }
  }

  private step(offset: Offset) {
    const { states } = this;
    // The position comes from `aria-checked`, so it is that of the last update.
    const nextIndex = getNextOffset(states.findIndex(isActive), offset, states.length);
    const next = states[nextIndex]!;
    const state = next.dataset.state!;
    // End on the last state changes nothing, so it fires no event.
    if (state === this.state || !emit(this, 'zrtEventPillChange', state)) return;
    this.state = state;
    // Set only here, so neither the initial state nor one set by script is announced.
    this.announcement = next.textContent.trim();
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-pill': ZrtPill;
  }
  interface HTMLElementEventMap {
    zrtEventPillChange: CustomEvent<boolean | string>;
  }
}
