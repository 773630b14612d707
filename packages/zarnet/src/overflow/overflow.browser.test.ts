/*
 * Clicks through a real row in the browser and reads which items are visible. Items 4 and 5 go to
 * the slot `overflow-end`, which the row renders while it is open. The ellipsis goes to
 * `overflow-end-alt`, which takes its place while the row is closed.
 */
import { html, render } from 'lit';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import '../button/button';
import '../expand-collapse-behavior/expand-collapse-behavior';
import './overflow';

test('Extra items stay hidden until the user clicks the button, unless a listener prevents it', async () => {
  const container = document.body.appendChild(document.createElement('div'));
  render(
    html`
      <zrt-overflow>
        ${[1, 2, 3, 4, 5].map((item) => html`<i slot=${item > 3 ? 'overflow-end' : ''}>${item}</i>`)}
        <i slot="overflow-end-alt">…</i>
        <zrt-button slot="end"><zrt-expand-collapse-behavior></zrt-expand-collapse-behavior></zrt-button>
      </zrt-overflow>
    `,
    container,
  );
  const button = container.querySelector('zrt-button')!;
  // An item whose slot isn't rendered has no box, so its `offsetWidth` is 0 and it drops out of
  // the text.
  const shownTexts = () =>
    [...container.querySelectorAll('i')]
      .filter(({ offsetWidth }) => offsetWidth > 0)
      .map(({ textContent }) => textContent)
      .join('');
  await expect.poll(shownTexts).toBe('123…');
  // The event reaches this outer listener after the row's own one, so the row must wait before it
  // reads `defaultPrevented`. With `once`, the later clicks go through.
  container.addEventListener('zrtEventExpandCollapseChange', (event) => event.preventDefault(), {
    once: true,
  });
  await userEvent.click(button);
  expect(shownTexts()).toBe('123…');
  await userEvent.click(button);
  await expect.poll(shownTexts).toBe('12345');
  await userEvent.click(button);
  await expect.poll(shownTexts).toBe('123…');
});
