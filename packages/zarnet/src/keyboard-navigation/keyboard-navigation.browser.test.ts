/*
 * Tests keyboard support in a real browser, with real key presses and the resulting focus. Most
 * tests render the same list of three groups, focus an item, press a key and compare the id of the
 * focused element. Grouping is also checked directly through `groupItems`, and the last test
 * covers the combined navigator element.
 */
import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import '../keyboard-navigator/keyboard-navigator';
import { groupItems } from './groups';

let container: HTMLElement;
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
});
const get = (id: string) => document.getElementById(id)!;
const focused = () => document.activeElement?.id;
/**
 * The `tabindex` makes the paragraph focusable from a script, without adding a tab stop.
 */
const item = (id: string, { disabled = false } = {}) =>
  html`<p role="option" id=${id} tabindex="-1" aria-disabled=${disabled}>${id}</p>`;

/**
 * Holds one case of each boundary: the separator and the fieldset open group b, and the end of the
 * fieldset opens group c. The disabled a2 must be skipped.
 */
const list = (dir = 'ltr') => html`
  <div role="listbox" aria-label="List" dir=${dir} style="height: 60px; overflow: auto">
    <zrt-keyboard-navigation hidden selector="[role=option]"></zrt-keyboard-navigation>
    ${item('a1')}${item('a2', { disabled: true })}${item('a3')}
    <hr />
    <fieldset>${item('b1')}${item('b2')}</fieldset>
    ${item('c1')}${item('c2')}
  </div>
`;

// Page Down from c1 finds no further group and falls back to the last item, c2. Page Up from a3
// likewise falls back to a1. Only the arrow keys wrap around, as from c2 to a1.
test.each([
  ['a1', 'ArrowDown', 'a3'],
  ['a3', 'ArrowDown', 'b1'],
  ['b2', 'ArrowRight', 'c1'],
  ['c2', 'ArrowDown', 'a1'],
  ['a1', 'ArrowUp', 'c2'],
  ['c1', 'ArrowLeft', 'b2'],
  ['a1', 'PageDown', 'b1'],
  ['b2', 'PageDown', 'c1'],
  ['c1', 'PageDown', 'c2'],
  ['c2', 'PageUp', 'b1'],
  ['a3', 'PageUp', 'a1'],
  ['b1', 'Home', 'a1'],
  ['b1', 'End', 'c2'],
])('From the item %s, the key %s moves the focus to %s', async (from, key, to) => {
  render(list(), container);
  get(from).focus();
  await userEvent.keyboard(`{${key}}`);
  expect(focused()).toBe(to);
});

test('In a right-to-left layout, the left and right arrow keys are swapped', async () => {
  render(list('rtl'), container);
  get('b1').focus();
  await userEvent.keyboard('{ArrowLeft}');
  expect(focused()).toBe('b2');
});

test('A listener can prevent a move, and the arrow keys keep working in a text field', async () => {
  render(list(), container);
  const veto = vi.fn((event: Event) => event.preventDefault());
  // With `once`, the veto is gone before the second half, so it can't be what keeps the focus in
  // the text field.
  container.addEventListener('zrtEventKeyboardNavigate', veto, { once: true });
  get('a1').focus();
  await userEvent.keyboard('{End}');
  expect(focused()).toBe('a1');
  expect(veto).toHaveBeenCalledOnce();
  // The field is inside a1, so without the check for text controls Arrow Down would move from a1
  // to a3.
  const input = get('a1').appendChild(document.createElement('input'));
  input.focus();
  await userEvent.keyboard('{ArrowDown}');
  expect(document.activeElement).toBe(input);
});

test('A separator, a fieldset and the end of a fieldset each start a new group', () => {
  render(list(), container);
  // Includes a2, because `groupItems` doesn't look at availability; its caller filters disabled
  // items out beforehand.
  const groups = groupItems([...container.querySelectorAll('[role=option], hr, fieldset')]);
  expect(groups.map((group) => group.map(({ id }) => id))).toEqual([
    ['a1', 'a2', 'a3'],
    ['b1', 'b2'],
    ['c1', 'c2'],
  ]);
});

test('The keyboard navigator combines arrow keys, a single tab stop and search by typing', async () => {
  render(
    html`<div role="listbox" aria-label="List"><zrt-keyboard-navigator hidden selector="p"></zrt-keyboard-navigator>${['ann', 'ben', 'cid'].map((id) => item(id))}</div>`,
    container,
  );
  // The items are rendered with a `tabindex` of -1, so this waits until the navigator has made the
  // first one the tab stop.
  await expect.poll(() => get('ann').tabIndex).toBe(0);
  get('ann').focus();
  await userEvent.keyboard('{ArrowDown}');
  expect(focused()).toBe('ben');
  await userEvent.keyboard('c');
  expect(focused()).toBe('cid');
  // The single tab stop has followed the focus to cid.
  expect([...container.querySelectorAll('p')].map(({ tabIndex }) => tabIndex)).toEqual([-1, -1, 0]);
});
