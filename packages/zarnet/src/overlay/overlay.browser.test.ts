/*
 * Operates real overlays by property, key, mouse and touch, and checks where the panel is, whether
 * it is open, and where the focus ends up. Each test renders into its own container, and `draw`
 * returns the overlay after its first update, when the panel exists in its shadow root. Opening,
 * placing and focusing can finish later than the action that causes them, so most checks poll. A
 * check without polling follows a step that has already waited, or proves that nothing changed.
 */
import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { cdp, userEvent } from 'vitest/browser';
import '../button/button';
import '../trigger-events/trigger-events';
import '../trigger-keys/trigger-keys';
import './overlay';
import type { ZrtOverlay } from './overlay';

/**
 * Queries start here and not at the document, because the tests leave their elements in the page,
 * and some of them use the same ids.
 */
let container: HTMLElement;
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
});

async function draw(content: unknown) {
  render(content, container);
  const overlay = container.querySelector('zrt-overlay')!;
  await overlay.updateComplete;
  return overlay;
}

const panelOf = (overlay: ZrtOverlay) =>
  overlay.renderRoot.querySelector<HTMLElement>('[part=overlay]')!;
/**
 * Asks the browser and not the property `open`, so it also notices a panel that stays visible
 * after the property has changed.
 */
const isShown = (overlay: ZrtOverlay) => panelOf(overlay).matches(':popover-open');
const get = (selector: string) => container.querySelector<HTMLElement>(selector)!;

/**
 * The fixed sizes make the positions predictable: a trigger of 100 × 30, content of 60 × 40, and a
 * distance of 10. The large padding leaves room for the panel on each side of the trigger.
 */
const example = (
  attributes: {
    open?: boolean;
    dir?: string;
    placement?: 'above' | 'below' | 'beside';
    alignment?: 'flush' | 'center' | 'end';
  } = {},
) => html`
  <div dir=${attributes.dir ?? 'ltr'} style="padding: 200px 300px">
    <zrt-overlay .placement=${attributes.placement ?? 'below'} .alignment=${attributes.alignment ?? 'flush'} offset="10" ?open=${attributes.open}>
      <button slot="trigger" style="width: 100px; height: 30px">Filter</button>
      <section slot="overlay" style="width: 60px; height: 40px"><button id="inside">Apply</button></section>
    </zrt-overlay>
    <button id="outside">Other</button>
  </div>
`;

// The expected values are relative to the top left corner of the trigger. Below: y = 30 + 10 = 40.
// Above: y = -(40 + 10) = -50. Centered: x = (100 - 60) / 2 = 20. Aligned at the end: x = 100 - 60
// = 40, which is also the start in right-to-left text. Beside: x = 100 + 10 = 110, or -(60 + 10) =
// -70 in right-to-left text.
test.each([
  { placement: 'below', alignment: 'flush', dir: 'ltr', expected: { x: 0, y: 40 } },
  { placement: 'below', alignment: 'center', dir: 'ltr', expected: { x: 20, y: 40 } },
  { placement: 'below', alignment: 'end', dir: 'ltr', expected: { x: 40, y: 40 } },
  { placement: 'below', alignment: 'flush', dir: 'rtl', expected: { x: 40, y: 40 } },
  { placement: 'above', alignment: 'flush', dir: 'ltr', expected: { x: 0, y: -50 } },
  { placement: 'beside', alignment: 'flush', dir: 'ltr', expected: { x: 110, y: 0 } },
  { placement: 'beside', alignment: 'flush', dir: 'rtl', expected: { x: -70, y: 0 } },
] as const)(
  'The panel is placed correctly: $placement the trigger, aligned $alignment, $dir',
  async ({ placement, alignment, dir, expected }) => {
    const overlay = await draw(example({ open: true, placement, alignment, dir }));
    // Removes padding and border, so that the panel has the size of its content.
    Object.assign(panelOf(overlay).style, { padding: 0, border: 0 });
    const trigger = get('[slot=trigger]').getBoundingClientRect();
    // Removing the padding changes the size of an open panel, so its position may need another
    // moment to settle.
    await vi.waitFor(() => {
      const { x, y } = panelOf(overlay).getBoundingClientRect();
      expect({ x: x - trigger.x, y: y - trigger.y }).toEqual(expected);
    });
  },
);

test('An overlay without content doesn’t open and fires no events', async () => {
  const events = vi.fn();
  const overlay = await draw(
    html`<zrt-overlay open @zrtEventOverlayShow=${events} @zrtEventOverlayHide=${events}><button slot="trigger">Filter</button></zrt-overlay>`,
  );
  // The page asks for an open overlay, but there is no element in the slot, so the property has to
  // go back to false.
  await expect.poll(() => overlay.open).toBe(false);
  // Waits for the update that follows the reset, so that an event fired during it would still be
  // counted.
  await overlay.updateComplete;
  expect(events).not.toHaveBeenCalled();
});

test('An overlay closes when its trigger is removed, and reports each change once', async () => {
  // Starts closed, so that the listeners are in place before the first change.
  const overlay = await draw(example());
  const events: string[] = [];
  for (const name of ['zrtEventOverlayShow', 'zrtEventOverlayHide'] as const)
    overlay.addEventListener(name, ({ type }) => events.push(type));
  overlay.open = true;
  await expect.poll(() => isShown(overlay)).toBe(true);
  // The removal fires `slotchange`, which makes the overlay update and find that it has no
  // trigger.
  get('[slot=trigger]').remove();
  await expect.poll(() => isShown(overlay)).toBe(false);
  expect(overlay.open).toBe(false);
  expect(events).toEqual(['zrtEventOverlayShow', 'zrtEventOverlayHide']);
});

// A menu is one of the popup types that `aria-haspopup` can name. A region isn't, so the general
// value "true" is expected.
test.each([
  ['menu', 'menu'],
  ['region', 'true'],
])('The trigger tells screen readers what it opens: %s', async (role, haspopup) => {
  const overlay = await draw(
    html`<zrt-overlay><button slot="trigger">Open</button><div slot="overlay" role=${role}>Content</div></zrt-overlay>`,
  );
  const trigger = get('button');
  // The attributes are set after an update of the overlay. Until then `aria-controls` is null,
  // which doesn't equal an id, not even an empty one.
  await vi.waitFor(() =>
    expect(trigger.getAttribute('aria-controls')).toBe(get('[slot=overlay]').id),
  );
  expect(trigger.ariaHasPopup).toBe(haspopup);
  expect(trigger.ariaExpanded).toBe('false');
  overlay.open = true;
  await expect.poll(() => trigger.ariaExpanded).toBe('true');
});

test('With no-aria, the attributes of the trigger don’t change', async () => {
  const overlay = await draw(
    html`<zrt-overlay no-aria open><button slot="trigger">Open</button><div slot="overlay">Content</div></zrt-overlay>`,
  );
  // Once the panel is visible, the overlay has updated, so unwanted attributes would already be
  // there.
  await expect.poll(() => isShown(overlay)).toBe(true);
  expect(get('button').getAttributeNames()).toEqual(['slot']);
});

test('A button that contains its own triggers opens and closes the overlay by key and by click', async () => {
  const overlay = await draw(html`
    <zrt-overlay id="overlay">
      <zrt-trigger-keys for="overlay" codes="Enter NumpadEnter"></zrt-trigger-keys>
      <zrt-trigger-events for="overlay" events="click touchend"></zrt-trigger-events>
      <zrt-button slot="trigger">Country</zrt-button>
      <ul slot="overlay" role="listbox" aria-label="Country"><li role="option" tabindex="0" aria-selected="true">Canada</li></ul>
    </zrt-overlay>
  `);
  get('zrt-button').focus();
  await userEvent.keyboard('{Enter}');
  // Opening must move the focus to the option. The next Enter is then pressed inside the panel and
  // not on the trigger.
  await vi.waitFor(() => expect(document.activeElement).toBe(get('li')));
  // Keys and clicks in the list must not close the panel.
  await userEvent.keyboard('{Enter}');
  await userEvent.click(get('li'));
  expect(overlay.open).toBe(true);
  await userEvent.click(get('zrt-button'));
  await expect.poll(() => isShown(overlay)).toBe(false);
  // The focus was in the list, which is now hidden, so it has to return to the trigger.
  expect(document.activeElement).toBe(get('zrt-button'));
});

/** Simulates a real touch. The browser turns it into a click, unless a listener prevents that. */
async function tap(element: Element) {
  // The test page runs in a frame that may be moved and scaled, but the touch needs coordinates of
  // the outer window. If the frame starts at x = 100 and is shown at half size, an element with
  // its center at x = 60 is touched at 100 + 60 × 0.5 = 130.
  const frame = window.frameElement!.getBoundingClientRect();
  const scale = frame.width / innerWidth;
  const { x, y, width, height } = element.getBoundingClientRect();
  const point = { x: frame.x + (x + width / 2) * scale, y: frame.y + (y + height / 2) * scale };
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point] });
  // The list is empty because no finger is left on the screen.
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}

test('A tap counts only once, although it fires both a touch and a click event', async () => {
  const overlay = await draw(html`
    <zrt-overlay id="overlay">
      <zrt-trigger-events for="overlay" events="click touchend"></zrt-trigger-events>
      <zrt-button slot="trigger">Country</zrt-button>
      <p slot="overlay">Canada</p>
    </zrt-overlay>
    <button id="outside">Other</button>
  `);
  // Counts the clicks that reach the page. The tap on the trigger must not add one, because a
  // second trigger event would close the panel again.
  const onClick = vi.fn();
  container.addEventListener('click', onClick);
  await tap(get('zrt-button'));
  await expect.poll(() => isShown(overlay)).toBe(true);
  await tap(get('p'));
  // The one click comes from the tap on the text. Waiting for it ensures that the next line checks
  // the panel after the whole tap, not in the middle of it.
  await expect.poll(() => onClick).toHaveBeenCalledOnce();
  expect(isShown(overlay)).toBe(true);
  await tap(get('#outside'));
  await expect.poll(() => isShown(overlay)).toBe(false);
});

// The last value is the element that must have the focus afterwards. Escape and a dismiss event
// give it back to the trigger. If the user has already gone to another control, the focus must
// stay there.
test.each([
  ['Escape', () => userEvent.keyboard('{Escape}'), '[slot=trigger]'],
  ['a click outside', () => userEvent.click(get('#outside')), '#outside'],
  ['a move of the focus', () => get('#outside').focus(), '#outside'],
  [
    'a dismiss event from inside',
    () => get('#inside').dispatchEvent(new Event('dismiss', { bubbles: true })),
    '[slot=trigger]',
  ],
])(
  'The overlay closes after %s, and the focus is in the right place',
  async (_, close, focused) => {
    const overlay = await draw(example());
    // Focuses the trigger before opening, as a keyboard user would, so that there is a place to
    // return to.
    get('[slot=trigger]').focus();
    overlay.open = true;
    await expect.poll(() => isShown(overlay)).toBe(true);
    // With the focus inside the panel, the test can tell whether closing moves it.
    get('#inside').focus();
    await close();
    await expect.poll(() => isShown(overlay)).toBe(false);
    expect(document.activeElement).toBe(get(focused));
  },
);

test.each([
  ['buttons', html`<button id="last">Two</button>`],
  // Tab stops only at the selected radio button.
  [
    'radio buttons',
    html`<input type="radio" name="period" aria-label="Week" checked id="last" /><input type="radio" name="period" aria-label="Month" />`,
  ],
])('With trap-focus, the Tab key stays inside the overlay, even with %s', async (_, controls) => {
  const overlay = await draw(html`
    <zrt-overlay trap-focus open>
      <button slot="trigger">Open</button>
      <section slot="overlay"><button id="first">One</button>${controls}</section>
    </zrt-overlay>
  `);
  await expect.poll(() => isShown(overlay)).toBe(true);
  // In the case with radio buttons, this is the selected one. The unselected one comes later in
  // the document, but Tab skips it, so the trap can't simply take the last control as the end.
  get('#last').focus();
  await userEvent.tab();
  expect(document.activeElement).toBe(get('#first'));
  // Going backwards from the first control must lead to the same last stop.
  await userEvent.tab({ shift: true });
  expect(document.activeElement).toBe(get('#last'));
});

// The middle of the trigger is 10 / 2 = 5 pixels from the edge that it shares with the panel. The
// corner there has a radius of 12 pixels, so the arrow has to move from 5 to 12.
test('The arrow of the overlay points to its trigger and avoids the rounded corners', async () => {
  const overlay = await draw(html`
    <div style="padding: 200px">
      <zrt-overlay open arrow offset="10">
        <button slot="trigger" style="width: 10px; padding: 0">i</button>
        <p slot="overlay" style="width: 200px; height: 50px">Text</p>
      </zrt-overlay>
    </div>
  `);
  panelOf(overlay).style.borderRadius = '12px 4px';
  const arrow = () => overlay.renderRoot.querySelector<HTMLElement>('[part=arrow]')!;
  // Closes and opens the overlay so that the arrow is placed again, now with the new corners.
  overlay.open = false;
  await overlay.updateComplete;
  overlay.open = true;
  await expect.poll(() => arrow().style.getPropertyValue('--x')).toBe('12px');
  // The panel is below its trigger, so the arrow has to stick out at the top.
  const arrowTop = arrow().getBoundingClientRect().top;
  const panelTop = panelOf(overlay).getBoundingClientRect().top;
  expect(arrowTop).toBeLessThan(panelTop);
});
