import { useState } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { ZrtFormField } from '../react/form-field';
import { ZrtInputContainer } from '../react/input-container';

let root: Root;
let container: HTMLElement;
let receivedEvents: unknown[];
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
  root = createRoot(container);
  receivedEvents = [];
  container.addEventListener('zrtEventFormFieldStatusChange', ({ detail }) =>
    receivedEvents.push(detail),
  );
  container.addEventListener('zrtEventFormFieldValidate', ({ detail, target }) =>
    receivedEvents.push([(target as Element).id, detail]),
  );
});
afterEach(() => root.unmount());

async function draw(content: React.ReactNode) {
  root.render(content);
  return vi.waitFor(() => {
    const control = container.querySelector<HTMLInputElement>('input, select');
    expect(control).not.toBe(null);
    return control!;
  });
}

const clean = { field: 'amount', dirty: false, busy: false, invalid: false };
const dirty = { ...clean, dirty: true };

function Controlled() {
  const [amount, setAmount] = useState('5');
  return (
    <input
      name="amount"
      aria-label="Amount"
      value={amount}
      onChange={({ target }) => setAmount(target.value)}
    />
  );
}

test.each([
  ['stores its own value', <input key="1" name="amount" aria-label="Amount" defaultValue="5" />],
  ['React controls', <Controlled key="2" />],
])(
  'A field that %s is dirty while its value differs, and requests validation when the user leaves it',
  async (_, control) => {
    const input = await draw(<ZrtFormField id="field">{control}</ZrtFormField>);
    await userEvent.type(input, '0');
    await expect.poll(() => receivedEvents).toEqual([dirty]);
    await userEvent.tab();
    expect(receivedEvents).toEqual([dirty, dirty, ['field', { field: 'amount', reset: false }]]);
    receivedEvents = [];
    await userEvent.type(input, '{Backspace}');
    expect(receivedEvents).toEqual([clean]);
  },
);

function Choice() {
  const [amount, setAmount] = useState('5');
  return (
    <select
      name="amount"
      aria-label="Amount"
      value={amount}
      onChange={({ target }) => setAmount(target.value)}
    >
      {['0', '5', '9'].map((value) => (
        <option key={value}>{value}</option>
      ))}
    </select>
  );
}

test('A select that React controls is dirty only while another option is selected', async () => {
  const field = (marks = {}) => (
    <ZrtFormField {...marks}>
      <Choice />
    </ZrtFormField>
  );
  const select = await draw(field());
  await draw(field({ 'data-invalid': true }));
  await expect.poll(() => receivedEvents).toEqual([{ ...clean, invalid: true }]);
  select.focus();
  const lastState = () => receivedEvents.findLast((detail) => !Array.isArray(detail));
  await userEvent.selectOptions(select, '9');
  await expect.poll(lastState).toEqual({ ...dirty, invalid: true });
  await userEvent.selectOptions(select, '5');
  await expect.poll(lastState).toEqual({ ...clean, invalid: true });
});

test('After a form reset, the field requests a validation that is marked as a reset', async () => {
  const input = await draw(
    <form>
      <ZrtFormField id="field" name="amount">
        <ZrtInputContainer>
          <input aria-label="Amount" defaultValue="5" />
        </ZrtInputContainer>
      </ZrtFormField>
    </form>,
  );
  await userEvent.type(input, '0');
  receivedEvents = [];
  container.querySelector('form')!.reset();
  await expect
    .poll(() => receivedEvents)
    .toEqual([clean, ['field', { field: 'amount', reset: true }]]);
});

test('A field reports when the page marks it as invalid or busy', async () => {
  const draft = (marks: object) => (
    <ZrtFormField id="group">
      <ZrtFormField id="field" {...marks}>
        <select name="amount" aria-label="Amount" />
      </ZrtFormField>
    </ZrtFormField>
  );
  await draw(draft({}));
  await draw(draft({ 'data-invalid': true }));
  await expect.poll(() => receivedEvents).toEqual([{ ...clean, invalid: true }]);
  await draw(draft({ 'aria-busy': true }));
  await expect.poll(() => receivedEvents.at(-1)).toEqual({ ...clean, busy: true });
});
