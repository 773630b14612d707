/*
 * Clicks a control three times and compares whether the target had the attribute before each
 * click.
 */
import { html, render } from 'lit';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import './attribute-toggle';

// The button starts without the attribute, and each click flips it. The box starts checked, so the
// attribute is already there before the first click and then follows the box.
test.each([
  [
    'a button',
    html`<button id="control" aria-controls="target">Wide</button>`,
    [false, true, false],
  ],
  [
    'a checked box',
    html`<input type="checkbox" id="control" aria-controls="target" checked />`,
    [true, false, true],
  ],
])('The attribute is switched on and off by %s', async (_, control, expected) => {
  const container = document.body.appendChild(document.createElement('div'));
  render(
    html`<p id="target"></p>${control}<zrt-attribute-toggle for="control" attribute="data-wide"></zrt-attribute-toggle>`,
    container,
  );
  const states: boolean[] = [];
  for (const _press of expected) {
    // Read before the click, so the first value is the initial state.
    states.push(container.querySelector('p')!.hasAttribute('data-wide'));
    await userEvent.click(container.querySelector('#control')!);
  }
  expect(states).toEqual(expected);
});
