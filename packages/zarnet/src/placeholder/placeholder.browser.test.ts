/*
 * Tests when the hint of an empty field can be seen: it must follow the value of the field,
 * whether typed or set by script, and must give way if the field is too narrow for it.
 */
import { html, render } from 'lit';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import '../input-container/input-container';
import '../styles/tokens.css';
import './placeholder';

test('The hint is visible only while the field is empty', async () => {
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
  // Sets the value by script, as a page does after loading.
  container.querySelector('input')!.value = '2026-12-30';
  // Setting `value` fires no `input` or `change` event, so the placeholder has to notice the
  // assignment in another way.
  await expect.element(hint).not.toBeVisible();
});

// The styles keep 11em + 32px free for the date itself. At a font size of 16px that is 208px,
// which leaves 192px for the hint at 400px, but nothing at 200px.
test.each([
  ['400px', true],
  ['200px', false],
])('In a field that is %s wide, the hint is visible next to the date: %s', async (width, shows) => {
  const container = document.body.appendChild(document.createElement('div'));
  container.style.width = width;
  render(
    html`<zrt-input-container><input type="date" /><zrt-placeholder>Month, day, year</zrt-placeholder></zrt-input-container>`,
    container,
  );
  const hint = container.querySelector('zrt-placeholder')!;
  await hint.updateComplete;
  // The host has `display: contents` and therefore no box, so a range measures the text instead.
  const text = new Range();
  text.selectNodeContents(hint);
  // Hidden text wraps below the visible line of the field.
  const line = container.querySelector('input')!.getBoundingClientRect();
  expect(text.getBoundingClientRect().bottom <= line.bottom).toBe(shows);
});
