import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import '../button/button';
import './tooltip';

let container: HTMLElement;
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
  container.style.padding = '200px';
});

async function draw(content: unknown) {
  render(content, container);
  const tooltip = container.querySelector('zrt-tooltip')!;
  await tooltip.updateComplete;
  return tooltip;
}

test('it shows for the pointer, also while that is on the text, and goes with it', async () => {
  const tooltip = await draw(
    html`<zrt-tooltip><zrt-button slot="trigger">Net pay</zrt-button><b>After taxes</b></zrt-tooltip><p>Other</p>`,
  );
  await userEvent.hover(container.querySelector('zrt-button')!);
  await expect.poll(() => tooltip.open).toBe(true);
  const closed = vi.fn();
  tooltip.addEventListener('pointerleave', closed);
  await userEvent.hover(container.querySelector('b')!);
  expect(tooltip.open).toBe(true);
  await userEvent.hover(container.querySelector('p')!);
  await expect.poll(() => tooltip.open).toBe(false);
  expect(closed).toHaveBeenCalled();
});

test('it shows for the keyboard, Escape hides it, and the focus stays', async () => {
  const tooltip = await draw(html`<zrt-tooltip><zrt-button slot="trigger">Net pay</zrt-button>After taxes</zrt-tooltip>`);
  await userEvent.tab();
  await expect.poll(() => tooltip.open).toBe(true);
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => tooltip.open).toBe(false);
  expect(document.activeElement).toBe(container.querySelector('zrt-button'));
});

test('without a trigger it brings its own, which is described by the text', async () => {
  container.lang = 'es';
  const tooltip = await draw(html`<zrt-tooltip>Después de impuestos</zrt-tooltip>`);
  const button = page.getByRole('button', { name: 'Más información' });
  await expect.element(button).toHaveAccessibleDescription('Después de impuestos');
  await button.click();
  await expect.poll(() => tooltip.open).toBe(true);
});

test('a tap shows it, the next one hides it', async () => {
  const tooltip = await draw(html`<zrt-tooltip><zrt-button slot="trigger">Net pay</zrt-button>After taxes</zrt-tooltip>`);
  const tap = () =>
    container.querySelector('zrt-button')!.dispatchEvent(new PointerEvent('click', { pointerType: 'touch', bubbles: true }));
  tap();
  expect(tooltip.open).toBe(true);
  tap();
  expect(tooltip.open).toBe(false);
});

test('a trigger that nobody could focus gets into the tab order, and tells the text to a screen reader', async () => {
  await draw(html`<zrt-tooltip><span slot="trigger">80.00</span>Hours <i>worked</i></zrt-tooltip>`);
  const trigger = container.querySelector('span')!;
  await expect.poll(() => trigger.ariaDescription).toBe('Hours worked');
  await userEvent.tab();
  expect(document.activeElement).toBe(trigger);
});

test('in a control, such as the button of a row, it shows with that, and is no stop of its own', async () => {
  const tooltip = await draw(html`<button>Alvarez <zrt-tooltip><span slot="trigger">!</span>Clock out is missing</zrt-tooltip></button>`);
  await userEvent.tab();
  expect(document.activeElement).toBe(container.querySelector('button'));
  expect(tooltip.open).toBe(true);
  await userEvent.tab();
  expect(container.contains(document.activeElement)).toBe(false);
  expect(tooltip.open).toBe(false);
});
