import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import '../focus-context/focus-context';
import './focus-manager';
import type { FocusChange } from './focus-manager';

let container: HTMLElement;
let changes: FocusChange[];
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
  changes = [];
});
const get = (id: string) => document.getElementById(id)!;
const focused = () => document.activeElement?.id || document.activeElement?.localName;
const lastChange = () => changes.at(-1)?.current?.id;

async function draw(content: unknown) {
  const log = ({ detail }: HTMLElementEventMap['zrtEventFocusChange']) => changes.push(detail);
  render(
    html`<zrt-focus-manager @zrtEventFocusChange=${log}>${content}</zrt-focus-manager>`,
    container,
  );
  const manager = container.querySelector('zrt-focus-manager')!;
  await manager.updateComplete;
  return manager;
}

/** Focuses an element, and waits until the focus manager has noticed. */
async function focusOn(id: string) {
  get(id).focus();
  await expect.poll(lastChange, { interval: 1 }).toBe(id);
}

const list = html`
  <button id="before">Before</button>
  <ul>
    <li><button id="one">One</button></li>
    <li><button id="two">Two</button></li>
    <li><button id="three">Three</button></li>
  </ul>
`;

test.each([
  ['two', 'three'],
  ['three', 'two'],
])(
  'When the focused row %s is removed, the focus moves to row %s and is reported',
  async (id, next) => {
    await draw(list);
    await focusOn(id);
    get(id).parentElement!.remove();
    await expect.poll(focused).toBe(next);
    await expect.poll(lastChange).toBe(next);
  },
);

test('Moving the focus automatically doesn’t scroll the page', async () => {
  await draw(list);
  get('three').style.marginTop = '300vh';
  await focusOn('two');
  get('two').parentElement!.remove();
  await expect.poll(focused).toBe('three');
  expect(scrollY).toBe(0);
});

test('If the focused control is hidden or disabled, the focus moves on', async () => {
  await draw(list);
  await focusOn('two');
  get('two').hidden = true;
  await expect.poll(focused).toBe('three');
  (get('three') as HTMLButtonElement).disabled = true;
  await expect.poll(focused).toBe('one');
});

test('When a region closes, the focus returns to where it was before', async () => {
  await draw(html`
    ${list}
    <zrt-focus-context id="context"><div id="region" data-focus-boundary><button id="inside">Inside</button></div></zrt-focus-context>
  `);
  await focusOn('one');
  await focusOn('inside');
  expect(changes.at(-1)!.contexts).toEqual([get('context')]);
  get('region').remove();
  await expect.poll(focused).toBe('one');
  await expect.poll(() => changes.at(-1)!.contexts).toEqual([]);
});

test('If a region is removed with the control that opened it, the focus moves to the next one', async () => {
  await draw(html`
    <p id="row"><button id="opener">More</button><span data-focus-boundary><button id="inside">Delete</button></span></p>
    <p><button id="next">More</button></p>
  `);
  await focusOn('opener');
  await focusOn('inside');
  get('row').remove();
  await expect.poll(focused).toBe('next');
});

test('A region with nothing left to focus gets the focus itself', async () => {
  await draw(
    html`<button id="before">Before</button><div id="region" data-focus-boundary>Text <button id="inside">Inside</button></div>`,
  );
  await focusOn('inside');
  get('inside').remove();
  await expect.poll(focused).toBe('region');
  await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
  expect(focused()).toBe('region');
});

test('After a click on empty space or a Tab out of the page, the focus isn’t moved back', async () => {
  await draw(html`${list}<p id="space" style="height: 50px">Text</p>`);
  await focusOn('two');
  await userEvent.click(get('space'));
  await expect.poll(() => changes.at(-1)).toEqual({ current: undefined, contexts: [] });
  get('two').remove();
  await focusOn('three');
  expect(focused()).toBe('three');
  await userEvent.tab();
  await expect.poll(() => changes.at(-1)!.current).toBeUndefined();
  expect(focused()).toBe('body');
});

test('Several quick focus changes are reported as one', async () => {
  await draw(list);
  await focusOn('one');
  get('two').focus();
  get('three').focus();
  await expect.poll(lastChange).toBe('three');
  get('one').focus();
  get('three').focus();
  await focusOn('before');
  expect(changes.map(({ current }) => current?.id)).toEqual(['one', 'three', 'before']);
});

test.each([
  [
    'the element with data-autofocus',
    html`<input type="radio" checked aria-label="A" /><button id="expected" data-autofocus>B</button>`,
  ],
  [
    'the selected option',
    html`<input aria-label="A" /><p role="option" tabindex="-1" aria-selected="true" id="expected">B</p>`,
  ],
  ['a native control', html`<p tabindex="0">A</p><input aria-label="B" id="expected" />`],
  ['a tab stop', html`<p tabindex="-1">A</p><p tabindex="0" id="expected">B</p>`],
  ['any focusable element', html`<p>A</p><p tabindex="-1" id="expected">B</p>`],
])('The initial focus in a container goes to %s', async (_, content) => {
  const manager = await draw(html`<div id="shown">${content}</div>`);
  await manager.initializeFocus(get('shown'));
  expect(focused()).toBe('expected');
  expect(lastChange()).toBe('expected');
});

test('The focus stays where it was if a container has nothing to focus', async () => {
  const manager = await draw(html`${list}<p id="shown">Text</p>`);
  await focusOn('one');
  await manager.initializeFocus(get('shown'));
  expect(focused()).toBe('one');
  expect(changes).toHaveLength(1);
});

test('Each of two nested focus managers handles only its own part of the page', async () => {
  const outer = await draw(html`${list}<div id="place"></div>`);
  render(
    html`<zrt-focus-manager><button id="inner">Inner</button><button id="last">Last</button></zrt-focus-manager>`,
    get('place'),
  );
  await focusOn('one');
  await focusOn('inner');
  get('inner').remove();
  await expect.poll(lastChange).toBe('last');
  get('place').remove();
  await expect.poll(focused).toBe('one');
  expect(outer.isConnected).toBe(true);
});

test('A change to the page stays cheap after the user has focused many fields', async () => {
  const manager = await draw(
    Array.from({ length: 50 }, (_, index) => html`<input id=${`field-${index}`} />`),
  );
  const fields = [...manager.querySelectorAll('input')];
  for (const { id } of fields) await focusOn(id);
  const styleReads = vi.spyOn(window, 'getComputedStyle');
  fields[0]!.title = 'Changed';
  await expect.poll(() => styleReads).toHaveBeenCalled();
  expect(styleReads.mock.calls.length).toBeLessThan(20);
});
