import { html, render } from 'lit';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import './field-generator';

test('The values of generated fields belong to the form around them', async () => {
  const container = document.body.appendChild(document.createElement('div'));
  const fields = [
    { name: 'name', label: 'Name' },
    { name: 'start', label: 'First day', type: 'date', value: '2025-12-07' },
  ];
  render(
    html`<form><zrt-field-generator .fields=${fields}></zrt-field-generator></form>`,
    container,
  );
  const form = container.querySelector('form')!;
  const entered = () => Object.fromEntries(new FormData(form));
  await page.getByLabelText('Name').fill('Cole');
  expect(entered()).toEqual({ name: 'Cole', start: '2025-12-07' });
  form.reset();
  await expect.poll(entered).toEqual({ name: '', start: '2025-12-07' });
});
