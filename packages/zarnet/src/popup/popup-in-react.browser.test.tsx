/*
 * Tests popups whose content and open state belong to React. The first test redraws an open menu
 * while the elements manage focus in it, and the second lets a component and the popup both change
 * the same open state. They use React differently: the first draws within `act`, while the second
 * renders freely and polls for the result.
 */
import { act, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { ZrtButton } from '../react/button';
import { ZrtFocusManager } from '../react/focus-manager';
import { ZrtMenu } from '../react/menu';
import { ZrtMenuitem } from '../react/menuitem';
import { ZrtPopup } from '../react/popup';
import { ZrtTooltip } from '../react/tooltip';

beforeEach(() => vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true));

/**
 * `act` applies the render and its effects before `draw` returns, so the page can be checked right
 * after it.
 */
function drawer() {
  const container = document.body.appendChild(document.createElement('div'));
  const root = createRoot(container);
  return { container, draw: (view: React.ReactNode) => act(() => root.render(view)) };
}

test('React can redraw, reorder and remove the content of an open popup', async () => {
  const { container, draw } = drawer();
  const view = (names: string[], trigger = 'More') => (
    <ZrtFocusManager>
      <ZrtPopup open activation="menu">
        <ZrtTooltip slot="trigger">
          <ZrtButton slot="trigger">{trigger}</ZrtButton>
          {trigger && `${trigger} actions`}
        </ZrtTooltip>
        <ZrtMenu>
          {names.map((name) => (
            <ZrtMenuitem key={name}>{name}</ZrtMenuitem>
          ))}
        </ZrtMenu>
      </ZrtPopup>
    </ZrtFocusManager>
  );
  const items = () =>
    [...container.querySelectorAll('zrt-menuitem')].map(({ textContent }) => textContent);
  draw(view(['Open', 'Copy', 'Delete']));
  // Items that aren't laid out yet can't take the focus.
  await expect.poll(() => container.querySelector('zrt-menuitem')!.offsetHeight).toBeGreaterThan(0);
  container.querySelectorAll('zrt-menuitem')[1]!.focus();
  await userEvent.keyboard('d');
  // Removes the item Copy, which was given the focus above, moves Delete to the front and adds
  // Share. The keys let React keep the elements of Delete and Open and move them, rather than
  // create new ones.
  draw(view(['Delete', 'Open', 'Share'], 'Other'));
  expect(items()).toEqual(['Delete', 'Open', 'Share']);
  // The menu must still have exactly one tab stop, even though its items changed.
  await expect
    .poll(() => [...container.querySelectorAll('[tabindex="0"]:is(zrt-menuitem)')])
    .toHaveLength(1);
  // Empties the menu and the trigger before the whole view goes. React removes nodes from the
  // parent where it put them, so this fails if an element has moved them elsewhere.
  draw(view([], ''));
  draw(null);
  expect(container.childNodes).toHaveLength(0);
});

test('A popup stays in sync with a React component that controls its open state', async () => {
  // Here the updates come from real events outside `act`, about which React would warn while the
  // flag is set.
  vi.unstubAllGlobals();
  // The state has two sources: the click handler of the button, and the events of the popup. A
  // click may reach both, and they must agree on the result.
  function Owner() {
    const [open, setOpen] = useState(false);
    return (
      <ZrtPopup
        open={open}
        onZrtEventPopupOpen={() => setOpen(true)}
        onZrtEventPopupClose={() => setOpen(false)}
      >
        <ZrtButton slot="trigger" onClick={() => setOpen(!open)}>
          {open ? 'Hide' : 'Show'}
        </ZrtButton>
        <p>Text</p>
      </ZrtPopup>
    );
  }
  const container = document.body.appendChild(document.createElement('div'));
  createRoot(container).render(<Owner />);
  await expect.poll(() => container.textContent).toContain('Show');
  for (const text of ['Hide', 'Show', 'Hide']) {
    await userEvent.click(container.querySelector('zrt-button')!);
    await expect.poll(() => container.querySelector('zrt-button')!.textContent).toBe(text);
    expect(container.querySelector('zrt-popup')!.open).toBe(text === 'Hide');
  }
  // No handler in `Owner` listens for this key, so the component learns about it only from the
  // close event of the popup.
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => container.querySelector('zrt-button')!.textContent).toBe('Show');
});
