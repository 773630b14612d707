import type { KeyboardEvent as ReactKeyboardEvent } from 'react';
import type { CheckUtility } from '../services/check-utility';
import { focusAndSelect, typeInto } from './fields';

/** A figure, and the key that led on from it. The last one has none: somebody may be typing it. */
export interface TypedAhead {
  readonly text: string;
  readonly lead?: string;
}
const nothing: TypedAhead = { text: '' };

const isLead = (key: string) => key === 'Enter' || key === 'Tab';
const isForText = (event: KeyboardEvent) =>
  (event.composedPath()[0] as Element | undefined)?.matches?.('input, textarea, select, [contenteditable]');

/**
 * For somebody who types on while the next payee's page is saved for and drawn: their figures wait for that payee's field and those
 * after it, and do not end up in the one that they have left.
 */
export class TypeAheadBuffer {
  private figures: readonly TypedAhead[] | undefined = undefined;

  constructor(private readonly checkUtility: Pick<CheckUtility, 'lastOutcome'>) {}

  get isWaiting(): boolean {
    return this.figures !== undefined;
  }

  /**
   * `turned` resolves with false when nobody else comes: the user, who was asked about unsaved pay, has `stayed`, or it could not be
   * saved. Whoever is `stopped` like this may go on typing without a look.
   */
  async wait(list: HTMLElement, turned: Promise<boolean>): Promise<'turned' | 'stayed' | 'stopped'> {
    const { lastOutcome } = this.checkUtility;
    this.figures ??= [nothing];
    list.focus({ preventScroll: true });
    // A question about unsaved pay may have the focus before they have looked up. Enter also answers it; Tab leaves that for later.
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

  /** The next figure that somebody has gone on from. */
  next(): TypedAhead | undefined {
    const [first, ...others] = this.figures ?? [];
    if (!first?.lead) return undefined;
    this.figures = others;
    return first;
  }

  /** `next` leads from field to field as Enter does. Where the fields end first, the other figures wait on, and the last field returns. */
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
