import { html, render } from 'lit';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import './keyboard-roving-tabindex';

test('The only tab stop is the focused item, or else the selected one, or else the first enabled one', async () => {
  const container = document.body.appendChild(document.createElement('div'));
  const draw = (items: string[], chosen?: string) =>
    render(
      html`
        <section>
          <zrt-keyboard-roving-tabindex hidden selector="[role=option]"></zrt-keyboard-roving-tabindex>
          ${items.map((id) => html`<p role="option" id=${id} aria-selected=${id === chosen} aria-disabled=${id === 'off'}>${id}</p>`)}
        </section>
        <button id="after">After</button>
      `,
      container,
    );
  const stops = () => [...container.querySelectorAll('[tabindex="0"]')].map(({ id }) => id);
  draw(['off', 'one', 'two', 'three']);
  await expect.poll(stops).toEqual(['one']);
  draw(['off', 'one', 'two', 'three'], 'two');
  await expect.poll(stops).toEqual(['two']);
  document.getElementById('three')!.focus();
  expect(stops()).toEqual(['three']);
  await userEvent.tab();
  expect(document.activeElement?.id).toBe('after');
  expect(stops()).toEqual(['two']);
  draw(['off', 'one'], 'two');
  await expect.poll(stops).toEqual(['one']);
});
