import axe from 'axe-core';
import { useState } from 'react';
import { describe, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { button, draw } from '../fixtures/fixtures';
import { FormManager } from '../forms/forms';
import { inject } from '../injector/injector';
import { QelForm } from './form';
import { type Option, openSelector, QelOptionSelector, Selector } from './selector';

const people: Option[] = Array.from({ length: 5000 }, (_, id) => ({
  id,
  displayName: `Person ${id + 1}`,
}));
const option = (name: string) => page.getByRole('option', { name, exact: true });
const ids = (options: readonly Option[]) => options.map(({ id }) => id);

/** Draws a selector for several of 5000 people. "Person 1" is already selected. */
async function drawPeopleSelector(width: number) {
  await page.viewport(width, 800);
  const onApplied = vi.fn();
  const onCancelled = vi.fn();
  function People() {
    const [value, setValue] = useState<readonly Option[]>([people[0]!]);
    const apply = (selection: readonly Option[]) => {
      onApplied(selection);
      setValue(selection);
    };
    return (
      <QelOptionSelector
        header="People"
        multiple
        all
        options={people}
        value={value}
        onApply={apply}
        onCancel={onCancelled}
      />
    );
  }
  draw(<People />);
  return { launcher: button(/^People/), onApplied, onCancelled };
}
const searchField = () => page.getByRole('combobox');
const userFinds = async (text: string) => {
  await searchField().fill(text);
  await userEvent.keyboard('{Enter}');
};

describe.each([1440, 390])('at %i px', (width) => {
  test('A selector with thousands of options renders only the visible ones and has no accessibility violations', async () => {
    const { launcher } = await drawPeopleSelector(width);
    await launcher.click();
    await expect.element(searchField()).toHaveFocus();
    expect(document.querySelectorAll('[role=option]').length).toBeLessThan(60);
    // The check waits until the panel has faded in.
    await vi.waitFor(async () => {
      const { violations } = await axe.run(document.body, {
        rules: { region: { enabled: false } },
      });
      expect(violations.map(({ id, nodes }) => `${id}: ${nodes[0]!.html}`)).toEqual([]);
    });
  });

  test('Clicking Apply passes all selected options to the page', async () => {
    const { launcher, onApplied } = await drawPeopleSelector(width);
    await launcher.click();
    await userFinds('person 4321');
    expect(onApplied).not.toHaveBeenCalled();
    await button('Apply').click();
    await expect.element(launcher).toHaveFocus();
    await expect.element(launcher).toHaveTextContent('2 selected');
    expect(onApplied).toHaveBeenCalledOnce();
    const [first, second, ...others] = onApplied.mock.lastCall![0];
    // The page gets its own objects back, not copies.
    expect(first).toBe(people[0]);
    expect(second).toBe(people[4320]);
    expect(others).toEqual([]);
  });

  test('Cancel restores the previous selection', async () => {
    const { launcher, onApplied, onCancelled } = await drawPeopleSelector(width);
    await launcher.click();
    await option('Person 1').click();
    await userFinds('person 4321');
    await searchField().fill('');
    await expect.element(page.getByText('1 selected')).toBeVisible();
    await button('Cancel').click();
    await expect.element(launcher).toHaveFocus();
    expect(onApplied).not.toHaveBeenCalled();
    expect(onCancelled).toHaveBeenCalledOnce();

    await userEvent.keyboard('{Enter}');
    await expect.element(option('Person 1')).toHaveAttribute('aria-selected', 'true');
    await userEvent.keyboard('{Escape}');
    await expect.element(launcher).toHaveFocus();
    expect(onCancelled).toHaveBeenCalledTimes(2);
  });
});

test('Selecting or deselecting all options leaves the disabled ones unchanged', async () => {
  const onApplied = vi.fn();
  const options = [
    { id: 1, displayName: 'A' },
    { id: 2, displayName: 'B', disabled: true },
    { id: 3, displayName: 'C', disabled: true },
  ];
  draw(
    <QelOptionSelector
      header="Offices"
      multiple
      all
      options={options}
      value={[options[1]!]}
      onApply={onApplied}
    />,
  );
  await button(/^Offices/).click();
  await button('Select all').click();
  await button('Deselect all').click();
  await option('C').click({ force: true });
  await button('Apply').click();
  expect(ids(onApplied.mock.calls[0]![0])).toEqual([2]);
});

test('A user can choose a single option with the keyboard, and it is applied immediately', async () => {
  const onApplied = vi.fn();
  const options = ['Regular', 'Overtime', 'Sick'].map((label, id) => ({ id, label }));
  draw(
    <>
      <QelOptionSelector
        header="qel.core.label.select"
        displayMember="label"
        options={options}
        value={[options[0]!]}
        onApply={onApplied}
      />
      <input aria-label="Hours" />
    </>,
  );
  await userEvent.keyboard('{Tab}{Enter}');
  await expect.element(page.getByRole('listbox', { name: 'Select' })).toHaveFocus();
  await userEvent.keyboard('{ArrowUp}{ArrowUp} ');
  expect(onApplied).toHaveBeenCalledExactlyOnceWith([options[1]]);
  await expect.element(button('Select: Regular')).toHaveFocus();
  // Tab moves to the next field, as it does from any other field.
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('listbox', { name: 'Select' })).toHaveFocus();
  await userEvent.keyboard('{Tab}');
  await expect.element(page.getByLabelText('Hours')).toHaveFocus();
  await expect.element(page.getByRole('listbox')).not.toBeInTheDocument();
});

test('A selector that is told to open before it is rendered opens as soon as it appears', async () => {
  openSelector('cell');
  draw(
    <QelOptionSelector
      id="cell"
      header="Shift"
      options={people}
      value={[]}
      onApply={() => undefined}
    />,
  );
  await expect.element(page.getByRole('combobox')).toHaveFocus();
});

test('Choosing an option marks the form as changed, but searching for one doesn’t', async () => {
  const submitted = vi.fn();
  function Form() {
    const [value, setValue] = useState<readonly Option[]>([]);
    return (
      <QelForm id="transfer" onSubmit={submitted}>
        <QelOptionSelector
          name="worker"
          header="Worker"
          options={people}
          value={value}
          onApply={setValue}
        />
      </QelForm>
    );
  }
  draw(<Form />);
  const forms = inject(FormManager);
  await button(/^Worker/).click();
  await page.getByRole('combobox').fill('person 77');
  expect(forms.isDirty('transfer')).toBe(false);
  await userEvent.keyboard('{Enter}');
  await expect.element(button('Worker: Person 77')).toHaveFocus();
  const { controls } = await forms.getFormController('transfer');
  expect(forms.isDirty('transfer')).toBe(true);
  expect(controls['worker']?.value).toBe('76');
  expect(submitted.mock.calls).toEqual([]);
});

test('A tree with many nested options has a search field, even if it has only one top-level option', async () => {
  const top: Option = { id: 'all', displayName: 'Everyone', children: people.slice(0, 20) };
  draw(<QelOptionSelector header="Worker" options={[top]} value={[]} onApply={() => undefined} />);
  await button(/^Worker/).click();
  await expect.element(page.getByRole('combobox')).toHaveFocus();
});

test('Enter chooses the typed option, even if the page does the search itself', async () => {
  const onApplied = vi.fn();
  function People() {
    const [text, setText] = useState('');
    const found = people.filter(({ displayName }) => displayName!.includes(text)).slice(0, 20);
    const textOf = ({ displayName }: Option) => displayName!;
    return (
      <Selector
        header="People"
        options={found}
        value={[]}
        search={{ onSearch: setText }}
        textOf={textOf}
        onApply={onApplied}
      />
    );
  }
  draw(<People />);
  await button(/^People/).click();
  await expect.element(page.getByRole('combobox')).toHaveFocus();
  await userEvent.keyboard('Person 4321{Enter}');
  await expect.poll(() => onApplied).toHaveBeenCalledExactlyOnceWith([people[4320]]);
});
