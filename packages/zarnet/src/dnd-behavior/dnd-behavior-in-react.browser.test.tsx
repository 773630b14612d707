import { act, useEffect, useRef, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { ZrtButton } from '../react/button';
import { ZrtDndBehavior } from '../react/dnd-behavior';

beforeEach(() => vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true));

let setRows: (change: (rows: string[]) => string[]) => void;

function Payees() {
  const [rows, set] = useState(['Ann', 'Ben', 'Cho', 'Dee']);
  setRows = set;
  const list = useRef<HTMLUListElement>(null);
  useEffect(() => {
    const place = (event: HTMLElementEventMap['zrtEventDrop']) => {
      event.preventDefault();
      const { dragElement, index = 0 } = event.detail;
      const moved = dragElement.dataset['name']!;
      set((before) => before.filter((row) => row !== moved).toSpliced(index, 0, moved));
    };
    list.current!.addEventListener('zrtEventDrop', place);
    return () => list.current?.removeEventListener('zrtEventDrop', place);
  }, []);
  return (
    <ul ref={list} id="payees" aria-dropeffect="move">
      {rows.map((row) => (
        <li key={row} id={row} data-name={row} style={{ height: 40 }}>
          <ZrtButton aria-controls={row}>
            <ZrtDndBehavior dropTargets="payees" />
          </ZrtButton>
          {row}
        </li>
      ))}
    </ul>
  );
}

let container: HTMLElement;
let unmount: () => void;
beforeEach(async () => {
  container = document.body.appendChild(document.createElement('div'));
  const root = createRoot(container);
  await act(async () => root.render(<Payees />));
  unmount = () => act(() => root.unmount());
});

const row = (name: string) => document.getElementById(name)!;
const order = () =>
  [...container.querySelectorAll('li')].map(({ textContent }) => textContent).join(' ');
const change = (to: (rows: string[]) => string[]) => act(async () => setRows(to));

const mouse = (type: string, name: string, part: number) =>
  act(async () => {
    const { left, top, height } = row(name).getBoundingClientRect();
    const at = { clientX: left + 5, clientY: top + height * part };
    const target = type === 'mousedown' ? row(name).querySelector('zrt-button')! : document;
    target.dispatchEvent(new MouseEvent(type, { ...at, bubbles: true, cancelable: true }));
  });

test('Rows can be reordered by mouse while React changes the list', async () => {
  const ann = row('Ann');
  await mouse('mousedown', 'Ann', 0.9);
  await change((rows) => ['Eve', ...rows.filter((name) => name !== 'Ben')]);
  await mouse('mousemove', 'Cho', 0.9);
  await mouse('mouseup', 'Cho', 0.9);
  expect(order()).toBe('Eve Cho Ann Dee');
  expect(row('Ann')).toBe(ann);
  expect(document.activeElement).toBe(ann);
  await expect
    .poll(() => document.querySelector('[aria-live]'))
    .toHaveTextContent('Dropped at position 3 of 4: Ann.');
  await change((rows) => rows.toReversed());
  expect(order()).toBe('Dee Ann Cho Eve');
});

test('Clicking a row doesn’t move it, and its position is announced', async () => {
  await mouse('mousedown', 'Ben', 0.9);
  await mouse('mouseup', 'Ben', 0.9);
  expect(order()).toBe('Ann Ben Cho Dee');
  await expect
    .poll(() => document.querySelector('[aria-live]'))
    .toHaveTextContent('Dropped at position 2 of 4: Ben.');
});

test('Rows can be reordered by keyboard, one after the other', async () => {
  row('Dee').focus();
  await act(() => userEvent.keyboard('{Enter}{ArrowUp}{ArrowUp}{Enter}'));
  expect(order()).toBe('Ann Dee Ben Cho');
  expect(document.activeElement).toBe(row('Dee'));
  await act(() => userEvent.keyboard('{Enter}{Home}{Escape}{Enter}{End}{Enter}'));
  expect(order()).toBe('Ann Ben Cho Dee');
});

test('A row that is removed while it is dragged stays removed', async () => {
  await mouse('mousedown', 'Ann', 0.5);
  await mouse('mousemove', 'Cho', 0.9);
  await change((rows) => rows.slice(1));
  expect(order()).toBe('Ben Cho Dee');
  expect(container.querySelector('ul')!.children).toHaveLength(3);
  await mouse('mousedown', 'Ben', 0.5);
  unmount();
  expect(container.children).toHaveLength(0);
});
