import { draw, menuitem } from '@vandrel/framework/fixtures';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { type ReactNode, useState } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { TimelineGrid, type TimeSpan, type TimeWindow } from './timeline-grid';

interface Shift extends TimeSpan {
  id: number;
  person: number;
}
const at = (time: string) => `2026-03-05T${time}:00`;
const day: TimeWindow = { day: '2026-03-05', startHour: 6, hours: 14 };
const hours = Array.from({ length: 14 }, (_, index) => `${index + 6}`);
const timesOf = ({ start, end }: TimeSpan) => `${start.slice(11, 16)}-${end.slice(11, 16)}`;

/** The ids of the shift that can't be moved, and of the person who can't get other shifts. */
const fixedShift = 1;
const refusingPerson = 2;

/**
 * Opens a grid in which each person has one shift, from 8 to 12. Its id is that of the person.
 * `changes` lists the moved shifts: id, new times and new person.
 */
async function gridOf(count: number, tools?: () => ReactNode) {
  const people = Array.from({ length: count }, (_, person) => person);
  const changes: string[] = [];
  const onOpen = vi.fn();
  const onAdd = vi.fn();
  let loadShifts: (shifts: Shift[]) => void;
  const Grid = () => {
    const [shifts, setShifts] = useState<Shift[]>(
      people.map((person) => ({ id: person, person, start: at('08:00'), end: at('12:00') })),
    );
    loadShifts = setShifts;
    return (
      <TimelineGrid
        label="Shifts"
        rows={people}
        rowKey={(person) => person}
        rowHeader={(person) => <button type="button">Person {person}</button>}
        items={(person) => shifts.filter((shift) => shift.person === person)}
        itemKey={({ id }) => id}
        span={(shift) => shift}
        window={day}
        step={15}
        columns={hours}
        timesText={timesOf}
        render={({ item }) => <span>{`${item.id}: ${timesOf(item)}`}</span>}
        canMove={({ id }) => id !== fixedShift}
        canResize={({ id }) => id !== fixedShift}
        canTake={(_, person) => person !== refusingPerson}
        onChange={(shift, to, person) => {
          changes.push(`${shift.id} ${timesOf(to)} ${person}`);
          setShifts((old) =>
            old.map((one) => (one.id === shift.id ? { ...one, ...to, person } : one)),
          );
        }}
        onAdd={onAdd}
        onOpen={onOpen}
        tools={tools}
      />
    );
  };
  // This width gives 50 pixels per hour.
  draw(
    <div style={{ width: 942, position: 'absolute', inset: '0 auto auto 0' }}>
      <Grid />
    </div>,
  );
  await page.getByRole('grid').findElement();
  return { changes, onOpen, onAdd, loadShifts: (shifts: Shift[]) => loadShifts(shifts) };
}

const shift = (id: number) => document.querySelector<HTMLElement>(`[data-item="${id}"]`)!;
const heldState = () => document.querySelector<HTMLElement>('.timeline-pointer')?.dataset['held'];
const grid = () => document.querySelector<HTMLElement>('.timeline-grid')!;
type Point = { x: number; y: number };
const middleOf = (element: Element): Point => {
  const { left, top, width, height } = element.getBoundingClientRect();
  return { x: left + width / 2, y: top + height / 2 };
};
const fire = (name: string, { x, y }: Point, target: EventTarget = document) =>
  target.dispatchEvent(
    new MouseEvent(name, { clientX: x, clientY: y, bubbles: true, cancelable: true }),
  );
const nextFrame = () => new Promise(requestAnimationFrame);

/** Drags an element by some pixels. Returns a function that releases the mouse button. */
async function drag(element: Element, by: Point) {
  const from = middleOf(element);
  fire('mousedown', from, element);
  const to = { x: from.x + by.x, y: from.y + by.y };
  fire('mousemove', to);
  await nextFrame();
  return () => fire('mouseup', to);
}
async function dragAndDrop(element: Element, by: Point) {
  const release = await drag(element, by);
  release();
}
const distanceDown = (from: Element, to: Element): Point => ({
  x: 0,
  y: middleOf(to).y - middleOf(from).y,
});

test('Dragging moves a shift, assigns it to another employee or changes its length', async () => {
  const { changes } = await gridOf(5);
  await dragAndDrop(shift(0), { x: 63, y: 0 });
  await expect.poll(() => shift(0).textContent).toBe('0: 09:15-13:15');
  await dragAndDrop(shift(0), distanceDown(shift(0), shift(3)));
  await dragAndDrop(shift(4).querySelector('[data-grip="end"]')!, { x: -50, y: 0 });
  await expect.poll(() => shift(4).textContent).toBe('4: 08:00-11:00');
  await dragAndDrop(shift(4).querySelector('[data-grip="start"]')!, { x: -5000, y: 0 });
  expect(changes).toEqual([
    '0 09:15-13:15 0',
    '0 09:15-13:15 3',
    '4 08:00-11:00 4',
    '4 06:00-11:00 4',
  ]);
});

test('Fixed shifts can’t be dragged, a wrong employee is refused, and Escape cancels a drag', async () => {
  const { changes, onOpen } = await gridOf(5);
  await dragAndDrop(shift(fixedShift), { x: 100, y: 0 });
  const dropRefused = await drag(shift(0), distanceDown(shift(0), shift(refusingPerson)));
  expect(heldState()).toBe('refused');
  dropRefused();
  const dropAfterEscape = await drag(shift(0), { x: 100, y: 0 });
  await userEvent.keyboard('{Escape}');
  dropAfterEscape();
  await nextFrame();
  expect(heldState()).toBeUndefined();
  expect(changes).toEqual([]);
  // A very small movement still counts as a click.
  await userEvent.click(shift(0));
  expect(onOpen).toHaveBeenCalledOnce();
});

test('A shift at the edge stays in its row, and dragging it beyond the edge scrolls the grid', async () => {
  const { changes } = await gridOf(100);
  const { bottom } = grid().getBoundingClientRect();
  const { x } = middleOf(shift(0));
  const y = bottom - 20;
  const lastVisible = document.elementFromPoint(x, y)!.closest<HTMLElement>('[data-item]')!;
  const id = lastVisible.dataset['item'];

  fire('mousedown', { x, y }, lastVisible);
  for (const right of [10, 20, 30, 40, 50]) {
    fire('mousemove', { x: x + right, y });
    await nextFrame();
  }
  fire('mouseup', { x: x + 50, y });
  expect(changes).toEqual([`${id} 09:00-13:00 ${id}`]);
  expect(grid().scrollTop).toBe(0);

  fire('mousedown', { x, y }, lastVisible);
  fire('mousemove', { x, y: y + 30 });
  await nextFrame();
  await expect.poll(() => grid().scrollTop).toBeGreaterThan(100);
  await userEvent.keyboard('{Escape}');
});

test('A drag changes the latest version of a shift, and does nothing if the shift was deleted', async () => {
  const { changes, loadShifts } = await gridOf(3);
  const dropReloaded = await drag(shift(0), { x: 50, y: 0 });
  loadShifts([{ id: 0, person: 0, start: at('08:00'), end: at('12:00') }]);
  await nextFrame();
  dropReloaded();
  expect(changes).toEqual(['0 09:00-13:00 0']);
  const dropDeleted = await drag(shift(0), { x: 50, y: 0 });
  loadShifts([]);
  await expect.poll(() => shift(0)).toBeNull();
  dropDeleted();
  expect(changes).toHaveLength(1);
});

test('The keyboard moves through the grid, and can move and resize a shift', async () => {
  const { changes, onAdd } = await gridOf(4);
  shift(0).focus();
  // Picks up the shift, and moves it to the right, its end further to the right, and then down.
  await userEvent.keyboard(' {ArrowRight}{Shift>}{ArrowRight}{/Shift}');
  await userEvent.keyboard('{ArrowDown}{ArrowDown}{Enter}');
  expect(changes).toEqual(['0 08:15-12:30 3']);
  await vi.waitFor(() => expect(document.activeElement).toBe(shift(0)));
  await userEvent.keyboard(' {ArrowRight}{Escape}');
  expect(changes).toHaveLength(1);
  // The arrow keys then move the focus to the free period after the shift above.
  await userEvent.keyboard('{ArrowUp}{ArrowRight}{Enter}');
  expect(onAdd).toHaveBeenCalledExactlyOnceWith(2, at('12:00'));
  expect(document.querySelectorAll('table [tabindex="0"]')).toHaveLength(1);
});

test('The arrow keys move through the menu of a shift', async () => {
  const remove = vi.fn();
  const options = () => [
    { text: 'Copy', onClick: () => undefined },
    { text: 'Delete', onClick: remove },
  ];
  await gridOf(3, () => <QelRowMenu label="More" options={options} />);
  shift(0).focus();
  await userEvent.keyboard('{ArrowRight}{Enter}');
  await expect.element(menuitem('Copy')).toHaveFocus();
  await userEvent.keyboard('{ArrowDown}{Enter}');
  expect(remove).toHaveBeenCalledOnce();
});

test('After the user has added a shift, the focus returns to it when the form has closed', async () => {
  const { loadShifts, onAdd } = await gridOf(2);
  shift(0).focus();
  await userEvent.keyboard('{ArrowRight}{Enter}');
  expect(onAdd).toHaveBeenCalledExactlyOnceWith(0, at('12:00'));
  const formField = document.body.appendChild(document.createElement('input'));
  onTestFinished(() => formField.remove());
  formField.focus();

  const morning = { start: at('08:00'), end: at('12:00') };
  const addedShift = { id: 7, person: 0, start: at('12:00'), end: at('20:00') };
  loadShifts([{ id: 0, person: 0, ...morning }, addedShift, { id: 1, person: 1, ...morning }]);
  await expect.poll(() => shift(7)).not.toBeNull();
  expect(document.activeElement).toBe(formField);

  // The form closes, and gives the focus back to the grid.
  shift(1).focus();
  expect(document.activeElement).toBe(shift(7));
  // After that, the user can move the focus as usual.
  shift(1).focus();
  expect(document.activeElement).toBe(shift(1));
});

test('On a touchscreen, a shift can be dragged only after a long press, even to a distant row', async () => {
  const { changes, onOpen } = await gridOf(500);
  const touch = (name: string, { x, y }: Point, target = shift(0)) => {
    const points = [new Touch({ identifier: 1, target, clientX: x, clientY: y })];
    target.dispatchEvent(
      new TouchEvent(name, {
        changedTouches: points,
        touches: points,
        bubbles: true,
        cancelable: true,
      }),
    );
  };
  const from = middleOf(shift(0));
  // A finger that moves at once scrolls the page.
  touch('touchstart', from);
  touch('touchmove', { x: from.x, y: from.y + 60 });
  expect(heldState()).toBeUndefined();

  touch('touchstart', from);
  await expect.poll(heldState).toBe('whole');
  grid().scrollTop = 20_000;
  await expect.poll(() => shift(360)).not.toBeNull();
  const to = middleOf(shift(360));
  touch('touchmove', { x: from.x + 50, y: to.y });
  touch('touchend', { x: from.x + 50, y: to.y });
  expect(changes).toEqual(['0 09:00-13:00 360']);
  expect(onOpen).not.toHaveBeenCalled();
  expect(document.querySelectorAll('tbody tr').length).toBeLessThan(40);
});
