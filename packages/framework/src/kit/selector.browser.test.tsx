import axe from 'axe-core';
import { delay } from 'es-toolkit';
import { useState } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import '@vandrel/zarnet/styles/base.css';
import { ErrorHandler } from '../error-displays/error-displays';
import { FormManager } from '../forms/forms';
import { inject } from '../injector/injector';
import { QelForm } from './form';
import { type Option, openSelector, QelOptionSelector, QelProgressiveSelector } from './selector';

let root: Root;
beforeEach(() => {
  root = createRoot(document.body.appendChild(document.createElement('main')));
});
afterEach(async () => {
  root.unmount();
  await page.viewport(1440, 900);
});

const people: Option[] = Array.from({ length: 5000 }, (_, id) => ({ id, displayName: `Person ${id + 1}` }));
const option = (name: string) => page.getByRole('option', { name, exact: true });
const button = (name: string) => page.getByRole('button', { name, exact: true });
const ids = (options: readonly Option[]) => options.map(({ id }) => id);

describe.each([1440, 390])('at %i px', (width) => {
  test('several are handed over on apply only, and cancel brings the former choice back', async () => {
    await page.viewport(width, 800);
    const [applied, cancelled] = [vi.fn(), vi.fn()];
    function People() {
      const [value, setValue] = useState<readonly Option[]>([people[0]!]);
      const apply = (selection: readonly Option[]) => {
        applied(selection);
        setValue(selection);
      };
      return <QelOptionSelector header="People" multiple all options={people} value={value} onApply={apply} onCancel={cancelled} />;
    }
    root.render(<People />);
    const launcher = page.getByRole('button', { name: 'People' });
    await launcher.click();
    const search = page.getByRole('combobox');
    await expect.element(search).toHaveFocus();
    expect(document.querySelectorAll('[role=option]').length).toBeLessThan(60);
    // Once it has faded in.
    await vi.waitFor(async () => {
      const { violations } = await axe.run(document.body, { rules: { region: { enabled: false } } });
      expect(violations.map(({ id, nodes }) => `${id}: ${nodes[0]!.html}`)).toEqual([]);
    });

    await option('Person 1').click();
    await search.fill('person 4321');
    await userEvent.keyboard('{Enter}');
    await search.fill('');
    await expect.element(page.getByText('1 selected')).toBeVisible();
    await button('Cancel').click();
    await expect.element(launcher).toHaveFocus();
    expect([applied.mock.calls, cancelled.mock.calls]).toEqual([[], [[]]]);

    await userEvent.keyboard('{Enter}');
    await expect.element(option('Person 1')).toHaveAttribute('aria-selected', 'true');
    await search.fill('4321');
    await userEvent.keyboard('{Enter}');
    await button('Apply').click();
    await expect.element(launcher).toHaveFocus();
    expect(applied.mock.calls).toEqual([[[people[0], people[4320]]]]);
    expect(applied.mock.calls[0]![0][1]).toBe(people[4320]);
    await expect.element(launcher).toHaveTextContent('2 selected');

    await launcher.click();
    await userEvent.keyboard('{Escape}');
    await expect.element(launcher).toHaveFocus();
    expect(cancelled).toHaveBeenCalledTimes(2);
  });
});

test('all are chosen but those that cannot be', async () => {
  const applied = vi.fn();
  const options = [
    { id: 1, displayName: 'A' },
    { id: 2, displayName: 'B', disabled: true },
    { id: 3, displayName: 'C', disabled: true },
  ];
  root.render(<QelOptionSelector header="Offices" multiple all options={options} value={[options[1]!]} onApply={applied} />);
  await page.getByRole('button', { name: 'Offices' }).click();
  await button('Select all').click();
  await button('Deselect all').click();
  await option('C').click({ force: true });
  await button('Apply').click();
  expect(ids(applied.mock.calls[0]![0])).toEqual([2]);
});

test('a single one is handed over as it is picked, by keys alone', async () => {
  const applied = vi.fn();
  const options = ['Regular', 'Overtime', 'Sick'].map((label, id) => ({ id, label }));
  root.render(
    <>
      <QelOptionSelector header="qel.core.label.select" displayMember="label" options={options} value={[options[0]!]} onApply={applied} />
      <input aria-label="Hours" />
    </>,
  );
  await userEvent.keyboard('{Tab}{Enter}');
  await expect.element(page.getByRole('listbox', { name: 'Select' })).toHaveFocus();
  await userEvent.keyboard('{ArrowUp}{ArrowUp} ');
  expect(applied).toHaveBeenCalledExactlyOnceWith([options[1]]);
  await expect.element(page.getByRole('button', { name: 'Select: Regular' })).toHaveFocus();
  // As from any field, Tab leads on to the next one.
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('listbox', { name: 'Select' })).toHaveFocus();
  await userEvent.keyboard('{Tab}');
  await expect.element(page.getByLabelText('Hours')).toHaveFocus();
  await expect.element(page.getByRole('listbox')).not.toBeInTheDocument();
});

test('pages and searches come from elsewhere, and it opens from elsewhere', async () => {
  const calls: unknown[][] = [];
  const log =
    (name: string) =>
    (...args: unknown[]) =>
      void calls.push([name, ...args]);
  function Companies() {
    const [count, setCount] = useState(0);
    return (
      <>
        <button type="button" onClick={() => openSelector('companies')}>
          Add
        </button>
        <QelProgressiveSelector
          id="companies"
          itemType="Companies"
          launcher={null}
          multiple
          options={people.slice(0, count)}
          value={[]}
          loading={count === 0}
          hasMore={count < 40}
          errorDisplayId="companies-error"
          search={{ onSearch: log('search'), onClear: log('clear') }}
          onOpen={() => {
            log('open')();
            setTimeout(() => setCount(20));
          }}
          onLoadMore={() => setCount(40)}
          onApply={log('apply')}
          onCancel={log('cancel')}
        />
      </>
    );
  }
  root.render(<Companies />);
  await button('Add').click();
  const dialog = page.getByRole('dialog', { name: 'Companies' });
  await expect.element(option('Person 1')).toBeVisible();
  const search = page.getByRole('combobox');
  await expect.element(search).toHaveFocus();

  button('Load more').element().focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(button('Load more')).not.toBeInTheDocument();
  await expect.element(page.getByRole('listbox')).toHaveFocus();
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(option('Person 21')).toHaveAttribute('data-active');

  // A letter typed in the list goes on in the field.
  await userEvent.keyboard('bak');
  await expect.element(search).toHaveValue('bak');
  // Who types slowly searches for the first letters, too.
  await vi.waitFor(() => expect([calls[0], calls.at(-1)]).toEqual([['open'], ['search', 'bak']]));
  const searches = calls.length;
  inject(ErrorHandler).createErrorHandler('companies-error')(new Error('No answer'));
  await button('Try again').click();
  expect(calls.slice(searches)).toEqual([['search', 'bak']]);

  await button('Close').click();
  await expect.element(dialog).not.toBeInTheDocument();
  await expect.element(button('Add')).toHaveFocus();
  await vi.waitFor(() => expect(calls.slice(searches + 1)).toEqual([['cancel'], ['clear']]));
});

test('who presses Enter before the answer has come gets what is found, not what stood there before', async () => {
  const applied = vi.fn();
  const asked = vi.fn();
  function Found() {
    const [options, setOptions] = useState(people.slice(0, 3));
    const onSearch = async (text: string) => {
      await delay(100);
      asked(text);
      const isFound = text !== 'Person 7';
      if (isFound) setOptions(people.filter(({ displayName }) => displayName === text));
      return isFound;
    };
    return <QelProgressiveSelector itemType="People" options={options} value={[]} search={{ onSearch, onClear() {} }} onApply={applied} />;
  }
  root.render(<Found />);
  await button('People: Select').click();
  await expect.element(page.getByRole('combobox')).toHaveFocus();
  await userEvent.keyboard('Person 7{Enter}');
  await vi.waitFor(() => expect(asked).toHaveBeenCalledWith('Person 7'));
  await userEvent.keyboard('{Backspace}8{Enter}');
  await vi.waitFor(() => expect(applied).toHaveBeenCalledExactlyOnceWith([people[7]]));
});

test('a selector that is only just being drawn opens as soon as it is there', async () => {
  openSelector('cell');
  root.render(<QelOptionSelector id="cell" header="Shift" options={people} value={[]} onApply={() => undefined} />);
  await expect.element(page.getByRole('combobox')).toHaveFocus();
});

test('its form knows of a new choice, but not of a search for one', async () => {
  const submitted = vi.fn();
  function Form() {
    const [value, setValue] = useState<readonly Option[]>([]);
    return (
      <QelForm id="transfer" onSubmit={submitted}>
        <QelOptionSelector name="worker" header="Worker" options={people} value={value} onApply={setValue} />
      </QelForm>
    );
  }
  root.render(<Form />);
  const forms = inject(FormManager);
  await page.getByRole('button', { name: 'Worker' }).click();
  await page.getByRole('combobox').fill('person 77');
  expect(forms.isDirty('transfer')).toBe(false);
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('button', { name: 'Worker: Person 77' })).toHaveFocus();
  const { controls } = await forms.getFormController('transfer');
  expect([forms.isDirty('transfer'), controls['worker']?.value, submitted.mock.calls]).toEqual([true, '76', []]);
});
