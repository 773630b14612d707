import { html, render } from 'lit';
import { expect, test } from 'vitest';
import type { FieldState, ZrtFormStatus } from './form-status';
import './form-status';

function draw(content: unknown) {
  const container = document.body.appendChild(document.createElement('div'));
  const receivedEvents: unknown[] = [];
  container.addEventListener('zrtEventFormStatusChange', ({ detail }) =>
    receivedEvents.push(detail),
  );
  render(content, container);
  const status = container.querySelector('zrt-form-status') as ZrtFormStatus;
  const reportState = (detail: FieldState) =>
    container
      .querySelector('input')!
      .dispatchEvent(new CustomEvent('zrtEventFormFieldStatusChange', { bubbles: true, detail }));
  return { container, status, receivedEvents, reportState };
}

const inside = html`<zrt-form-status><form><input aria-label="Amount" /></form></zrt-form-status><form id="other"></form>`;
const around = html`<form><zrt-form-status><input aria-label="Amount" /></zrt-form-status></form>`;

test.each<{ title: string; states: FieldState[]; classes: string; count: number }>([
  { title: 'no reports yet', states: [], classes: 'pristine', count: 0 },
  {
    title: 'an invalid and a clean field',
    states: [{ field: 'a', dirty: true, invalid: true }, { field: 'b' }],
    classes: 'dirty invalid',
    count: 1,
  },
  {
    title: 'an invalid field that was corrected',
    states: [
      { field: 'a', dirty: true, invalid: true },
      { field: 'a', invalid: false },
    ],
    classes: 'dirty valid',
    count: 2,
  },
  {
    title: 'a busy field',
    states: [
      { field: 'a', dirty: true, invalid: true },
      { field: 'b', busy: true },
    ],
    classes: 'busy',
    count: 2,
  },
  {
    title: 'the same state twice',
    states: [
      { field: 'a', dirty: true },
      { field: 'a', dirty: true },
    ],
    classes: 'dirty valid',
    count: 1,
  },
  { title: 'a field without a name', states: [{ dirty: true }], classes: 'dirty valid', count: 1 },
])('Combines the states of several fields into one: $title', async ({ states, classes, count }) => {
  const { status, receivedEvents, reportState } = draw(inside);
  states.forEach(reportState);
  await expect.poll(() => status.className).toBe(classes);
  expect(receivedEvents).toHaveLength(count);
});

test.each([
  ['in it', inside],
  ['around it', around],
])(
  'Resetting the form %s makes the status pristine, unless the reset is prevented',
  async (_, content) => {
    const { container, status, receivedEvents, reportState } = draw(content);
    const form = container.querySelector('form')!;
    reportState({ field: 'a', dirty: true });
    form.addEventListener('reset', (event) => event.preventDefault(), { once: true });
    form.reset();
    container.querySelector<HTMLFormElement>('#other')?.reset();
    await new Promise(requestAnimationFrame);
    await expect.poll(() => status.className).toBe('dirty valid');
    form.reset();
    form.reset();
    await expect.poll(() => status.className).toBe('pristine');
    expect(receivedEvents).toEqual([
      { busy: false, dirty: true, invalid: false },
      { busy: false, dirty: false, invalid: false },
    ]);
  },
);
