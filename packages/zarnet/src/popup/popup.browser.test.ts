/*
 * Tests the popup in a real browser, above all as a menu with a submenu: how keys, clicks,
 * hovering and `dismiss` events open and close it, where the focus goes, and which events its
 * owner receives. Most tests draw the shared `menus` content, act on it by id, and then poll the
 * open states and the focused element, because these can change some time after the input.
 */
import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import '../button/button';
import '../menu/menu';
import '../menuitem/menuitem';
import './popup';

let container: HTMLElement;
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
});

const get = (selector: string) => container.querySelector<HTMLElement>(selector)!;
/**
 * In document order, so for `menus` the outer popup comes first: [true, false] means that only the
 * submenu is closed.
 */
const popups = () => [...container.querySelectorAll('zrt-popup')].map(({ open }) => open);
const focused = () => document.activeElement?.id;

/**
 * Waits for the first update of the popups and menus, so that they are ready for input. The cast
 * is only there to reach `updateComplete`.
 */
async function draw(content: unknown) {
  render(content, container);
  await Promise.all(
    [...container.querySelectorAll('zrt-popup, zrt-menu')].map(
      (element) => (element as HTMLElementTagNameMap['zrt-popup']).updateComplete,
    ),
  );
}

/**
 * The click listener is on the outer menu, so it also hears clicks in the submenu, which bubble up
 * to it. Only the item Custom has `data-close`.
 */
const menus = (chosen: (event: Event) => void = () => undefined) => html`
  <zrt-popup id="outer" activation="menu">
    <zrt-button slot="trigger" id="trigger">More actions</zrt-button>
    <zrt-menu @click=${chosen}>
      <zrt-menuitem id="open">Open</zrt-menuitem>
      <zrt-popup id="inner" activation="submenu" placement="beside">
        <zrt-menuitem slot="trigger" id="add">Add to set</zrt-menuitem>
        <zrt-menu>
          <zrt-menuitem id="default">Default</zrt-menuitem>
          <zrt-menuitem id="custom" data-close>Custom</zrt-menuitem>
        </zrt-menu>
      </zrt-popup>
      <zrt-menuitem id="delete" data-destructive>Delete</zrt-menuitem>
    </zrt-menu>
  </zrt-popup>
  <button id="outside">Other</button>
`;

test('The keyboard opens a menu and its submenus, and returns to the button', async () => {
  // The mouse pointer is still where the previous test left it, possibly on a submenu.
  container.style.pointerEvents = 'none';
  await draw(menus());
  await userEvent.tab();
  // Each key starts from the focus that the previous one left. The arrow down wraps around at the
  // end of both menus, from Custom to Default and from Delete to Open. The arrow left and the
  // first Escape go back one level, to the item that opened the submenu, and the second Escape
  // leaves the whole menu.
  for (const [key, expected] of [
    ['{ArrowDown}', 'open'],
    ['{ArrowDown}', 'add'],
    ['{ArrowRight}', 'default'],
    ['{ArrowDown}', 'custom'],
    ['{ArrowDown}', 'default'],
    ['{ArrowLeft}', 'add'],
    ['{Enter}', 'default'],
    ['{Escape}', 'add'],
    ['{End}', 'delete'],
    ['{ArrowDown}', 'open'],
    ['{Escape}', 'trigger'],
    ['{Enter}', 'open'],
  ] as const) {
    await userEvent.keyboard(key);
    // The key is part of the comparison, so that a failure shows at which step it happened.
    await expect.poll(() => [key, focused()]).toEqual([key, expected]);
  }
  // Tab closes both levels, and the focus moves on to the next element instead of returning to the
  // button.
  await userEvent.tab();
  await expect.poll(popups).toEqual([false, false]);
  expect(focused()).toBe('outside');
});

test('In a right-to-left layout, the left arrow key opens a submenu on the left', async () => {
  container.dir = 'rtl';
  await draw(menus());
  // Opens the menu without its button, by the attribute alone.
  get('#outer').setAttribute('open', '');
  await expect.poll(() => get('#add').offsetWidth).toBeGreaterThan(0);
  get('#add').focus();
  await userEvent.keyboard('{ArrowLeft}');
  await expect.poll(focused).toBe('default');
  // The submenu must end where its trigger begins, or further left.
  expect(get('#default').getBoundingClientRect().right).toBeLessThanOrEqual(
    get('#add').getBoundingClientRect().left,
  );
  // The arrow keys swap their roles, so the right one goes back.
  await userEvent.keyboard('{ArrowRight}');
  await expect.poll(focused).toBe('add');
});

test('Choosing an item fires one click, and a dismiss closes the whole menu and returns the focus', async () => {
  // Answers each click as a page might, with a `dismiss` event from the clicked item that bubbles
  // up to the popups.
  const onClick = vi.fn(({ target }: Event) =>
    target!.dispatchEvent(new Event('dismiss', { bubbles: true })),
  );
  await draw(menus(onClick));
  await userEvent.click(get('#trigger'));
  await expect.poll(focused).toBe('open');
  // Opening a submenu doesn't close the menu.
  await userEvent.click(get('#add'));
  await expect.poll(focused).toBe('default');
  await userEvent.keyboard('{Enter}');
  // The event came from the submenu, but the menu around it must close as well.
  await expect.poll(popups).toEqual([false, false]);
  expect(focused()).toBe('trigger');
  // One entry for the mouse click and one for Enter: the key must not cause a second click, and
  // opening the submenu counts as a click on its trigger.
  expect(onClick.mock.calls.map(([{ target }]) => (target as Element).id)).toEqual([
    'add',
    'default',
  ]);
});

test('Only menu items that are marked for it close the menu by themselves', async () => {
  await draw(menus());
  await userEvent.click(get('#trigger'));
  await userEvent.click(get('#open'));
  // Open has no `data-close`, so the menu is still there after the click, and hovering is enough
  // to open the submenu.
  await userEvent.hover(get('#add'));
  await expect.poll(popups).toEqual([true, true]);
  await userEvent.click(get('#custom'));
  await expect.poll(popups).toEqual([false, false]);
});

test('A dismiss event closes only the nearest popup, even if it is sent again', async () => {
  await draw(html`
    <zrt-popup open>
      <zrt-button slot="trigger">Filter</zrt-button>
      <section>
        <zrt-popup open><zrt-button slot="trigger">Period</zrt-button><p id="inside">This year</p></zrt-popup>
        <p id="between"></p>
      </section>
    </zrt-popup>
  `);
  const dismiss = (selector: string) =>
    get(selector).dispatchEvent(new Event('dismiss', { bubbles: true }));
  dismiss('#inside');
  await expect.poll(popups).toEqual([true, false]);
  // The inner popup is closed now, but its content is still in the page. The same event must not
  // pass on to the outer popup.
  dismiss('#inside');
  expect(popups()).toEqual([true, false]);
  // This element is in the outer popup but not in the inner one, so the outer popup is the
  // nearest.
  dismiss('#between');
  expect(popups()).toEqual([false, false]);
});

test('The owner of a popup receives its open and close events, but not those of its submenus', async () => {
  const events: string[] = [];
  const log = ({ type }: Event) => events.push(type);
  // The listeners are on an element around the popup, where events from the submenu would show up
  // too if they got that far.
  await draw(html`<div @zrtEventPopupOpen=${log} @zrtEventPopupClose=${log}>${menus()}</div>`);
  const outer = container.querySelector('zrt-popup')!;
  outer.show();
  await expect.poll(() => events).toEqual(['zrtEventPopupOpen']);
  await userEvent.click(get('#add'));
  await expect.poll(popups).toEqual([true, true]);
  // Closes the submenu along with the menu, but the owner still receives a single close event.
  outer.close();
  await expect.poll(() => events).toEqual(['zrtEventPopupOpen', 'zrtEventPopupClose']);
  expect(popups()).toEqual([false, false]);
});

test('The button closes the popup again, even if its click handler opens it', async () => {
  const show = () => container.querySelector('zrt-popup')!.show();
  await draw(
    html`<zrt-popup activation="menu"><zrt-button slot="trigger" @click=${show}>More</zrt-button><zrt-menu><zrt-menuitem>Open</zrt-menuitem></zrt-menu></zrt-popup>`,
  );
  // The handler calls `show` on every click, also on the second one, which must close the popup
  // nevertheless.
  for (const open of [true, false, true]) {
    await userEvent.click(get('zrt-button'));
    await expect.poll(popups).toEqual([open]);
  }
});

test('A prevented click or an unavailable button doesn’t open the popup', async () => {
  const prevent = (event: Event) => event.preventDefault();
  const nextTask = vi.fn();
  await draw(html`
    <zrt-popup><zrt-button slot="trigger" id="prevented" @click=${prevent}>More</zrt-button><p>Text</p></zrt-popup>
    <zrt-popup><zrt-button slot="trigger" id="unavailable" aria-disabled="true">More</zrt-button><p>Text</p></zrt-popup>
  `);
  get('#prevented').click();
  get('#unavailable').click();
  // The popup could also open a moment after the click. This timer starts after both clicks, so
  // the check comes in a later task and would notice that.
  setTimeout(nextTask);
  await expect.poll(() => nextTask).toHaveBeenCalled();
  expect(popups()).toEqual([false, false]);
});

test('Escape closes the popup, but not the dialog around it', async () => {
  await draw(
    html`<dialog><zrt-popup><zrt-button slot="trigger">Filter</zrt-button><input id="name" aria-label="Name" /></zrt-popup></dialog>`,
  );
  const dialog = container.querySelector('dialog')!;
  // A modal dialog closes on Escape by default, so it stays open only if the popup keeps the key
  // from it.
  dialog.showModal();
  await userEvent.click(get('zrt-button'));
  // Opening the popup moves the focus to its first field, so Escape is pressed inside the popup.
  await expect.poll(focused).toBe('name');
  await userEvent.keyboard('{Escape}');
  await expect.poll(popups).toEqual([false]);
  expect(dialog.open).toBe(true);
  expect(document.activeElement).toBe(get('zrt-button'));
});
