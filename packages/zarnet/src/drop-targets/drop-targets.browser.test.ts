import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { dropTargets } from './drop-targets';

let container: HTMLElement;
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
});

const items = (list: Element) =>
  [...list.querySelectorAll('li')].map(({ textContent }) => textContent).join('');
const placeholderAt = (list: Element) =>
  [...list.children].findIndex(({ localName }) => localName === 'div');

function drawList(names: string) {
  render(
    html`
      <ul id="list" aria-dropeffect="move" data-name="Payees" style="margin: 0; padding: 0">
        ${[...names].map((name) => html`<li aria-grabbed="false" tabindex="0" data-name=${name} style="height: 40px">${name}</li>`)}
      </ul>
      <p aria-grabbed="false" tabindex="0">X</p>
    `,
    container,
  );
  const list = dropTargets.getTarget('list')!;
  const item = (name: string) =>
    [...container.querySelectorAll('li, p')].find(
      ({ textContent }) => textContent === name,
    ) as HTMLElement;
  return { list, item, top: list.getBoundingClientRect().top };
}

test('A drag reaches only the enabled targets on the page, in the order of their ids', () => {
  const draw = () =>
    render(
      html`<p id="one"></p><p id="two" aria-disabled="true"></p><p id="three" aria-dropeffect="copy"></p>`,
      container.appendChild(document.createElement('div')),
    );
  const ids = () =>
    dropTargets.getTargets({ dropTargets: ' three  two none one ' }).map(({ id }) => id);
  draw();
  expect(ids()).toEqual(['three', 'one']);
  expect(dropTargets.getTargets({})).toEqual([]);

  const target = dropTargets.getTarget('three')!;
  expect(target.getAttribute('aria-dropeffect')).toBe('none');
  target.toggleDropEffect(true);
  expect(target.getAttribute('aria-dropeffect')).toBe('copy');

  const parent = target.parentElement!;
  target.remove();
  expect(ids()).toEqual(['one']);
  parent.append(target);
  expect(dropTargets.getTarget('three')).toBe(target);
  parent.remove();
  draw();
  expect(dropTargets.getTarget('three')).not.toBe(target);
});

test.each([
  { name: 'X', y: 1, index: 0, order: 'XABC' },
  { name: 'X', y: 59, index: 1, order: 'AXBC' },
  { name: 'X', y: 61, index: 2, order: 'ABXC' },
  { name: 'X', y: 500, index: 3, order: 'ABCX' },
  // An item from the same list isn't counted in its old position.
  { name: 'A', y: 70, index: 1, order: 'BAC' },
  { name: 'C', y: 1, index: 0, order: 'CAB' },
  { name: 'B', y: 79, index: 1, order: 'ABC' },
])(
  'Item $name, held $y pixels below the top of the list, is dropped at position $index',
  ({ name, y, index, order }) => {
    const { list, item, top } = drawList('ABC');
    const dropped = vi.fn();
    list.addEventListener('zrtEventDrop', ({ detail }) => dropped(detail.index));
    const dragElement = item(name);
    // As during a drag by pointer.
    dragElement.style.position = 'fixed';
    for (const kind of ['dragenter', 'dragover'] as const)
      list.dispatchZrtEvent(kind, { dragElement, x: 9, y: top + y });
    expect(placeholderAt(list)).not.toBe(-1);
    list.dispatchZrtEvent('drop', { dragElement, x: 9, y: top + y });
    expect(dropped).toHaveBeenCalledExactlyOnceWith(index);
    expect([...list.children].map(({ textContent }) => textContent).join('')).toBe(order);
    expect(document.activeElement).toBe(dragElement);
  },
);

test('A list takes back its only item when the drag leaves it', () => {
  const { list, item } = drawList('A');
  const dragElement = item('A');
  list.dispatchZrtEvent('dragenter', { dragElement, x: 9, y: 9 });
  expect(placeholderAt(list)).toBe(1);
  list.dispatchZrtEvent('dragleave', { dragElement, x: 9, y: 9 });
  expect(items(list)).toBe('A');
  expect(placeholderAt(list)).toBe(-1);
});

test.each([
  ['A', ['ArrowUp'], 7],
  ['H', ['ArrowDown'], 0],
  ['B', ['ArrowDown', 'ArrowRight'], 2],
  ['D', ['PageUp'], 0],
  ['F', ['PageDown'], 7],
  ['D', ['End', 'ArrowUp'], 6],
  ['D', ['Home'], 0],
  ['X', ['End'], 8],
])('By keyboard, item %s moves with %j to position %i', (name, keys, index) => {
  const { list, item } = drawList('ABCDEFGH');
  const dragElement = item(name);
  list.dispatchZrtEvent('dragenter', { dragElement, keyboard: true });
  for (const key of keys) list.dispatchZrtEvent('dragover', { dragElement, keyboard: true, key });
  list.dispatchZrtEvent('drop', { dragElement, keyboard: true });
  expect([...list.children].indexOf(dragElement)).toBe(index);
});

test('The position of a dragged item is announced in the language of the list', async () => {
  container.lang = 'es';
  const { list, item } = drawList('ABC');
  const spoken = () => document.querySelector('[aria-live]')?.lastElementChild?.textContent;
  const dragElement = item('A');
  dragElement.dataset['name'] = '$& {total}';
  list.dispatchZrtEvent('dragenter', { dragElement, keyboard: true });
  list.dispatchZrtEvent('dragover', { dragElement, keyboard: true, key: 'ArrowDown' });
  await expect
    .poll(spoken)
    .toContain('Posición 2 de 3: $& {total}. Lista: Payees. Enter lo suelta');
  list.dispatchZrtEvent('drop', { dragElement, keyboard: true });
  await expect.poll(spoken).toBe('Soltado en la posición 2 de 3: $& {total}.');
});

test('Listeners can refuse a drag or place the item themselves', async () => {
  const { list, item } = drawList('ABC');
  const dragElement = item('A');
  const prevent = (event: Event) => event.preventDefault();
  list.addEventListener('zrtEventDragenter', prevent, { once: true });
  list.dispatchZrtEvent('dragenter', { dragElement, x: 9, y: 999 });
  expect(placeholderAt(list)).toBe(-1);

  list.addEventListener('zrtEventDrop', prevent);
  list.dispatchZrtEvent('dragenter', { dragElement, x: 9, y: 999 });
  list.dispatchZrtEvent('drop', { dragElement, x: 9, y: 999 });
  expect(items(list)).toBe('ABC');
  expect(placeholderAt(list)).toBe(-1);
  list.append(dragElement);
  await expect
    .poll(() => document.querySelector('[aria-live]'))
    .toHaveTextContent('Dropped at position 3 of 3: A.');
});
