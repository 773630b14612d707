import type { KeyboardEvent as ReactKeyboardEvent } from 'react';
import type { CheckUtility } from '../services/check-utility';
import { focusAndSelect, typeInto } from './fields';

/** A figure, and the key that the user pressed after it. The last figure has no key, as it may be incomplete. */
export interface TypedAhead {
  readonly text: string;
  readonly lead?: string;
}
const nothing: TypedAhead = { text: '' };

const isLead = (key: string) => key === 'Enter' || key === 'Tab';
const isForText = (event: KeyboardEvent) =>
  (event.composedPath()[0] as Element | undefined)?.matches?.('input, textarea, select, [contenteditable]');

/**
 * Stores figures that the user types while the next payee's page is saved and rendered. They are then entered into the fields of that
 * payee, and not into the previous one.
 */
export class TypeAheadBuffer {
  private figures: readonly TypedAhead[] | undefined = undefined;

  constructor(private readonly checkUtility: Pick<CheckUtility, 'lastOutcome'>) {}

  get isWaiting(): boolean {
    return this.figures !== undefined;
  }

  /**
   * Stores keys until `turned` resolves. Returns `stayed` if the user chose to stay, and `stopped` if the page couldn't be saved. In that
   * case they may still be typing without looking.
   */
  async wait(list: HTMLElement, turned: Promise<boolean>): Promise<'turned' | 'stayed' | 'stopped'> {
    const { lastOutcome } = this.checkUtility;
    this.figures ??= [nothing];
    list.focus({ preventScroll: true });
    // Also stores figures that are typed while a question about unsaved pay has the focus. Enter answers the question as well; Tab doesn't.
    const pressElsewhere = (event: KeyboardEvent) => {
      if (list.contains(event.target as Node) || isForText(event)) return;
      if (/^[\d.,:-]$/.test(event.key) || (isLead(event.key) && this.figures?.at(-1)?.text)) this.press(event);
    };
    window.addEventListener('keydown', pressElsewhere, true);
    const hasTurned = await turned.finally(() => window.removeEventListener('keydown', pressElsewhere, true));
    if (hasTurned) return 'turned';
    this.forget();
    return this.checkUtility.lastOutcome === lastOutcome ? 'stayed' : 'stopped';
  }

  press(event: KeyboardEvent | ReactKeyboardEvent): void {
    const { key, ctrlKey, metaKey, shiftKey } = event;
    if (!this.figures || (key === 'Tab' && shiftKey)) return;
    if (key === 'Tab') event.preventDefault();
    const { text } = this.figures.at(-1)!;
    const write = (changed: string) => {
      this.figures = this.figures!.with(-1, { text: changed });
    };
    if (isLead(key)) this.figures = [...this.figures.with(-1, { text, lead: key }), nothing];
    else if (key === 'Backspace') write(text.slice(0, -1));
    else if (key.length === 1 && !ctrlKey && !metaKey) write(text + key);
  }
  forget(): void {
    this.figures = undefined;
  }

  /** Returns the next complete figure. */
  next(): TypedAhead | undefined {
    const [first, ...others] = this.figures ?? [];
    if (!first?.lead) return undefined;
    this.figures = others;
    return first;
  }

  /**
   * Enters the stored figures. `next` returns the following field, as Enter would. If there are more figures than fields, the rest stay
   * stored and the last field is returned.
   */
  arrive(
    field: HTMLInputElement | null | undefined,
    next?: (field: HTMLInputElement) => HTMLInputElement | undefined,
  ): HTMLInputElement | undefined {
    const { figures = [nothing] } = this;
    this.forget();
    let at = field;
    for (const [index, { text }] of figures.entries()) {
      if (!at) return undefined;
      const beside = index === 0 ? at : next?.(at);
      if (!beside) {
        this.figures = figures.slice(index);
        return at;
      }
      at = beside;
      focusAndSelect(at);
      if (text) typeInto(at, text);
    }
    return undefined;
  }
}
