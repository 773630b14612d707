import type { KeyboardEvent as ReactKeyboardEvent } from 'react';
import type { CheckUtility } from '../services/check-utility';
import { focusAndSelect, typeInto } from './fields';

export interface TypedAhead {
  readonly text: string;
  /**
   * The key that completed the figure: Enter or Tab. The last figure has none, as it may be
   * incomplete.
   */
  readonly endKey?: string;
}
const nothing: TypedAhead = { text: '' };

const isEndKey = (key: string) => key === 'Enter' || key === 'Tab';
function isInField(event: KeyboardEvent): boolean {
  const [target] = event.composedPath();
  return target instanceof Element && target.matches('input, textarea, select, [contenteditable]');
}

/**
 * Stores figures that the user types while the next payee's page is saved and rendered. They are
 * then entered into the fields of that payee, and not into the previous one.
 */
export class TypeAheadBuffer {
  private figures: readonly TypedAhead[] | undefined = undefined;

  constructor(private readonly checkUtility: Pick<CheckUtility, 'lastOutcome'>) {}

  get isWaiting(): boolean {
    return this.figures !== undefined;
  }

  /**
   * Stores keys until `turned` resolves. Returns `stayed` if the user chose to stay, and `stopped`
   * if the page couldn't be saved. In that case they may still be typing without looking.
   */
  async wait(
    list: HTMLElement,
    turned: Promise<boolean>,
  ): Promise<'turned' | 'stayed' | 'stopped'> {
    const { lastOutcome } = this.checkUtility;
    this.figures ??= [nothing];
    list.focus({ preventScroll: true });
    // Also stores figures that are typed while a question about unsaved pay has the focus. Enter
    // answers the question as well; Tab doesn't.
    const pressElsewhere = (event: KeyboardEvent) => {
      if (list.contains(event.target as Node) || isInField(event)) return;
      const isPartOfFigure = /^[\d.,:-]$/.test(event.key);
      const endsFigure = isEndKey(event.key) && Boolean(this.figures?.at(-1)?.text);
      if (isPartOfFigure || endsFigure) this.press(event);
    };
    window.addEventListener('keydown', pressElsewhere, true);
    const hasTurned = await turned.finally(() =>
      window.removeEventListener('keydown', pressElsewhere, true),
    );
    if (hasTurned) return 'turned';
    this.forget();
    return this.checkUtility.lastOutcome === lastOutcome ? 'stayed' : 'stopped';
  }

  press(event: KeyboardEvent | ReactKeyboardEvent): void {
    const { key, ctrlKey, metaKey, shiftKey } = event;
    if (!this.figures || (key === 'Tab' && shiftKey)) return;
    if (key === 'Tab') event.preventDefault();
    const complete = this.figures.slice(0, -1);
    const { text } = this.figures.at(-1)!;
    const isCharacter = key.length === 1 && !ctrlKey && !metaKey;
    if (isEndKey(key)) this.figures = [...complete, { text, endKey: key }, nothing];
    else if (key === 'Backspace') this.figures = [...complete, { text: text.slice(0, -1) }];
    else if (isCharacter) this.figures = [...complete, { text: text + key }];
  }
  forget(): void {
    this.figures = undefined;
  }

  /** Returns the next complete figure. */
  takeNext(): TypedAhead | undefined {
    const [first, ...others] = this.figures ?? [];
    if (!first?.endKey) return undefined;
    this.figures = others;
    return first;
  }

  /**
   * Enters the stored figures. `next` returns the following field, as Enter would. If there are
   * more figures than fields, the rest stay stored and the last field is returned.
   */
  arrive(
    field: HTMLInputElement | null | undefined,
    next?: (field: HTMLInputElement) => HTMLInputElement | undefined,
  ): HTMLInputElement | undefined {
    const { figures = [nothing] } = this;
    this.forget();
    if (!field) return undefined;
    let current = field;
    for (const [index, { text }] of figures.entries()) {
      const target = index === 0 ? field : next?.(current);
      if (!target) {
        this.figures = figures.slice(index);
        return current;
      }
      focusAndSelect(target);
      if (text) typeInto(target, text);
      current = target;
    }
    return undefined;
  }
}
