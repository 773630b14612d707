import { useState } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { ZrtFormField } from '../react/form-field';
import { ZrtInputContainer } from '../react/input-container';

let root: Root;
let container: HTMLElement;
let heard: unknown[];
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
  root = createRoot(container);
  heard = [];
  container.addEventListener('zrtEventFormFieldStatusChange', ({ detail }) => heard.push(detail));
  container.addEventListener('zrtEventFormFieldValidate', ({ detail, target }) =>
    heard.push([(target as Element).id, detail]),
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
  ['the page leaves alone', <input key="1" name="amount" aria-label="Amount" defaultValue="5" />],
  ['React keeps', <Controlled key="2" />],
])(
  'A field that %s is dirty while its value differs, and requests validation when the user leaves it',
  async (_, control) => {
    const input = await draw(<ZrtFormField id="field">{control}</ZrtFormField>);
    await userEvent.type(input, '0');
    await expect.poll(() => heard).toEqual([dirty]);
    await userEvent.tab();
    expect(heard).toEqual([dirty, dirty, ['field', { field: 'amount', reset: false }]]);
    heard = [];
    await userEvent.type(input, '{Backspace}');
    expect(heard).toEqual([clean]);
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
  await expect.poll(() => heard).toEqual([{ ...clean, invalid: true }]);
  select.focus();
  const lastState = () => heard.findLast((detail) => !Array.isArray(detail));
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
  heard = [];
  container.querySelector('form')!.reset();
  await expect.poll(() => heard).toEqual([clean, ['field', { field: 'amount', reset: true }]]);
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
  await expect.poll(() => heard).toEqual([{ ...clean, invalid: true }]);
  await draw(draft({ 'aria-busy': true }));
  await expect.poll(() => heard.at(-1)).toEqual({ ...clean, busy: true });
});
