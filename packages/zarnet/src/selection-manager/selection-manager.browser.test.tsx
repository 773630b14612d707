/*
 * Checks the selection manager with plain markup and with a React page that holds the selection
 * itself. The state of all boxes is read as one string, so each expectation also covers the boxes
 * that must not change. Changes by a click are visible at once, because the manager handles the
 * `change` event during the click. Changes of the content or of a property are only handled in the
 * next frame, so those expectations poll.
 */
import { range } from 'es-toolkit';
import { html, render } from 'lit';
import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ZrtSelectionManager } from '../react/selection-manager';

let container: HTMLElement;
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
});

/**
 * Document order matters: the characters in the expected strings and the destructured boxes both
 * follow it.
 */
const boxes = () => [...container.querySelectorAll('input')];
const states = () =>
  boxes()
    .map(({ checked, indeterminate }) => (indeterminate ? '-' : checked ? 'x' : 'o'))
    .join('');
/**
 * Waits until the check boxes have these states. Each character stands for one: checked, not
 * checked or mixed.
 */
const shows = (expected: string) => expect.poll(states).toBe(expected);

/**
 * An empty `data-parent` names no parent, so such a box is a root or stands alone.
 */
const box = (id: string, parent = '', { disabled = false, checked = false } = {}) =>
  html`<input type="checkbox" id=${id} data-parent=${parent} aria-label=${id} ?disabled=${disabled} .checked=${checked} />`;

test('A select-all checkbox selects all enabled rows, and shows if all, some or none are selected', async () => {
  const onChange = vi.fn((event: Event) => (event.target as Element).id);
  render(
    html`<zrt-selection-manager @change=${onChange}>
      ${box('all')} ${box('a', 'all', { checked: true })} ${box('b', 'all')} ${box('c', 'all', { disabled: true })}
    </zrt-selection-manager>`,
    container,
  );
  // Row c is disabled and doesn't count. Of the other two only a is checked, so the parent is
  // mixed.
  await shows('-xoo');
  const [all, a, b] = boxes();
  // The first click turns the mixed parent into checked, because a mixed box has `checked` set to
  // false. Row c stays unchecked throughout, and the parent still shows x when a and b are
  // checked.
  for (const [pressed, expected] of [
    [all, 'xxxo'],
    [a, '-oxo'],
    [b, 'oooo'],
    [a, '-xoo'],
    [b, 'xxxo'],
    [all, 'oooo'],
  ] as const) {
    // The click is made by a script, but the browser itself fires the resulting `change` event.
    // That event is trusted, so the manager passes the state on to the children.
    pressed!.click();
    expect(states()).toBe(expected);
  }
  // Six clicks give six events. The boxes that the manager sets itself fire none.
  expect(onChange.mock.results.map(({ value }) => value)).toEqual([
    'all',
    'a',
    'b',
    'a',
    'b',
    'all',
  ]);
});

test('Clicking a checkbox in a tree updates all levels below and above it', async () => {
  render(
    html`<zrt-selection-manager>${box('top')}${box('left', 'top')}${box('leaf', 'left')}${box('right', 'top')}</zrt-selection-manager>`,
    container,
  );
  // The attribute shows that the manager has linked the parents with their children.
  await expect.poll(() => boxes()[0]).toHaveAttribute('data-owns');
  const [top, , leaf] = boxes();
  leaf!.click();
  // The leaf is the only child of left, so left becomes checked. Top then has one checked and one
  // unchecked child and becomes mixed.
  expect(states()).toBe('-xxo');
  top!.click();
  expect(states()).toBe('xxxx');
  top!.click();
  expect(states()).toBe('oooo');
});

test('Select-all checkboxes update when rows are added, removed or moved to another parent', async () => {
  const draw = (parents: string[]) =>
    render(
      html`${box('first')}${box('second')}
        <zrt-selection-manager>${parents.map((parent, index) => box(`row-${index}`, parent, { checked: index === 0 }))}</zrt-selection-manager>`,
      container,
    );
  draw(['first', 'first']);
  await shows('-oxo');
  draw(['first', 'second']);
  await shows('xoxo');
  draw(['second', 'second']);
  // The first box has no rows any more. Without children there is no common state, so it keeps its
  // earlier x.
  await shows('x-xo');
  draw(['second']);
  await shows('xxx');
});

test('Only the block around the selected input is highlighted', async () => {
  const radio = (id: string) =>
    html`<p class="selectable"><label><input type="radio" name="plan" aria-label=${id} /></label></p>`;
  render(
    html`<zrt-selection-manager>${radio('basic')}${radio('full')}</zrt-selection-manager>`,
    container,
  );
  const marked = () => [...container.querySelectorAll('p')].map((block) => block.style.length);
  await page.getByLabelText('basic').click();
  expect(marked()).toEqual([1, 0]);
  await page.getByLabelText('full').click();
  // The radio button that loses its selection fires no event. Its block is cleared because the
  // manager goes through all inputs after each change.
  expect(marked()).toEqual([0, 1]);
});

/**
 * A controlled page: React sets `checked` from `chosen` and knows no mixed state. That state comes
 * from the manager alone.
 */
function Report() {
  const [chosen, choose] = useState<number[]>([]);
  const toggle = (row: number) =>
    choose(chosen.includes(row) ? chosen.filter((other) => other !== row) : [...chosen, row]);
  return (
    <ZrtSelectionManager>
      <input
        type="checkbox"
        id="every"
        aria-label="all"
        checked={chosen.length === 2}
        onChange={() => choose(chosen.length === 2 ? [] : [0, 1])}
      />
      {[0, 1].map((row) => (
        <input
          key={row}
          type="checkbox"
          data-parent="every"
          aria-label={`row ${row}`}
          checked={chosen.includes(row)}
          onChange={() => toggle(row)}
        />
      ))}
      <input
        type="checkbox"
        aria-disabled
        aria-label="locked"
        checked={chosen.includes(9)}
        onChange={() => toggle(9)}
      />
      <button type="button" onClick={() => choose([])}>
        Clear
      </button>
    </ZrtSelectionManager>
  );
}

test('Checkboxes stay in sync with a page that keeps the selection in its own state', async () => {
  createRoot(container).render(<Report />);
  await page.getByLabelText('row 1').click();
  await shows('-oxo');
  // Clearing changes the boxes without a `change` event. The manager notices it because it watches
  // their `checked` property.
  await page.getByRole('button', { name: 'Clear' }).click();
  await shows('oooo');
  await page.getByLabelText('all').click();
  await shows('xxxo');
  // `force` clicks without waiting for the box to become enabled. The manager must stop this click
  // before React sees it, or 9 would join `chosen` and the last box would show x.
  await page.getByLabelText('locked').click({ force: true });
  await page.getByLabelText('row 0').click();
  await shows('-oxo');
});

test('Selecting 5,000 rows at once takes less than 300 ms', async () => {
  render(
    html`<zrt-selection-manager>${box('all')}${range(5000).map((row) => box(`row-${row}`, 'all'))}</zrt-selection-manager>`,
    container,
  );
  // The parents are searched before the clock starts, so the measured time covers only the click
  // and its updates.
  await expect.poll(() => boxes()[0]).toHaveAttribute('data-owns');
  const start = performance.now();
  boxes()[0]!.click();
  // It usually takes about 20 ms. The limit is higher for slow machines, but an algorithm with
  // quadratic time would take seconds.
  expect(performance.now() - start).toBeLessThan(300);
  expect(boxes().every(({ checked }) => checked)).toBe(true);
});
