import { html, render } from 'lit';
import { expect, test } from 'vitest';
import './form-error';

async function draw(content: unknown) {
  const container = document.body.appendChild(document.createElement('div'));
  render(content, container);
  const error = container.querySelector('zrt-form-error')!;
  await error.updateComplete;
  return error;
}

const two = { message: 'Both', inner: [{ message: 'A' }, { message: 'B', inner: [] }] };

test.each([
  [
    'its own content',
    html`<zrt-form-error .error=${two}>Enter a date.</zrt-form-error>`,
    'Enter a date.',
  ],
  [
    'the message of the error',
    html`<zrt-form-error .error=${{ message: 'A' }}></zrt-form-error>`,
    'A',
  ],
  ['the errors inside the error', html`<zrt-form-error .error=${two}></zrt-form-error>`, 'A B'],
  [
    'a default text',
    html`<zrt-form-error .error=${{ inner: [] }}></zrt-form-error>`,
    'Invalid value.',
  ],
  [
    'the default text in Spanish',
    html`<div lang="es-MX"><zrt-form-error></zrt-form-error></div>`,
    'Valor inválido.',
  ],
  [
    'its position among several errors',
    html`<zrt-form-error index="0" count="2">A</zrt-form-error>`,
    'error 1 of 2: A',
  ],
  [
    'no position that is out of range',
    html`<zrt-form-error index="2" count="2">A</zrt-form-error>`,
    'A',
  ],
])('A form error shows %s', async (_, content, expected) => {
  const error = await draw(content);
  const position = error.shadowRoot!.querySelector('.sr-only');
  const message = error.shadowRoot!.querySelector('slot')!.assignedNodes({ flatten: true });
  const texts = [position, ...message].map((node) => node?.textContent?.trim());
  expect(texts.join(' ').trim()).toBe(expected);
});

test('An alert is announced immediately, and otherwise the page’s own aria-live setting applies', async () => {
  const error = await draw(html`<zrt-form-error aria-live="polite">Enter a date.</zrt-form-error>`);
  expect(error.role).toBe(null);
  expect(error.ariaLive).toBe('polite');
  error.alert = true;
  await expect.poll(() => error.role).toBe('alert');
  expect(error.ariaLive).toBe('assertive');
  error.alert = false;
  error.ariaLive = 'polite';
  await expect.poll(() => error.role).toBe(null);
  expect(error.ariaLive).toBe('polite');
});
