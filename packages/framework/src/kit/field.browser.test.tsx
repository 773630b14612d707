import { delay } from 'es-toolkit';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { button, draw } from '../fixtures/fixtures';
import { QelDatePicker } from './date-picker';
import { QelField } from './field';
import { QelForm } from './form';

test('A field shows its error only after the user leaves it or submits the form', async () => {
  const onDraw = vi.fn();
  const send = vi.fn();
  const root = draw(null);
  const show = (from: Date | null) =>
    root.render(
      <QelForm id="payee" onSubmit={send}>
        <QelField name="name" label="Name" required error="Enter a name.">
          {(control) => <input {...control} />}
        </QelField>
        <QelField name="rate" label="Rate" required error="Enter a rate.">
          {(control) => {
            onDraw();
            return <input {...control} />;
          }}
        </QelField>
        <QelDatePicker
          name="from"
          label="Effective date"
          required
          value={from}
          onChange={() => undefined}
        />
        <button type="submit">Save</button>
      </QelForm>,
    );
  show(null);
  const name = page.getByLabelText('Name');
  const rate = page.getByLabelText('Rate');
  const errors = () =>
    [...document.querySelectorAll('zrt-form-error')].map((error) => error.textContent);
  await name.click();
  expect(errors()).toEqual([]);
  await userEvent.tab();
  await expect.poll(errors).toEqual(['Enter a name.']);
  await expect.element(name).toHaveAccessibleDescription('Enter a name.');
  await button('Save').click();
  await expect.poll(errors).toEqual(['Enter a name.', 'Enter a rate.', 'Enter the whole date.']);
  await expect.element(name).toHaveFocus();

  show(new Date(2026, 11, 1));
  await rate.fill('24.50');
  // A name of spaces counts as empty.
  await name.fill('  ');
  await button('Save').click();
  await expect.poll(errors).toEqual(['Enter a name.']);
  expect(send).not.toHaveBeenCalled();
  await name.fill('Marisol');
  await expect.poll(errors).toEqual([]);
  await button('Save').click();
  expect(send).toHaveBeenCalledOnce();
  // React sets some attributes again at every render. If the form took that for a change, it would
  // render its fields endlessly.
  expect(onDraw.mock.calls.length).toBeLessThan(10);
});

test('A short list starts with a prompt, which doesn’t count as a choice', async () => {
  const onChange = vi.fn();
  const Payroll = () => {
    const [payroll, setPayroll] = useState('');
    onChange(payroll);
    const options = [
      [12, 'Weekly'],
      [14, 'Every {0} weeks'],
    ] as const;
    return (
      <QelForm id="payroll">
        <QelField
          name="id"
          label="Payroll"
          required
          error="Choose one."
          value={payroll}
          onChange={setPayroll}
          empty="–"
          options={options}
        />
        <button type="submit">Save</button>
      </QelForm>
    );
  };
  draw(<Payroll />);
  await button('Save').click();
  await expect.element(page.getByText('Choose one.')).toBeVisible();
  await page.getByLabelText('Payroll').selectOptions('Every {0} weeks');
  await expect.poll(() => onChange).toHaveBeenLastCalledWith('14');
  await expect.element(page.getByText('Choose one.')).not.toBeInTheDocument();
});

test('A stored code that isn’t in the list is kept, and the form can be saved', async () => {
  const send = vi.fn();
  draw(
    <QelForm id="wage" onSubmit={send}>
      <QelField
        name="wage"
        label="Wage"
        required
        value="PER_TRIP"
        onChange={() => undefined}
        empty=""
        options={[['HOURLY', 'Hourly']]}
      />
      <button type="submit">Save</button>
    </QelForm>,
  );
  await expect.element(page.getByLabelText('Wage')).toHaveValue('PER_TRIP');
  await button('Save').click();
  expect(send).toHaveBeenCalledOnce();
});

test('A user who corrects an invalid field loses none of the typed characters', async () => {
  const Rate = () => {
    const [rate, setRate] = useState('');
    return (
      <QelForm id="rate">
        <QelField
          name="rate"
          label="Rate"
          required
          error="Enter a rate."
          value={rate}
          onChange={setRate}
        />
        <button type="submit">Save</button>
      </QelForm>
    );
  };
  draw(<Rate />);
  await button('Save').click();
  await expect.element(page.getByText('Enter a rate.')).toBeVisible();
  await userEvent.keyboard('24.50');
  await expect.element(page.getByLabelText('Rate')).toHaveValue('24.50');
});

test('Pasting more text than a field allows shows a message', async () => {
  draw(
    <QelForm id="payee">
      <QelField name="name" label="Name">
        {(control) => <input {...control} defaultValue="Marisol" maxLength={10} />}
      </QelField>
    </QelForm>,
  );
  const name = page.getByLabelText('Name');
  await name.click();
  const paste = (text: string) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData('text', text);
    name
      .element()
      .dispatchEvent(
        new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }),
      );
  };
  const message = page.getByText(
    'Only 10 characters fit here, so part of what you pasted was left out.',
  );
  paste(' Al\r\n');
  await delay(50);
  await expect.element(message).not.toBeInTheDocument();
  paste(' Alvarez');
  await expect.element(message).toBeVisible();
  await userEvent.type(name, '{Backspace}');
  await expect.element(message).not.toBeInTheDocument();
});

test('Browser autocomplete is off, except in fields about the user', async () => {
  draw(
    <QelForm id="note">
      <QelField name="title" label="Title" />
      <QelField name="email" label="Your email">
        {(control) => <input {...control} autoComplete="email" />}
      </QelField>
    </QelForm>,
  );
  await expect.element(page.getByLabelText('Title')).toHaveAttribute('autocomplete', 'off');
  await expect.element(page.getByLabelText('Your email')).toHaveAttribute('autocomplete', 'email');
});
