import { html, render } from 'lit';
import { expect, test } from 'vitest';
import './notification';

test('A status reveals its text only after it is on the page, so that screen readers announce it', async () => {
  render(
    html`<zrt-notification role="status"><p slot="description">Not approved: 5</p></zrt-notification>`,
    document.body,
  );
  const note = document.querySelector('zrt-notification')!;
  await note.updateComplete;
  const isAnnounced = () => !note.querySelector('p')!.assignedSlot!.ariaHidden;
  expect(isAnnounced()).toBe(false);
  await expect.poll(isAnnounced).toBe(true);
});
