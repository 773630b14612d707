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

test('it hides what its button controls and passes the focus on, unless a listener does it its own way', async () => {
  const veto = vi.fn((event: Event) => event.preventDefault());
  render(html`<div lang="es"><p id="notice">Notice ${control('notice')}</p><button id="next">Next</button></div>`, container);
  const notice = container.querySelector<HTMLElement>('#notice')!;
  const found = page.getByRole('button', { name: 'Descartar' });
  notice.addEventListener('zrtEventDismiss', veto, { once: true });
  await found.click();
  expect(veto).toHaveBeenCalledOnce();
  expect(notice.hidden).toBe(false);
  await userEvent.keyboard('{Enter}');
  expect(notice.hidden).toBe(true);
  expect(document.activeElement?.id).toBe('next');
});

test('a dialog closes, and a button that controls nothing closes the popup around it', async () => {
  const dismissed = vi.fn();
  render(
    html`
      <zrt-dialog id="dialog" open><h2>Edit</h2>${control('dialog', 'Close the dialog')}</zrt-dialog>
      <div @dismiss=${dismissed}>${control('Alvarez, M.', 'Remove Alvarez')}</div>
    `,
    container,
  );
  await page.getByRole('button', { name: 'Close the dialog' }).click();
  expect(container.querySelector('zrt-dialog')!.open).toBe(false);
  await page.getByRole('button', { name: 'Remove Alvarez' }).click();
  expect(dismissed).toHaveBeenCalledOnce();
  await expect.element(page.getByRole('button', { name: 'Remove Alvarez' })).toBeVisible();
});
