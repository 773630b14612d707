import { html, render } from 'lit';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import '../button/button';
import './reset-behavior';

test('Each click on the button fires one reset event, even after the button was moved', async () => {
  const reset = vi.fn();
  const container = document.body.appendChild(document.createElement('div'));
  render(
    html`<div lang="es-MX" @zrtEventReset=${reset}><zrt-button><zrt-reset-behavior></zrt-reset-behavior></zrt-button><p></p></div>`,
    container,
  );
  const button = container.querySelector('zrt-button')!;
  await userEvent.click(button);
  expect(reset).toHaveBeenCalledTimes(1);
  container.querySelector('p')!.append(button);
  button.focus();
  await userEvent.keyboard('{Enter}');
  expect(reset).toHaveBeenCalledTimes(2);
  expect(container.querySelector('zrt-reset-behavior')!.shadowRoot!.textContent).toContain(
    'Borrar',
  );
});
