import { minBy } from 'es-toolkit';
import type { KeyboardEvent } from 'react';

/**
 * Lets the Tab key reach only one button of the grid. The arrow keys move from there to the others.
 */
export function makeSingleTabStop(grid: HTMLElement, focused?: Element): void {
  const buttons = [...grid.querySelectorAll<HTMLElement>('button, a')];
  const previousStop = buttons.find((button) => button.tabIndex === 0 && button.dataset['stop']);
  const stop = buttons.find((button) => button === focused) ?? previousStop ?? buttons[0];
  for (const button of buttons) {
    if (button === stop) button.dataset['stop'] = 'true';
    else delete button.dataset['stop'];
    const index = button === stop ? 0 : -1;
    if (button.tabIndex !== index) button.tabIndex = index;
  }
}

const middleOf = (element: Element) => {
  const { left, width } = element.getBoundingClientRect();
  return left + width / 2;
};
/** Returns the buttons of a row from left to right. */
const buttonsOf = (row: Element | null) =>
  [...(row?.querySelectorAll<HTMLElement>('button, a') ?? [])].toSorted(
    (a, b) => middleOf(a) - middleOf(b),
  );

/** Moves the focus to the next button of the row, or to the nearest one in the next row. */
export function moveFocusByArrowKey(event: KeyboardEvent): void {
  const from = event.target as HTMLElement;
  const row = from.closest('tr');
  // A menu that is open over an item has its own arrow keys.
  if (!row || from.closest('zrt-menu') || event.altKey || event.ctrlKey || event.metaKey) return;
  const nearestInRow = (index: number) => {
    const otherRow = event.currentTarget.querySelector(`[aria-rowindex="${index}"]`);
    const distance = (button: Element) => Math.abs(middleOf(button) - middleOf(from));
    return minBy(buttonsOf(otherRow), distance);
  };
  const rowIndex = Number(row.ariaRowIndex);
  const buttons = buttonsOf(row);
  const targetByKey: Record<string, () => HTMLElement | undefined> = {
    ArrowLeft: () => buttons[buttons.indexOf(from) - 1],
    ArrowRight: () => buttons[buttons.indexOf(from) + 1],
    ArrowUp: () => nearestInRow(rowIndex - 1),
    ArrowDown: () => nearestInRow(rowIndex + 1),
    Home: () => buttons[0],
    End: () => buttons.at(-1),
  };
  if (!Object.hasOwn(targetByKey, event.key)) return;
  event.preventDefault();
  targetByKey[event.key]!()?.focus();
}
