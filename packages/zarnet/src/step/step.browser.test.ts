import { html, render } from 'lit';
import { expect, test } from 'vitest';
import './step';

test('A step announces its status in the language of the page and marks the current step', async () => {
  const container = document.body.appendChild(document.createElement('div'));
  render(
    html`<div lang="es"><zrt-step status="active"></zrt-step><zrt-step role="tab"></zrt-step></div>`,
    container,
  );
  const [step, tab] = container.querySelectorAll('zrt-step');
  await step!.updateComplete;
  expect(step).toHaveTextContent('');
  expect(step!.shadowRoot).toHaveTextContent('activo');
  expect(step!.role).toBe('listitem');
  expect(step!.ariaCurrent).toBe('step');
  expect(tab!.role).toBe('tab');
  expect(tab!.ariaCurrent).toBe(null);
  step!.status = undefined;
  await step!.updateComplete;
  expect(step!.shadowRoot).toHaveTextContent('incompleto');
  expect(step!.ariaCurrent).toBeNull();
});
