import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import '../menu/menu';
import '../popup/popup';
import './menuitem';

let container: HTMLElement;
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
});

function draw(content: unknown) {
  render(content, container);
  return container.querySelector('zrt-menuitem')!;
}

test.each([
  [
    html`<zrt-menuitem>Edit</zrt-menuitem>`,
    { role: 'menuitem', tabindex: '0', 'aria-disabled': null },
  ],
  [
    html`<zrt-menuitem disabled>Edit</zrt-menuitem>`,
    { role: 'menuitem', tabindex: '-1', 'aria-disabled': 'true' },
  ],
  [
    html`<zrt-menuitem disabled tabindex="0" role="button">Edit</zrt-menuitem>`,
    { role: 'button', tabindex: '0', 'aria-disabled': 'true' },
  ],
  [
    html`<zrt-menuitem aria-disabled="true">Edit</zrt-menuitem>`,
    { role: 'menuitem', tabindex: '0', 'aria-disabled': 'true' },
  ],
])(
  'A menu item sets its role and state, but keeps attributes that the page has set (case %#)',
  async (content, expected) => {
    const item = draw(content);
    await item.updateComplete;
    expect(
      Object.fromEntries(Object.keys(expected).map((name) => [name, item.getAttribute(name)])),
    ).toEqual(expected);
  },
);

test('A disabled menu item can’t be chosen until it is enabled', async () => {
  const onClick = vi.fn();
  const item = draw(
    html`<zrt-menuitem disabled tabindex="0" @click=${onClick}>Edit</zrt-menuitem>`,
  );
  item.click();
  item.focus();
  await userEvent.keyboard('{Enter}');
  expect(onClick).not.toHaveBeenCalled();
  item.disabled = false;
  await item.updateComplete;
  expect(item.ariaDisabled).toBeNull();
  await userEvent.keyboard('{Enter}');
  expect(onClick).toHaveBeenCalledOnce();
});

test('A key that was already handled inside a menu item doesn’t choose the item', async () => {
  const onClick = vi.fn();
  const item = draw(html`<zrt-menuitem @click=${onClick}>Edit</zrt-menuitem>`);
  item.addEventListener('keydown', (event) => event.preventDefault(), {
    capture: true,
    once: true,
  });
  item.focus();
  await userEvent.keyboard('{Enter}');
  expect(onClick).not.toHaveBeenCalled();
  await userEvent.keyboard('[Space]');
  expect(onClick).toHaveBeenCalledOnce();
});

test.each([
  { role: 'menu', slot: 'trigger', drawing: 'M7.5' },
  { role: 'menubar', slot: 'trigger', drawing: 'M5.5' },
  { role: 'menu', slot: '', drawing: undefined },
])(
  'A menu item in a $role, in the slot "$slot", shows an arrow only if it opens a submenu',
  async ({ role, slot, drawing }) => {
    const item = draw(
      html`<zrt-menu role=${role}><zrt-popup activation="submenu"><zrt-menuitem slot=${slot}>Add</zrt-menuitem></zrt-popup></zrt-menu>`,
    );
    await item.updateComplete;
    expect(item.renderRoot.querySelector('path')?.getAttribute('d')?.slice(0, 4)).toBe(drawing);
  },
);

test('In a menu bar, the left and right arrow keys move, and the down arrow key opens a submenu', async () => {
  const item = draw(html`
    <zrt-menu role="menubar" aria-label="View">
      <zrt-menuitem>Day</zrt-menuitem>
      <zrt-popup activation="submenu"><zrt-menuitem slot="trigger">Range</zrt-menuitem><zrt-menu><zrt-menuitem id="week">Week</zrt-menuitem></zrt-menu></zrt-popup>
    </zrt-menu>
  `);
  await container.querySelector('zrt-menu')!.updateComplete;
  item.focus();
  await userEvent.keyboard('{ArrowRight}');
  expect(document.activeElement?.textContent).toBe('Range');
  await userEvent.keyboard('{ArrowDown}');
  await expect.poll(() => document.activeElement?.id).toBe('week');
});
