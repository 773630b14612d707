import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import './progress-indicator';

test.each([
  ['130', '100', true],
  ['100', '100', true],
  ['99.5', '99.5', false],
  ['-5', '0', false],
])('A value of %s percent is shown as %s, complete: %s', async (value, shown, isComplete) => {
  document.body.innerHTML = `<quon-progress-indicator value=${value}></quon-progress-indicator>`;
  await expect
    .element(page.getByRole('progressbar', { name: `${shown}%` }))
    .toHaveAttribute('aria-valuenow', shown);
  const indicator = document.querySelector('quon-progress-indicator')!;
  expect(indicator.classList.contains('complete')).toBe(isComplete);
  expect(indicator.shadowRoot!.querySelector('[part="svg"]')!.checkVisibility()).toBe(isComplete);
});
