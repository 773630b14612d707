/*
 * Mounts a frame with one error message and a summary, and follows the toggle event between them.
 * One run starts open and the other closed, and both end with the message hidden by the button.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import '../message/message';
import '../multiple-message-summary/multiple-message-summary';
import './multiple-message';

test.each([true, false])(
  'The summary’s button shows and hides the messages, which are visible at first: %s',
  async (open) => {
    const onToggle = vi.fn();
    const container = document.body.appendChild(document.createElement('div'));
    // The listener must be there before the markup, because a summary with `open="false"` emits
    // its event as soon as it is connected.
    container.addEventListener('quonEventMultipleMessageSummaryToggle', ({ detail }) =>
      onToggle(detail),
    );
    container.innerHTML = `
    <quon-multiple-message>
      <quon-message data-variant="error"><span slot="caption">The bank account is missing</span></quon-message>
      <quon-multiple-message-summary slot="bottom-end" error="2" open=${open}></quon-multiple-message-summary>
    </quon-multiple-message>
  `;
    const message = page.getByText('The bank account is missing');
    const summary = container.querySelector('quon-multiple-message-summary')!;
    // `error="2"` gives one status with the number 2. The warning count stays 0, which renders no
    // status.
    await expect.poll(() => summary.shadowRoot!.querySelectorAll('quon-status')).toHaveLength(1);
    expect(summary.shadowRoot!.querySelector('quon-status')!.textContent).toContain('2');

    if (!open) {
      expect(onToggle).toHaveBeenCalledExactlyOnceWith({ open: false });
      await expect.element(message).not.toBeVisible();
      await page.getByRole('button', { name: 'Show messages' }).click();
    }
    await expect.element(message).toBeVisible();
    await page.getByRole('button', { name: 'Hide messages' }).click();
    await expect.element(message).not.toBeVisible();
    // The button's accessible name is "Show messages", but its visible text is only "Show".
    await expect.element(page.getByText('Show', { exact: true })).toBeVisible();
    expect(onToggle).toHaveBeenLastCalledWith({ open: false });
  },
);
