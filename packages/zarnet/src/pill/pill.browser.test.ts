/*
 * Tests the pill in a real browser as a switch, as a set of states and as a plain label that can
 * be focused. Content goes through `draw` into a new container, and clicks and keys drive it. The
 * first two tests compare the details that the shared `onChange` mock returned, in order.
 */
import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import '../button/button';
import './pill';

let container: HTMLElement;
const onChange = vi.fn((event: CustomEvent) => event.detail);
beforeEach(() => {
  onChange.mockClear();
  container = document.body.appendChild(document.createElement('div'));
});

const draw = (content: unknown) => {
  render(html`<div @zrtEventPillChange=${onChange}>${content}</div>`, container);
  return container.querySelector('zrt-pill')!;
};

test('A click or the space bar toggles a switch, but Enter or a click on its button doesn’t', async () => {
  const pill = draw(html`<zrt-pill switch>Overtime <zrt-button>Remove</zrt-button></zrt-pill>`);
  await page.getByText('Overtime').click({ position: { x: 20, y: 10 } });
  await expect.element(page.getByRole('switch')).toBeChecked();
  pill.focus();
  // Enter has no effect on a switch, and the space turns it off again. The click after that
  // belongs to the slotted button, so the list ends after two values.
  await userEvent.keyboard('{Enter} ');
  await page.getByRole('button').click();
  expect(onChange.mock.results.map(({ value }) => value)).toEqual([true, false]);
});

test('The arrow keys and clicks cycle through the states of a pill, and the new state is announced', async () => {
  const pill = draw(
    html`<zrt-pill>${['a', 'b', 'c'].map((state) => html`<span data-state=${state}>State ${state}</span>`)}</zrt-pill>`,
  );
  await pill.updateComplete;
  pill.focus();
  // From a, these keys lead to c, a, c, c and a. The second End fires nothing, because the state
  // stays the same.
  await userEvent.keyboard('{ArrowUp}{ArrowDown}{End}{End}{Home}');
  // The pill finds its position by `aria-checked`, which is written during an update, so the click
  // must wait for it.
  await pill.updateComplete;
  pill.click();
  expect(onChange.mock.results.map(({ value }) => value)).toEqual(['c', 'a', 'c', 'a', 'b']);
  await expect.element(page.getByRole('alert')).toHaveTextContent('State b');
  await expect.element(page.getByRole('radio')).toHaveTextContent('State b');
  pill.disabled = true;
  await pill.updateComplete;
  pill.click();
  await userEvent.keyboard(' ');
  expect(onChange).toHaveBeenCalledTimes(5);
  expect(page.getByRole('status').elements()).toEqual([]);
});

test('A pill that can be focused can also be clicked by keyboard', async () => {
  const clicked = vi.fn();
  draw(html`<zrt-pill tabindex="0" @click=${clicked}>To do</zrt-pill>`).focus();
  await userEvent.keyboard('{Enter}');
  expect(clicked).toHaveBeenCalledOnce();
});
