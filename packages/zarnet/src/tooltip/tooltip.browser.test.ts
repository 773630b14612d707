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

test('A tooltip stays open while the pointer is on its trigger or text, and closes afterwards', async () => {
  const tooltip = await draw(
    html`<zrt-tooltip><zrt-button slot="trigger">Net pay</zrt-button><b>After taxes</b></zrt-tooltip><p>Other</p>`,
  );
  await userEvent.hover(container.querySelector('zrt-button')!);
  await expect.poll(() => tooltip.open).toBe(true);
  const onPointerLeave = vi.fn();
  tooltip.addEventListener('pointerleave', onPointerLeave);
  await userEvent.hover(container.querySelector('b')!);
  expect(tooltip.open).toBe(true);
  await userEvent.hover(container.querySelector('p')!);
  await expect.poll(() => tooltip.open).toBe(false);
  expect(onPointerLeave).toHaveBeenCalled();
});

test('A tooltip opens on keyboard focus, and Escape closes it without moving the focus', async () => {
  const tooltip = await draw(
    html`<zrt-tooltip><zrt-button slot="trigger">Net pay</zrt-button>After taxes</zrt-tooltip>`,
  );
  await userEvent.tab();
  await expect.poll(() => tooltip.open).toBe(true);
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => tooltip.open).toBe(false);
  expect(document.activeElement).toBe(container.querySelector('zrt-button'));
});

test('A tooltip without a trigger gets its own button, which is described by the text', async () => {
  container.lang = 'es';
  const tooltip = await draw(html`<zrt-tooltip>Después de impuestos</zrt-tooltip>`);
  const button = page.getByRole('button', { name: 'Más información' });
  await expect.element(button).toHaveAccessibleDescription('Después de impuestos');
  await button.click();
  await expect.poll(() => tooltip.open).toBe(true);
});

test('A tap opens the tooltip, and the next tap closes it', async () => {
  const tooltip = await draw(
    html`<zrt-tooltip><zrt-button slot="trigger">Net pay</zrt-button>After taxes</zrt-tooltip>`,
  );
  const tap = () =>
    container
      .querySelector('zrt-button')!
      .dispatchEvent(new PointerEvent('click', { pointerType: 'touch', bubbles: true }));
  tap();
  expect(tooltip.open).toBe(true);
  tap();
  expect(tooltip.open).toBe(false);
});

test('A trigger that can’t be focused becomes a tab stop, and screen readers get the text', async () => {
  await draw(html`<zrt-tooltip><span slot="trigger">80.00</span>Hours <i>worked</i></zrt-tooltip>`);
  const trigger = container.querySelector('span')!;
  await expect.poll(() => trigger.ariaDescription).toBe('Hours worked');
  await userEvent.tab();
  expect(document.activeElement).toBe(trigger);
});

test('A tooltip inside a button opens when the button has the focus, and isn’t a tab stop itself', async () => {
  const tooltip = await draw(
    html`<button>Alvarez <zrt-tooltip><span slot="trigger">!</span>Clock out is missing</zrt-tooltip></button>`,
  );
  await userEvent.tab();
  expect(document.activeElement).toBe(container.querySelector('button'));
  expect(tooltip.open).toBe(true);
  await userEvent.tab();
  expect(container.contains(document.activeElement)).toBe(false);
  expect(tooltip.open).toBe(false);
});
