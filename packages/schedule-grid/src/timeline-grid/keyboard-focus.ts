import type { KeyboardEvent } from 'react';

/** Tab reaches one button of the grid, the arrow keys the others from there. */
export function makeSingleTabStop(grid: HTMLElement, focused?: Element): void {
  const buttons = [...grid.querySelectorAll<HTMLElement>('button, a')];
  const stop =
    buttons.find((button) => button === focused) ??
    buttons.find((button) => button.tabIndex === 0 && button.dataset['stop']) ??
    buttons[0];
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
const buttonsOf = (row: Element | null | undefined) =>
  [...(row?.querySelectorAll<HTMLElement>('button, a') ?? [])].toSorted(
    (a, b) => middleOf(a) - middleOf(b),
  );

/** To the next button of a row, or to what stands above or below. */
export function moveFocusByArrowKey(event: KeyboardEvent): void {
  const from = event.target as HTMLElement;
  const row = from.closest('tr');
  // A menu that is open over an item has its own arrow keys.
  if (!row || from.closest('zrt-menu') || event.altKey || event.ctrlKey || event.metaKey) return;
  const near = (by: number) => {
    const next = event.currentTarget.querySelector(
      `[aria-rowindex="${Number(row.ariaRowIndex) + by}"]`,
    );
    const distance = (button: Element) => Math.abs(middleOf(button) - middleOf(from));
    return buttonsOf(next).toSorted((a, b) => distance(a) - distance(b))[0];
  };
  const beside = buttonsOf(row);
  const steps: Record<string, () => HTMLElement | undefined> = {
    ArrowLeft: () => beside[beside.indexOf(from) - 1],
    ArrowRight: () => beside[beside.indexOf(from) + 1],
    ArrowUp: () => near(-1),
    ArrowDown: () => near(1),
    Home: () => beside[0],
    End: () => beside.at(-1),
  };
  if (!Object.hasOwn(steps, event.key)) return;
  event.preventDefault();
  steps[event.key]!()?.focus();
}
