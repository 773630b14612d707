import { html, render } from 'lit';
import { expect, test } from 'vitest';
import './file';

test.each([
  ['pdf', 'PDF'],
  ['exe', ''],
  ['PDF', ''],
  ['constructor', ''],
])('The file icon for %s has the label "%s"', async (icon, label) => {
  const container = document.body.appendChild(document.createElement('div'));
  render(html`<zrt-file icon="csv"></zrt-file>`, container);
  const file = container.querySelector('zrt-file')!;
  await file.updateComplete;
  file.icon = icon;
  await file.updateComplete;
  expect(file.shadowRoot!.querySelector('svg')!.textContent).toBe(label);
});
