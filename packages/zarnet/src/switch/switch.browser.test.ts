import { html, render } from 'lit';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import './switch';

test('A switch turns on and off, unless it is unavailable or a listener prevents it', async () => {
  const onChange = vi.fn();
  const container = document.body.appendChild(document.createElement('div'));
  render(html`<zrt-switch @zrtEventSwitchChange=${onChange}>Text messages</zrt-switch>`, container);
  const element = container.querySelector('zrt-switch')!;
  const control = page.getByRole('switch', { name: 'Text messages' });
  await control.click();
  await expect.element(control).toBeChecked();
  onChange.mockImplementationOnce((event: Event) => event.preventDefault());
  await userEvent.keyboard(' ');
  expect(element.checked).toBe(true);
  element.ariaDisabled = 'true';
  await userEvent.keyboard(' ');
  expect(element.checked).toBe(true);
  element.ariaDisabled = null;
  element.disabled = true;
  await expect.element(control).toHaveAttribute('aria-disabled', 'true');
  element.blur();
  element.focus();
  expect(document.activeElement).not.toBe(element);
  expect(onChange.mock.calls.map(([event]) => event.detail)).toEqual([true, false]);
});
