/*
 * Puts both behaviors on one card and checks that they cooperate: the first passes clicks to the
 * check box, and the second marks the card when the box changes.
 */
import { html, render } from 'lit';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import '../selectable-behavior/selectable-behavior';
import './selection-behavior';

test('Clicking anywhere on a card toggles its checkbox once, except on another control', async () => {
  const onChange = vi.fn((event: CustomEvent<boolean>) => event.detail);
  const container = document.body.appendChild(document.createElement('div'));
  render(
    html`<div id="card" @zrtEventSelectionChange=${onChange}>
      <label><input type="checkbox" /> Dental</label> <p>Two visits a year</p> <button>Details</button>
      <zrt-selection-behavior for="card"></zrt-selection-behavior><zrt-selectable-behavior for="card"></zrt-selectable-behavior>
    </div>`,
    container,
  );
  for (const text of ['Two visits a year', 'Dental', 'Two visits a year', 'Details'])
    await page.getByText(text).click();
  // Four clicks give three changes: the text checks the box, the label unchecks it, and the text
  // checks it again. The button is a control of its own, so its click isn't passed on.
  expect(onChange.mock.results.map(({ value }) => value)).toEqual([true, false, true]);
  expect(container.querySelector('div')!.style.length).toBe(1);
});
