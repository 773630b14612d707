/*
 * Runs the behavior in a real browser, because the collapsed height and the check for cut-off text
 * depend on actual layout.
 */
import '@vandrel/zarnet/button';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import './see-more-less-behavior';

test('The button expands and collapses a long text, and is hidden if the text is short', async () => {
  document.body.innerHTML = `
    <p id="about" style="width: 200px; line-height: 20px">${'Pay dates follow your pay schedule. '.repeat(8)}</p>
    <zrt-button aria-controls="about"><quon-see-more-less-behavior></quon-see-more-less-behavior></zrt-button>
  `;
  const text = document.querySelector('p')!;
  const control = document.querySelector('zrt-button')!;
  // Three lines of 20px, from the default of `lines`.
  await expect.poll(() => text.offsetHeight).toBe(60);
  await page.getByRole('button', { name: 'See more' }).click();
  expect(text.offsetHeight).toBeGreaterThan(100);
  await page.getByRole('button', { name: 'See less' }).click();
  expect(text.offsetHeight).toBe(60);
  // These three lines are again 60px high, so the size doesn't change and only the
  // `MutationObserver` can trigger the check.
  text.innerHTML = 'One<br>two<br>three';
  await expect.poll(() => control.hidden).toBe(true);
  text.innerHTML = 'One<br>two<br>three<br>four';
  await expect.poll(() => control.hidden).toBe(false);
});
