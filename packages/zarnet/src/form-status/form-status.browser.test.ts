import { html, render } from 'lit';
import { expect, test } from 'vitest';
import type { FieldState, ZrtFormStatus } from './form-status';
import './form-status';

function draw(content: unknown) {
  const container = document.body.appendChild(document.createElement('div'));
  const heard: unknown[] = [];
  container.addEventListener('zrtEventFormStatusChange', ({ detail }) => heard.push(detail));
  render(content, container);
  const status = container.querySelector('zrt-form-status') as ZrtFormStatus;
  const tell = (detail: FieldState) =>
    container
      .querySelector('input')!
      .dispatchEvent(new CustomEvent('zrtEventFormFieldStatusChange', { bubbles: true, detail }));
  return { container, status, heard, tell };
}

const inside = html`<zrt-form-status><form><input aria-label="Amount" /></form></zrt-form-status><form id="other"></form>`;
const around = html`<form><zrt-form-status><input aria-label="Amount" /></zrt-form-status></form>`;

test.each<[string, FieldState[], string, number]>([
  ['nothing yet', [], 'pristine', 0],
  [
    'one invalid and one clean',
    [{ field: 'a', dirty: true, invalid: true }, { field: 'b' }],
    'dirty invalid',
    1,
  ],
  [
    'the invalid one mended',
    [
      { field: 'a', dirty: true, invalid: true },
      { field: 'a', invalid: false },
    ],
    'dirty valid',
    2,
  ],
  [
    'one busy',
    [
      { field: 'a', dirty: true, invalid: true },
      { field: 'b', busy: true },
    ],
    'busy',
    2,
  ],
  [
    'the same twice',
    [
      { field: 'a', dirty: true },
      { field: 'a', dirty: true },
    ],
    'dirty valid',
    1,
  ],
  ['a field without a name', [{ dirty: true }], 'dirty valid', 1],
])('Combines the states of several fields into one: %s', async (_, states, classes, count) => {
  const { status, heard, tell } = draw(inside);
  states.forEach(tell);
  await expect.poll(() => status.className).toBe(classes);
  expect(heard).toHaveLength(count);
});

test.each([
  ['in it', inside],
  ['around it', around],
])(
  'Resetting the form %s makes the status pristine, unless the reset is prevented',
  async (_, content) => {
    const { container, status, heard, tell } = draw(content);
    const form = container.querySelector('form')!;
    tell({ field: 'a', dirty: true });
    form.addEventListener('reset', (event) => event.preventDefault(), { once: true });
    form.reset();
    container.querySelector<HTMLFormElement>('#other')?.reset();
    await new Promise(requestAnimationFrame);
    await expect.poll(() => status.className).toBe('dirty valid');
    form.reset();
    form.reset();
    await expect.poll(() => status.className).toBe('pristine');
    expect(heard).toEqual([
      { busy: false, dirty: true, invalid: false },
      { busy: false, dirty: false, invalid: false },
    ]);
  },
);
