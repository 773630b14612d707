import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import '../button/button';
import './expand-collapse-behavior';

let container: HTMLElement;
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
  container.lang = 'es';
});

test('Each click expands or collapses the section and fires one event', async () => {
  const onChange = vi.fn();
  render(
    html`
      <zrt-button aria-controls="section" @zrtEventExpandCollapseChange=${({ detail }: CustomEvent) => onChange(detail)}>
        <zrt-expand-collapse-behavior></zrt-expand-collapse-behavior>
      </zrt-button>
      <section id="section">Exceptions</section>
    `,
    container,
  );
  const button = page.getByRole('button', { name: 'Detalles' });
  const section = page.getByText('Exceptions');
  await expect.element(button).toHaveAttribute('aria-expanded', 'false');
  await expect.element(section).not.toBeVisible();
  await button.click();
  await expect.element(section).toBeVisible();
  await userEvent.keyboard('{Enter}');
  await expect.element(section).not.toBeVisible();
  await expect.element(button).toHaveAttribute('aria-expanded', 'false');
  expect(onChange.mock.calls).toEqual([[true], [false]]);
});

test('The section doesn’t change if a listener prevents it', async () => {
  render(
    html`
      <zrt-button @zrtEventExpandCollapseChange=${(event: Event) => event.preventDefault()}>
        <zrt-expand-collapse-behavior open data-collapse-id='row-{7}."a"'>
          <span slot="expand">Show more</span><span slot="collapse">Show less</span>
        </zrt-expand-collapse-behavior>
      </zrt-button>
      <section id='row-{7}."a"'>Hours</section>
    `,
    container,
  );
  await page.getByRole('button', { name: 'Show less' }).click();
  await expect
    .element(page.getByRole('button', { name: 'Show less', expanded: true }))
    .toBeVisible();
  await expect.element(page.getByText('Hours')).toBeVisible();
  await expect.element(page.getByText('Show more')).not.toBeVisible();
});
