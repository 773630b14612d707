import { html, render } from 'lit';
import { expect, test } from 'vitest';
import '../button/button';
import './busy-indicator';

test('Screen readers announce when work starts and when it is complete', async () => {
  const container = document.body.appendChild(document.createElement('div'));
  render(
    html`
      <zrt-button>
        <zrt-busy-indicator><span slot="busy">In progress</span><span slot="done">Complete</span></zrt-busy-indicator> Save
      </zrt-button>
    `,
    container,
  );
  const indicator = container.querySelector('zrt-busy-indicator')!;
  const announcements: string[] = [];
  const observer = new MutationObserver((changes) => {
    for (const { target, addedNodes } of changes)
      if ((target as Element).ariaLive)
        announcements.push(...[...addedNodes].map((node) => node.textContent!));
  });
  observer.observe(document.body, { childList: true, subtree: true });
  await indicator.updateComplete;
  indicator.toggleAttribute('busy', true);
  await expect.poll(() => announcements).toEqual(['In progress']);
  expect(indicator.checkVisibility()).toBe(true);
  indicator.toggleAttribute('busy', false);
  await expect.poll(() => announcements).toEqual(['In progress', 'Complete']);
  expect(indicator.checkVisibility()).toBe(false);
  observer.disconnect();
});
