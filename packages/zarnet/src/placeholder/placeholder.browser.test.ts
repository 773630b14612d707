import { html, render } from 'lit';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import '../input-container/input-container';
import './placeholder';

test('the hint shows while the control is empty', async () => {
  const container = document.body.appendChild(document.createElement('div'));
  render(
    html`<zrt-input-container>
      <label slot="label" for="date">Check date</label><input id="date" type="date" /><zrt-placeholder>Month, day, year</zrt-placeholder>
    </zrt-input-container>`,
    container,
  );
  const hint = page.getByText('Month, day, year');
  await expect.element(hint).toBeVisible();
  await page.getByLabelText('Check date').fill('2026-12-30');
  await expect.element(hint).not.toBeVisible();
  await page.getByLabelText('Check date').fill('');
  await expect.element(hint).toBeVisible();
  // As when the page has loaded the date.
  container.querySelector('input')!.value = '2026-12-30';
  await expect.element(hint).not.toBeVisible();
});
