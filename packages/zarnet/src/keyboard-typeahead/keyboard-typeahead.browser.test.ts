import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import './keyboard-typeahead';
import { focusNextFrom, markSubstring } from './search';

const onKeydown = vi.fn();
let items: HTMLElement[];
beforeEach(() => {
  const container = document.body.appendChild(document.createElement('div'));
  const item = (text: unknown) =>
    html`<li role="treeitem" tabindex="-1" @keydown=${(event: Event) => event.defaultPrevented || onKeydown()}>${text}</li>`;
  render(
    html`
      <ul role="tree" aria-label='Locations'>
        <zrt-keyboard-typeahead hidden selector="li"></zrt-keyboard-typeahead>
        ${item('New York')}${item(html`New <b>Jer</b>sey`)}${item(html`Canada <ul role="group">${item('Ontario')}</ul>`)}${item('Óregon')}
      </ul>
    `,
    container,
  );
  items = [...container.querySelectorAll('li')];
});
const focused = () => items.indexOf(document.activeElement as HTMLElement);
const marked = () => [...(CSS.highlights.get('zrt-typeahead') ?? [])].map(String);

test.each([
  ['new', 0, 0],
  ['new', 1, 1],
  ['new', 2, 0],
  ['ÓR', 0, 4],
  ['oreg', 0, 4],
  // The search ignores the text of nested items.
  ['ontario', 0, 3],
  ['texas', 0, -1],
])('Searching for "%s" from item %i finds item %i', (text, start, expected) => {
  items[2]!.focus();
  expect(focusNextFrom(items, start, text)).toBe(expected);
  expect(focused()).toBe(expected < 0 ? 2 : expected);
});

test('A match is highlighted until the focus moves, without changing the page’s elements', () => {
  const before = items[1]!.innerHTML;
  items[1]!.focus();
  markSubstring(items[1]!, 'w jerse');
  expect(marked()).toEqual(['w Jerse']);
  expect(items[1]!.innerHTML).toBe(before);
  items[0]!.focus();
  expect(marked()).toEqual([]);
});

test('Typing the same letter repeatedly cycles through the matches', async () => {
  items[0]!.focus();
  const found: number[] = [];
  for (const letter of 'eeee') {
    await userEvent.keyboard(letter);
    found.push(focused());
  }
  expect(found).toEqual([1, 4, 0, 1]);
});

test('The user can type a search that contains spaces', async () => {
  items[2]!.focus();
  await userEvent.keyboard('new j');
  expect(focused()).toBe(1);
  expect(marked()).toEqual(['New J']);
  expect(onKeydown).not.toHaveBeenCalled();
});
