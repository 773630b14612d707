/*
 * Drives the autocomplete with typing, clicks and keys. Each test draws its own field, and
 * `suggest` plays the part of the page that delivers suggestions. Being open isn't enough to show
 * the panel: it stays invisible until the list has a height.
 */
import { html, render } from 'lit';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import '../trigger-events/trigger-events';
import './autocomplete';

async function draw({ disabled = false } = {}) {
  const container = document.body.appendChild(document.createElement('div'));
  // Each button dismisses itself when chosen. The event has to bubble to reach the autocomplete
  // around it.
  const suggest = (names: string[]) =>
    render(
      names.map(
        (name) => html`
          <button @click=${({ target }: Event) => target!.dispatchEvent(new Event('dismiss', { bubbles: true }))}>${name}</button>
        `,
      ),
      container.querySelector('p')!,
    );
  // The paragraph has no margin, because a margin would give the section a height and an empty
  // list would count as filled.
  render(
    html`<zrt-autocomplete aria-disabled=${disabled}>
      <input id="search" type="search" aria-label="Search" />
      <section slot="overlay"><zrt-trigger-events for="search" events="click" no-focus></zrt-trigger-events><p style="margin: 0"></p></section>
    </zrt-autocomplete>`,
    container,
  );
  const element = container.querySelector('zrt-autocomplete')!;
  await element.updateComplete;
  return { element, suggest, input: page.getByLabelText('Search') };
}

const suggestion = () => page.getByRole('button', { name: 'First aid' });

test('Suggestions appear when there are any, and can be chosen by keyboard', async () => {
  const { element, suggest, input } = await draw();
  await input.fill('f');
  expect(element.open).toBe(true);
  // The list is open but still empty, so the panel is invisible and nothing is announced.
  expect(suggestion().query()).toBeNull();
  await expect.element(page.getByRole('status')).toHaveTextContent('');
  suggest(['First aid', 'Fire safety']);
  await expect.element(suggestion()).toBeVisible();
  await expect.element(page.getByRole('status')).toHaveTextContent('down arrow');
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(suggestion()).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  await expect.element(input).toHaveFocus();
  expect(element.open).toBe(false);
  // The choice closed the list, so the first press only opens it again and the second one moves
  // the focus.
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(suggestion()).toBeVisible();
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(suggestion()).toHaveFocus();
});

test('Clicking the field shows the suggestions, and Escape closes them but keeps the text', async () => {
  const { element, suggest, input } = await draw();
  await input.fill('f');
  suggest(['First aid']);
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => suggestion().query()).toBeNull();
  await expect.element(input).toHaveValue('f');
  // The click is repeated, because directly after closing, the same click doesn't open the list
  // again.
  await vi.waitFor(async () => {
    await input.click();
    expect(element.open).toBe(true);
  });
  // Clicks once more while the list is open, to show that a click on the field never closes it.
  await input.click();
  await expect.element(suggestion()).toBeVisible();
  await expect.element(input).toHaveFocus();
});

test('A disabled field shows no suggestions', async () => {
  const { element, input } = await draw({ disabled: true });
  // `force` clicks without waiting for the field to count as enabled.
  await input.click({ force: true });
  await userEvent.keyboard('f{ArrowDown}');
  await expect.element(input).toHaveValue('f');
  expect(element.open).toBe(false);
});
