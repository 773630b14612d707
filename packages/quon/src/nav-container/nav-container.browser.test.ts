/*
 * Checks keyboard and mouse use of a navigation container in two roles, counting the action events
 * that reach the surrounding list.
 */
import { activeElement } from '@vandrel/zarnet/component-utils';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import './nav-container';

test.each(['link', 'listitem'])(
  'With the role %s, a navigation container is one tab stop, and each click or Enter triggers it once',
  async (role) => {
    document.body.innerHTML = `
    <div role="list"><quon-nav-container role=${role} tabindex="0"><b slot="caption">Time off</b></quon-nav-container></div>
    <button>After</button>
  `;
    const onAction = vi.fn();
    document.body.firstElementChild!.addEventListener('quonEventNavContainerAction', onAction);
    await userEvent.tab();
    // With `listitem`, the host loses its `tabindex`, and the focused link is the card in its
    // shadow root.
    expect(activeElement()).toBe(page.getByRole('link', { name: 'Time off' }).element());
    await userEvent.keyboard('{Enter}');
    // With `listitem`, Enter passes the keydown listeners of both card and host, but must give one
    // event.
    expect(onAction).toHaveBeenCalledTimes(1);
    await page.getByText('Time off').click();
    expect(onAction).toHaveBeenCalledTimes(2);
    await userEvent.tab();
    await expect.element(page.getByText('After')).toHaveFocus();
  },
);
