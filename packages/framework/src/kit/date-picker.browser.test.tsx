import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { button, draw } from '../fixtures/fixtures';
import { FormManager } from '../forms/forms';
import { inject } from '../injector/injector';
import { QelDatePicker } from './date-picker';
import { QelField } from './field';
import { QelForm } from './form';

const december = (day: number) => new Date(2026, 11, day);

test('A date is reported only when it is complete and in range, and typing isn’t interrupted', async () => {
  const onChange = vi.fn();
  let reset = () => {};
  function Form() {
    const [date, setDate] = useState<Date | null>(december(30));
    reset = () => setDate(december(1));
    const change = (next: Date | null) => {
      onChange(next);
      setDate(next);
    };
    return <QelDatePicker label="Check date" value={date} min={december(1)} onChange={change} />;
  }
  draw(<Form />);
  const field = page.getByLabelText('Check date');
  await expect.element(field).toHaveValue('2026-12-30');
  await field.click({ position: { x: 4, y: 8 } });
  await userEvent.keyboard('12152027');
  await expect.element(field).toHaveValue('2027-12-15');
  expect(onChange.mock.lastCall).toEqual([new Date(2027, 11, 15)]);
  // A year that begins with zero is still being typed, so it must not be reported.
  expect(
    onChange.mock.calls.flat().every((date) => date === null || date.getFullYear() > 2000),
  ).toBe(true);

  await field.fill('2026-11-30');
  (field.element() as HTMLElement).blur();
  expect(onChange.mock.lastCall).toEqual([null]);
  await expect.element(field).toHaveValue('2026-11-30');
  await expect.element(page.getByText('Enter December 1, 2026 or a later date.')).toBeVisible();
  await expect.element(field).toHaveAttribute('aria-invalid', 'true');

  reset();
  await expect.element(field).toHaveValue('2026-12-01');
  await field.fill('2026-12-02');
  await expect.element(field).toHaveAttribute('aria-invalid', 'false');
});

test('An error from the service appears next to the date field', async () => {
  draw(
    <QelForm id="hire" onSubmit={() => undefined}>
      <QelDatePicker
        name="hireDate"
        label="Hire date"
        value={december(1)}
        onChange={() => undefined}
      />
    </QelForm>,
  );
  await expect.element(page.getByLabelText('Hire date')).toBeVisible();
  const refusal = {
    messageId: '1',
    messageText: 'They still work elsewhere.',
    entityIdList: [{ entityKey: 'hireDate' }],
  };
  expect(inject(FormManager).refuse('hire', [refusal])).toEqual([]);
  await expect.element(page.getByText('They still work elsewhere.')).toBeVisible();
});

test('A two-digit year is invalid, and the form shows an error', async () => {
  const send = vi.fn();
  draw(
    <QelForm id="hire" onSubmit={send}>
      <QelDatePicker name="birthDate" label="Birth date" value={null} onChange={() => undefined} />
      <QelField name="hireDate" label="Hire date" error="Enter their first day.">
        {(control) => <input {...control} type="date" />}
      </QelField>
      <button type="submit">Save</button>
    </QelForm>,
  );
  for (const [name, message] of [
    ['Birth date', 'Enter the whole date.'],
    ['Hire date', 'Enter their first day.'],
  ] as const) {
    const day = page.getByLabelText(name);
    await day.click({ position: { x: 4, y: 8 } });
    await userEvent.keyboard('010427{Enter}');
    await expect.element(page.getByText(message)).toBeVisible();
    await day.fill('2027-01-04');
  }
  expect(send).not.toHaveBeenCalled();
  await button('Save').click();
  expect(send).toHaveBeenCalledOnce();
});

test('A date outside its range is accepted as soon as another field changes the range', async () => {
  const onPayday = vi.fn();
  function Form() {
    const [first, setFirst] = useState<Date | null>(december(24));
    const [payday, setPayday] = useState<Date | null>(null);
    onPayday(payday);
    return (
      <>
        <QelDatePicker label="First day" value={first} onChange={setFirst} />
        <QelDatePicker
          label="Payday"
          value={payday}
          min={first ?? undefined}
          onChange={setPayday}
        />
      </>
    );
  }
  draw(<Form />);
  const first = page.getByLabelText('First day');
  const payday = page.getByLabelText('Payday');
  await payday.fill('2026-12-22');
  await first.click();
  await expect.element(page.getByText('Enter December 24, 2026 or a later date.')).toBeVisible();
  expect(onPayday).toHaveBeenLastCalledWith(null);
  await first.fill('2026-12-04');
  await expect.element(payday).toHaveAttribute('aria-invalid', 'false');
  expect(onPayday).toHaveBeenLastCalledWith(december(22));
  await first.fill('2026-12-23');
  await expect.element(page.getByText('Enter December 23, 2026 or a later date.')).toBeVisible();
});

test('If typing is disabled, keys only open the calendar or clear the date', async () => {
  const showPicker = vi
    .spyOn(HTMLInputElement.prototype, 'showPicker')
    .mockImplementation(() => undefined);
  const onChange = vi.fn();
  draw(<QelDatePicker label="Reminder" typing={false} value={december(30)} onChange={onChange} />);
  const field = page.getByLabelText('Reminder');
  await expect.element(field).toBeVisible();
  await userEvent.tab();
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard('0101{ArrowUp}');
  expect([showPicker, onChange].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
  await userEvent.keyboard('{Enter}');
  expect(showPicker).toHaveBeenCalledOnce();
  await userEvent.keyboard('{Backspace}');
  expect(onChange).toHaveBeenCalledExactlyOnceWith(null);
});
