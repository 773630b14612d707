import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import '../button/button';
import '../dialog/dialog';
import './dismiss-behavior';

let container: HTMLElement;
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
});

const control = (controls: string, label?: string) => html`
  <zrt-button aria-controls=${controls}><zrt-dismiss-behavior aria-label=${label ?? ''}></zrt-dismiss-behavior></zrt-button>
`;

test('Dismissing a notice hides it and moves the focus on, unless a listener prevents it', async () => {
  const veto = vi.fn((event: Event) => event.preventDefault());
  render(
    html`<div lang="es"><p id="notice">Notice ${control('notice')}</p><button id="next">Next</button></div>`,
    container,
  );
  const notice = container.querySelector<HTMLElement>('#notice')!;
  const dismissButton = page.getByRole('button', { name: 'Descartar' });
  notice.addEventListener('zrtEventDismiss', veto, { once: true });
  await dismissButton.click();
  expect(veto).toHaveBeenCalledOnce();
  expect(notice.hidden).toBe(false);
  await userEvent.keyboard('{Enter}');
  expect(notice.hidden).toBe(true);
  expect(document.activeElement?.id).toBe('next');
});

test('A dismiss button closes its dialog, or the popup around it if it controls nothing', async () => {
  const onDismiss = vi.fn();
  render(
    html`
      <zrt-dialog id="dialog" open><h2>Edit</h2>${control('dialog', 'Close the dialog')}</zrt-dialog>
      <div @dismiss=${onDismiss}>${control('Alvarez, M.', 'Remove Alvarez')}</div>
    `,
    container,
  );
  await page.getByRole('button', { name: 'Close the dialog' }).click();
  expect(container.querySelector('zrt-dialog')!.open).toBe(false);
  await page.getByRole('button', { name: 'Remove Alvarez' }).click();
  expect(onDismiss).toHaveBeenCalledOnce();
  await expect.element(page.getByRole('button', { name: 'Remove Alvarez' })).toBeVisible();
});
