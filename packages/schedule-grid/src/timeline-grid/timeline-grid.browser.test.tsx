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
const hours = Array.from({ length: 14 }, (_, hour) => `${hour + 6}`);
const say = ({ start, end }: TimeSpan) => `${start.slice(11, 16)}-${end.slice(11, 16)}`;

/**
 * Opens a grid with one shift for each person. The second shift can't be moved, and the third
 * person accepts no shifts.
 */
async function gridOf(count: number, tools?: () => ReactNode) {
  const people = Array.from({ length: count }, (_, person) => person);
  const changes: string[] = [];
  const onOpen = vi.fn();
  const onAdd = vi.fn();
  let put: (shifts: Shift[]) => void;
  const Grid = () => {
    const [shifts, setShifts] = useState<Shift[]>(
      people.map((person) => ({ id: person, person, start: at('08:00'), end: at('12:00') })),
    );
    put = setShifts;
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
        timesText={say}
        render={({ item }) => <span>{`${item.id}: ${say(item)}`}</span>}
        canMove={({ id }) => id !== 1}
        canResize={({ id }) => id !== 1}
        canTake={(_, person) => person !== 2}
        onChange={(shift, to, person) => {
          changes.push(`${shift.id} ${say(to)} ${person}`);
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
  return { changes, onOpen, onAdd, put: (shifts: Shift[]) => put(shifts) };
}

const shift = (id: number) => document.querySelector<HTMLElement>(`[data-item="${id}"]`)!;
const held = () => document.querySelector<HTMLElement>('.timeline-pointer')?.dataset['held'];
const grid = () => document.querySelector<HTMLElement>('.timeline-grid')!;
type At = { x: number; y: number };
const middleOf = (element: Element): At => {
  const { left, top, width, height } = element.getBoundingClientRect();
  return { x: left + width / 2, y: top + height / 2 };
};
const fire = (name: string, { x, y }: At, target: EventTarget = document) =>
  target.dispatchEvent(
    new MouseEvent(name, { clientX: x, clientY: y, bubbles: true, cancelable: true }),
  );
const frame = () => new Promise(requestAnimationFrame);

/** Presses the mouse on an element and moves it by some pixels, without releasing it. */
async function drag(element: Element, by: At) {
  const from = middleOf(element);
  fire('mousedown', from, element);
  const to = { x: from.x + by.x, y: from.y + by.y };
  fire('mousemove', to);
  await frame();
  return () => fire('mouseup', to);
}

test('Dragging moves a shift, assigns it to another employee or changes its length', async () => {
  const { changes } = await gridOf(5);
  (await drag(shift(0), { x: 63, y: 0 }))();
  await expect.poll(() => shift(0).textContent).toBe('0: 09:15-13:15');
  (await drag(shift(0), { x: 0, y: middleOf(shift(3)).y - middleOf(shift(0)).y }))();
  (await drag(shift(4).querySelector('[data-grip="end"]')!, { x: -50, y: 0 }))();
  await expect.poll(() => shift(4).textContent).toBe('4: 08:00-11:00');
  (await drag(shift(4).querySelector('[data-grip="start"]')!, { x: -5000, y: 0 }))();
  expect(changes).toEqual([
    '0 09:15-13:15 0',
    '0 09:15-13:15 3',
    '4 08:00-11:00 4',
    '4 06:00-11:00 4',
  ]);
});

test('Fixed shifts can’t be dragged, a wrong employee is refused, and Escape cancels a drag', async () => {
  const { changes, onOpen } = await gridOf(5);
  (await drag(shift(1), { x: 100, y: 0 }))();
  const letGo = await drag(shift(0), { x: 0, y: middleOf(shift(2)).y - middleOf(shift(0)).y });
  expect(held()).toBe('refused');
  letGo();
  const late = await drag(shift(0), { x: 100, y: 0 });
  await userEvent.keyboard('{Escape}');
  late();
  await frame();
  expect(held()).toBeUndefined();
  expect(changes).toEqual([]);
  // A very small movement still counts as a click.
  await userEvent.click(shift(0));
  expect(onOpen).toHaveBeenCalledOnce();
});

test('A shift at the edge stays in its row, and dragging it beyond the edge scrolls the grid', async () => {
  const { changes } = await gridOf(100);
  const { bottom } = grid().getBoundingClientRect();
  const last = document
    .elementFromPoint(middleOf(shift(0)).x, bottom - 20)!
    .closest<HTMLElement>('[data-item]')!;
  const { x } = middleOf(last);
  const goBy = async (by: At[]) => {
    fire('mousedown', { x, y: bottom - 20 }, last);
    for (const { x: right, y: down } of by) {
      fire('mousemove', { x: x + right, y: bottom - 20 + down });
      await frame();
    }
  };
  await goBy([10, 20, 30, 40, 50].map((right) => ({ x: right, y: 0 })));
  fire('mouseup', { x: x + 50, y: bottom - 20 });
  const id = last.dataset['item'];
  expect(changes).toEqual([`${id} 09:00-13:00 ${id}`]);
  expect(grid().scrollTop).toBe(0);
  await goBy([{ x: 0, y: 30 }]);
  await expect.poll(() => grid().scrollTop).toBeGreaterThan(100);
  await userEvent.keyboard('{Escape}');
});

test('A drag changes the latest version of a shift, and does nothing if the shift was deleted', async () => {
  const { changes, put } = await gridOf(3);
  const letGo = await drag(shift(0), { x: 50, y: 0 });
  put([{ id: 0, person: 0, start: at('08:00'), end: at('12:00') }]);
  await frame();
  letGo();
  expect(changes).toEqual(['0 09:00-13:00 0']);
  const tooLate = await drag(shift(0), { x: 50, y: 0 });
  put([]);
  await expect.poll(() => shift(0)).toBeNull();
  tooLate();
  expect(changes).toHaveLength(1);
});

test('The keyboard moves through the grid, and can move and resize a shift', async () => {
  const { changes, onAdd } = await gridOf(4);
  shift(0).focus();
  await userEvent.keyboard(
    ' {ArrowRight}{Shift>}{ArrowRight}{/Shift}{ArrowDown}{ArrowDown}{Enter}',
  );
  expect(changes).toEqual(['0 08:15-12:30 3']);
  await vi.waitFor(() => expect(document.activeElement).toBe(shift(0)));
  await userEvent.keyboard(' {ArrowRight}{Escape}{ArrowUp}{ArrowRight}{Enter}');
  expect(changes).toHaveLength(1);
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
  const { put, onAdd } = await gridOf(2);
  shift(0).focus();
  await userEvent.keyboard('{ArrowRight}{Enter}');
  expect(onAdd).toHaveBeenCalledExactlyOnceWith(0, at('12:00'));
  const field = document.body.appendChild(document.createElement('input'));
  onTestFinished(() => field.remove());
  field.focus();
  const [early, other] = [0, 1].map((id) => ({
    id,
    person: id,
    start: at('08:00'),
    end: at('12:00'),
  }));
  put([early!, { id: 7, person: 0, start: at('12:00'), end: at('20:00') }, other!]);
  await expect.poll(() => shift(7)).not.toBeNull();
  expect(document.activeElement).toBe(field);
  shift(1).focus();
  expect(document.activeElement).toBe(shift(7));
  shift(1).focus();
  expect(document.activeElement).toBe(shift(1));
});

test('On a touchscreen, a shift can be dragged only after a long press, even to a distant row', async () => {
  const { changes, onOpen } = await gridOf(500);
  const touch = (name: string, { x, y }: At, target = shift(0)) => {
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
  touch('touchstart', from);
  touch('touchmove', { x: from.x, y: from.y + 60 });
  expect(held()).toBeUndefined();
  touch('touchstart', from);
  await expect.poll(held).toBe('whole');
  grid().scrollTop = 20_000;
  await expect.poll(() => shift(360)).not.toBeNull();
  const to = middleOf(shift(360));
  touch('touchmove', { x: from.x + 50, y: to.y });
  touch('touchend', { x: from.x + 50, y: to.y });
  expect(changes).toEqual(['0 09:00-13:00 360']);
  expect(onOpen).not.toHaveBeenCalled();
  expect(document.querySelectorAll('tbody tr').length).toBeLessThan(40);
});
