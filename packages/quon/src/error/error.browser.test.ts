import '@vandrel/zarnet/button';
import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import '../retry-behavior/retry-behavior';
import './error';

const onRetry = vi.fn();
let container: HTMLElement;
beforeEach(() => {
  onRetry.mockReset();
  container = document.body.appendChild(document.createElement('div'));
});

function draw(error?: unknown, { limit = 3, lang = 'en' } = {}) {
  const view = html`
    <input aria-label="Search" />
    <quon-error lang=${lang} .error=${error}>
      <zrt-button slot="retry"><quon-retry-behavior limit=${limit} @quonEventRetry=${onRetry}></quon-retry-behavior></zrt-button>
      <p>The content</p>
    </quon-error>
  `;
  render(view, container);
}
const failure = (text = "Sorry, this info didn't load correctly.") => page.getByText(text);
const retry = () => page.getByRole('button');
const content = () => page.getByText('The content');

test('An error replaces the content, and takes the focus only if no field has it', async () => {
  draw(new Error('No answer'));
  await expect.element(failure()).toBeVisible();
  await expect.element(content()).not.toBeVisible();
  await expect.element(retry()).toHaveFocus();
  draw();
  await expect.element(content()).toBeVisible();
  container.querySelector('input')!.focus();
  draw(new Error('No answer again'));
  await expect.element(failure()).toBeVisible();
  await expect.element(page.getByLabelText('Search')).toHaveFocus();
});

test('The retry button disappears after the last retry has failed', async () => {
  const later = "This isn't working right now. Try again later.";
  draw(new Error('1'), { limit: 2 });
  await retry().click();
  draw(new Error('2'), { limit: 2 });
  await expect.element(page.getByText('retry failed')).toBeInTheDocument();
  await retry().click();
  await expect.element(failure(later)).not.toBeInTheDocument();
  await expect.element(retry()).toHaveAttribute('aria-disabled', 'true');
  draw(new Error('3'), { limit: 2 });
  await expect.element(failure(later)).toBeVisible();
  await expect.element(retry()).not.toBeInTheDocument();
  expect(onRetry).toHaveBeenCalledTimes(2);
});

test('The error message is in the language of the surrounding element', async () => {
  draw(new Error('No answer'), { lang: 'es' });
  await expect
    .element(failure('Lo sentimos, esta información no se cargó correctamente.'))
    .toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Rever' })).toBeVisible();
});
