import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import '../button/button';
import './dnd-behavior';

let container: HTMLElement;
let log: string[];
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
  log = [];
});

const get = (id: string) => document.getElementById(id)!;
const events = [
  'Dragstart',
  'Drag',
  'Dragenter',
  'Dragover',
  'Dragleave',
  'Drop',
  'Dragcancel',
  'Dragend',
];

/**
 * Renders a card with a handle at its upper left, and two drop targets. Each event is logged as
 * "event target".
 */
async function draw(ids = 'left right') {
  render(
    html`
      <style>
        #card, #left, #right { position: absolute; width: 100px; height: 100px; top: 100px; }
        #left { left: 200px }
        #right { left: 300px }
        #card { left: 0 }
        #clip { position: absolute; left: 0; top: 0; width: 200px; height: 300px; overflow: hidden; transform: translate(0) }
      </style>
      <div id="clip">
        <div id="card" style="inset-block-start: 100px">
          <zrt-button id="handle" aria-controls="card"><zrt-dnd-behavior drop-targets=${ids}></zrt-dnd-behavior></zrt-button>
          <input aria-label="Note" />
        </div>
      </div>
      <div id="left"></div>
      <div id="right"></div>
    `,
    container,
  );
  const behavior = container.querySelector('zrt-dnd-behavior')!;
  behavior.touchDelay = 20;
  for (const name of events) {
    container.addEventListener(`zrtEvent${name}`, ({ target }) =>
      log.push(`${name} ${(target as Element).id}`.trim()),
    );
  }
  await behavior.updateComplete;
  return behavior;
}

const mouse = (type: string, x: number, y: number, target: EventTarget = document) =>
  target.dispatchEvent(
    new MouseEvent(type, { clientX: x, clientY: y, bubbles: true, cancelable: true }),
  );

function touch(type: string, x: number, y: number, identifier = 1) {
  const target = get('handle');
  const changedTouches = [new Touch({ identifier, target, clientX: x, clientY: y })];
  target.dispatchEvent(new TouchEvent(type, { changedTouches, bubbles: true, cancelable: true }));
}

const press = () => mouse('mousedown', 10, 110, get('handle'));
const expectRestored = () => {
  expect(get('card').style.cssText).toBe('inset-block-start: 100px;');
  expect(get('card').matches(':popover-open')).toBe(false);
  expect(get('card').getAttribute('aria-grabbed')).toBe('false');
  expect(
    document.querySelector('.active, .current, [aria-dropeffect]:not([aria-dropeffect="none"])'),
  ).toBeNull();
};

test.each(['ltr', 'rtl'])(
  'An item dragged with the mouse stays on top of the page and drops where it is released (%s)',
  async (dir) => {
    container.dir = dir;
    await draw();
    const card = get('card');
    press();
    mouse('mousemove', 260, 150);
    // Without the top layer, the container would cut off the card.
    expect(card.getBoundingClientRect()).toMatchObject({
      left: 250,
      top: 140,
      width: 100,
      height: 100,
    });
    expect(card.contains(document.elementFromPoint(260, 150))).toBe(true);
    expect(get('left').className).toBe('active current');
    mouse('mouseup', 360, 150);
    expect(log).toEqual([
      'Dragstart',
      ...['Dragenter left', 'Drag', 'Dragover left'],
      ...['Dragleave left', 'Dragenter right', 'Drop right', 'Dragend'],
    ]);
    expectRestored();
    expect(card.parentElement).toBe(get('clip'));
    expect(document.activeElement).toBe(card);
  },
);

test('Dropping outside all targets cancels the drag, and a listener can keep the item there', async () => {
  await draw('');
  container.addEventListener('zrtEventDragend', (event) => event.preventDefault());
  press();
  mouse('mousemove', 260, 150);
  mouse('mouseup', 260, 5000);
  expect(log).toEqual(['Dragstart', 'Drag', 'Dragcancel', 'Dragend']);
  expect(get('card').style).toMatchObject({
    position: '',
    zIndex: '',
    minInlineSize: '',
    width: '',
  });
  expect(get('card').style.insetInlineStart).toBe('250px');
});

test.each<[string, () => void]>([
  ['the system cancels the touch', () => touch('touchcancel', 260, 150)],
  ['the window loses the focus', () => window.dispatchEvent(new Event('blur'))],
  [
    'Escape is pressed',
    () =>
      document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true })),
  ],
  ['the behaviour is removed', () => container.querySelector('zrt-dnd-behavior')!.remove()],
  ['the card moves to another parent', () => container.append(get('card'))],
])('A drag is canceled and everything is restored when %s', async (_, interrupt) => {
  const behavior = await draw();
  const cancelled = vi.fn();
  behavior.addEventListener('zrtEventDragcancel', cancelled);
  touch('touchstart', 10, 110);
  await expect.poll(() => behavior.grabbed).toBe(true);
  touch('touchmove', 260, 150);
  expect(log).toContain('Dragenter left');
  interrupt();
  expect(log).toContain('Dragleave left');
  expect(cancelled).toHaveBeenCalledOnce();
  expect(get('card').style.cssText).toBe('inset-block-start: 100px;');
  expect(
    container.querySelector('.active, .current, :popover-open, [aria-grabbed="true"]'),
  ).toBeNull();
  log = [];
  touch('touchmove', 360, 150);
  touch('touchend', 360, 150);
  expect(log).toEqual([]);
});

test.each<[string, () => void]>([
  ['released', () => touch('touchend', 10, 110)],
  ['moved away', () => touch('touchmove', 10, 130)],
])(
  'A finger that is %s too early doesn’t start a drag, but the next one can',
  async (_, interrupt) => {
    const behavior = await draw();
    touch('touchstart', 10, 110);
    interrupt();
    touch('touchend', 10, 130);
    touch('touchstart', 10, 110, 2);
    // Another finger on the page must not end the drag.
    touch('touchend', 90, 90, 3);
    touch('touchmove', 12, 112, 2);
    await expect.poll(() => behavior.grabbed).toBe(true);
    expect(log).toEqual(['Dragstart']);
    touch('touchend', 260, 150, 2);
    expect(log.slice(1)).toEqual(['Dragenter left', 'Drop left', 'Dragend']);
  },
);

test('A drag doesn’t start if it is disabled, by another mouse button or during another drag', async () => {
  const behavior = await draw();
  get('handle').dispatchEvent(new MouseEvent('mousedown', { button: 2 }));
  behavior.setAttribute('aria-disabled', 'true');
  press();
  get('card').focus();
  await userEvent.keyboard('{Enter}');
  expect(log).toEqual([]);
  expect(get('handle')).toHaveAttribute('aria-disabled', 'true');
  behavior.removeAttribute('aria-disabled');
  await behavior.updateComplete;
  expect(get('handle')).not.toHaveAttribute('aria-disabled');
  press();
  press();
  await userEvent.keyboard('{Enter}{ArrowDown}');
  expect(log).toEqual(['Dragstart']);
});

test('The keyboard moves a dragged item from one drop target to the next', async () => {
  await draw();
  container.addEventListener(
    'zrtEventDragstart',
    ({ detail }) => detail.initialize?.(get('left')),
    { once: true },
  );
  get('card').focus();
  await userEvent.keyboard('{Enter}{ArrowDown}{Tab}{Tab}{Enter}');
  expect(log).toEqual([
    ...['Dragstart', 'Dragenter left', 'Drag', 'Dragover left'],
    ...['Dragleave left', 'Dragenter right', 'Dragleave right', 'Dragenter left'],
    'Drop left',
  ]);
  log = [];
  await userEvent.keyboard('{Enter}{Shift>}{Tab}{/Shift}{Escape}');
  expect(log).toEqual(['Dragstart', 'Dragenter right', 'Dragleave right', 'Dragcancel']);
  expectRestored();
  expect(document.activeElement).toBe(get('card'));
});

test('A keyboard drag is canceled when the focus leaves the item', async () => {
  await draw('');
  get('card').focus();
  await userEvent.keyboard('{Enter}{Tab}');
  expect(document.activeElement).toBe(get('card'));
  // Hides the handle from screen readers, so that they don't read its instructions after each move.
  // A button without a name would be an accessibility error.
  expect(get('handle')).toHaveAttribute('aria-hidden', 'true');
  container.querySelector('input')!.focus();
  expect(log).toEqual(['Dragstart', 'Dragcancel']);
  await userEvent.keyboard('{Enter}');
  expect(log).toHaveLength(2);
});

test('Dragging a button doesn’t click it, but a slightly shaky click does', async () => {
  const pressed = vi.fn();
  const dropped = vi.fn();
  render(
    html`
      <zrt-button @click=${pressed}><zrt-dnd-behavior drop-targets="place"></zrt-dnd-behavior></zrt-button>
      <p id="place" style="height: 100px" @zrtEventDrop=${dropped}>Place</p>
    `,
    container,
  );
  const button = container.querySelector('zrt-button')!;
  await userEvent.dragAndDrop(button, get('place'));
  expect(dropped).toHaveBeenCalledOnce();
  expect(pressed).not.toHaveBeenCalled();
  await userEvent.click(button);
  expect(pressed).toHaveBeenCalledOnce();

  // Fires the events of a mouse click on the same button, optionally with other actions before the
  // release.
  const click = (...between: (() => unknown)[]) => {
    const { x, y } = button.getBoundingClientRect();
    const at = (name: string, by: number) =>
      button.dispatchEvent(
        new MouseEvent(name, { bubbles: true, cancelable: true, clientX: x + by, clientY: y }),
      );
    at('mousedown', 10);
    at('mousemove', 12);
    for (const interrupt of between) interrupt();
    at('mouseup', 12);
    at('click', 12);
  };
  click();
  expect(pressed).toHaveBeenCalledTimes(2);
  click(() =>
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true })),
  );
  expect(pressed).toHaveBeenCalledTimes(2);
});

test('Dragging near the edge of a scrollable region scrolls it', async () => {
  await draw();
  const region = document.createElement('div');
  Object.assign(region.style, {
    position: 'absolute',
    left: '500px',
    top: '200px',
    width: '200px',
    height: '200px',
    overflow: 'auto',
  });
  region.innerHTML = '<p style="height: 900px"></p>';
  container.append(region);
  press();
  for (const y of [300, 380, 385, 210]) mouse('mousemove', 600, y);
  expect(region.scrollTop).toBe(30);
  mouse('mouseup', 600, 210);
});
