/*
 * Checks which icon slot is visible and which color it has, both for a variant set on the element
 * and for a status taken from an element around it. Everything goes through `shows`, which retries
 * until rendering has caught up.
 */
import { html, render } from 'lit';
import { expect, test, vi } from 'vitest';
import './status-indication';

const container = () => document.body.appendChild(document.createElement('div'));

async function shows(element: Element, slot: string, color: string) {
  await vi.waitFor(() => {
    const slots = [...element.shadowRoot!.querySelectorAll('slot')].filter(({ hidden }) => !hidden);
    expect(slots.map(({ name }) => name)).toEqual([slot]);
    // The probe resolves the color variable to a computed value, because the computed color of the
    // slot can't be compared with a variable name.
    const probe = document.body.appendChild(document.createElement('i'));
    probe.style.color = `var(--zrt-${color})`;
    expect(getComputedStyle(slots[0]!).color).toBe(getComputedStyle(probe).color);
    probe.remove();
  });
}

test('Shows the icon and color of its variant, and updates when the variant changes', async () => {
  const place = container();
  const draw = (variant: string) =>
    render(
      html`<zrt-status-indication variant=${variant}><b slot="warning">!</b></zrt-status-indication>`,
      place,
    );
  draw('warning');
  const element = place.firstElementChild!;
  await shows(element, 'warning', 'attention');
  expect(element.querySelector('b')!.checkVisibility()).toBe(true);
  draw('success');
  await shows(element, 'success', 'affirmative');
  // The custom icon is still in the page, but its slot is hidden now, so it isn't rendered.
  expect(element.querySelector('b')!.checkVisibility()).toBe(false);
  // No slot is named after this value, so the unnamed fallback slot and the default color apply.
  draw('paid');
  await shows(element, '', 'ink-3');
});

test.each([
  { status: 'issue', slot: 'issue', color: 'critical' },
  { status: 'paid', slot: '', color: 'ink-3' },
])(
  'Without a variant, the icon follows the status of the surrounding element: "$status"',
  async ({ status, slot, color }) => {
    const place = container();
    render(
      html`<section data-status=${status}><p><zrt-status-indication></zrt-status-indication></p></section>`,
      place,
    );
    // For "paid" the search for a known status finds nothing, so the variant stays undefined and
    // the dot is shown.
    await shows(place.querySelector('zrt-status-indication')!, slot, color);
  },
);
