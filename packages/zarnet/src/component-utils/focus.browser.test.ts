import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import {
  cacheFocusable,
  focus,
  focusableWithin,
  getNextFocusable,
  isFocusable,
  nextFocusableElement,
  rememberFocus,
} from './focus';
import { isVisible } from './visibility';

let container: HTMLElement;
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
  render(
    html`
      <button id="before">Before</button>
      <ul id="list">
        <li id="first"><button id="one">One</button></li>
        <li><button id="gone" hidden>Gone</button><button id="off" disabled>Off</button></li>
        <li id="last"><a id="two" href="#two"><span id="nested" tabindex="0">Two</span></a></li>
      </ul>
      <p id="alone"><button id="only">Only</button></p>
      <button id="end">End</button>
    `,
    container,
  );
});
const get = (id: string) => document.getElementById(id)!;

test.each([
  { id: 'before', exclusive: false, expected: 'one' },
  { id: 'end', exclusive: false, expected: 'only' },
  { id: 'only', exclusive: false, expected: 'only' },
  { id: 'last', exclusive: true, expected: 'one' },
  { id: 'alone', exclusive: true, expected: 'end' },
  { id: 'list', exclusive: true, expected: 'only' },
])(
  'When the element "$id" is removed (exclusive: $exclusive), the focus moves to "$expected"',
  ({ id, exclusive, expected }) => {
    expect(getNextFocusable(get(id), exclusive).id).toBe(expected);
  },
);

test('If the page has nothing else to focus, the focus moves to the body', () => {
  render(html`<p id="alone"><button>Only</button></p>`, container);
  expect(getNextFocusable(get('alone'), true)).toBe(document.body);
});

test('Finds each focusable element once, including those in shadow trees and slots', () => {
  const host = get('alone');
  render(
    html`<input id="inside" aria-label="Inside" /><slot></slot>`,
    host.attachShadow({ mode: 'open' }),
  );
  expect([...focusableWithin(container)].map(({ id }) => id)).toEqual([
    'before',
    'one',
    'two',
    'inside',
    'only',
    'end',
  ]);
});

test('If a place has nothing to focus, the next focusable element is searched outside it', () => {
  expect(nextFocusableElement(get('list'), 1)?.id).toBe('two');
  get('one').remove();
  expect(nextFocusableElement(get('first'))?.id).toBe('two');
});

test('Whether an element is focusable is cached only briefly, or until the caller clears it', async () => {
  const paragraph = get('alone');
  expect(isFocusable(paragraph)).toBe(false);
  paragraph.tabIndex = -1;
  expect(isFocusable(paragraph)).toBe(false);
  cacheFocusable.delete(paragraph);
  expect(isFocusable(paragraph)).toBe(true);
  paragraph.hidden = true;
  await Promise.resolve();
  expect(isFocusable(paragraph)).toBe(false);
});

test('Each call to focus fires exactly one focusin event', () => {
  const seen = vi.fn();
  const button = get('one');
  button.addEventListener('focusin', seen);
  focus(button);
  expect(seen).toHaveBeenCalledTimes(1);
  focus(button);
  expect(seen).toHaveBeenCalledTimes(2);
  expect(seen.mock.lastCall![0].bubbles).toBe(false);
});

test('The focus returns to the earlier element, even if the closed region is only hidden', async () => {
  get('before').focus();
  const giveBack = rememberFocus(get('list'));
  get('one').focus();
  get('list').hidden = true;
  giveBack();
  await Promise.resolve();
  expect(document.activeElement!.id).toBe('before');
});

test('An element that is scrolled out of its region isn’t visible', () => {
  render(
    html`<div id="region" style="overflow: auto; height: 50px"><div id="top" style="height: 40px">a</div><div id="end" style="height: 40px">b</div></div>`,
    container,
  );
  expect(isVisible(get('top'))).toBe(true);
  expect(isVisible(get('end'))).toBe(false);
  get('region').scrollTop = 1000;
  expect(isVisible(get('top'))).toBe(false);
  expect(isVisible(get('end'))).toBe(true);
});
