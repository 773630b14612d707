import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { delay } from 'es-toolkit';
import { autorun } from 'mobx';
import { observer } from 'mobx-react-lite';
import { StrictMode, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { UserCancellationError } from '../errors/errors';
import { button, draw } from '../fixtures/fixtures';
import { provide } from '../injector/injector';
import { QelButton } from '../kit/button';
import { QelField } from '../kit/field';
import { QelForm } from '../kit/form';
import { QelPaginationControls } from '../kit/pagination-controls';
import { VandrelMessage } from '../messages/messages';
import { PaginationService } from '../paging/paging';
import { FormManager } from './forms';

/**
 * Draws a form for a payee, with its buttons outside. `user.leaves` answers the question about
 * unsaved changes.
 */
async function payeeForm() {
  const user = { leaves: true };
  const ask = vi.fn(async () => user.leaves);
  const forms = new FormManager(ask);
  provide(FormManager, forms);
  const submit = vi.fn();
  const payees = new PaginationService(10);
  const Buttons = observer(() => (
    <button type="submit" form="payee" disabled={!forms.isDirty('payee')}>
      {forms.isValid('payee') ? 'Save' : 'Something is missing'}
    </button>
  ));
  const root = draw(
    <>
      <QelForm id="payee" onSubmit={submit}>
        <input type="search" aria-label="Find a payee" />
        <QelPaginationControls pager={payees} pageSizes={[10, 25]} />
        <input name="name" aria-label="Name" required />
        <input name="rate" aria-label="Rate" defaultValue="24.50" />
      </QelForm>
      <Buttons />
    </>,
  );
  await expect.poll(() => document.querySelector('form')).not.toBeNull();
  const field = (label: string) =>
    document.querySelector<HTMLInputElement>(`[aria-label="${label}"]`)!;
  return { forms, ask, user, submit, root, field, button: () => document.querySelector('button')! };
}

test('Submitting an invalid form sends nothing and moves the focus to the invalid field', async () => {
  const { forms, submit, field, button } = await payeeForm();
  await userEvent.type(field('Find a payee'), 'Ma');
  await userEvent.selectOptions(document.querySelector('select')!, '25');
  expect(forms.isDirty('payee')).toBe(false);
  await userEvent.type(field('Rate'), '0');
  await expect.poll(() => button().disabled).toBe(false);
  expect(button().textContent).toBe('Something is missing');
  await userEvent.click(button());
  expect(document.activeElement).toBe(field('Name'));
  expect(submit).not.toHaveBeenCalled();

  const answer = promiseWithResolvers();
  submit.mockReturnValueOnce(answer.promise);
  await userEvent.type(field('Name'), 'Marisol{Enter}{Enter}');
  expect(submit).toHaveBeenCalledOnce();
  answer.resolve();
  await answer.promise;
  await userEvent.keyboard('{Enter}');
  await userEvent.type(field('Find a payee'), '{Enter}');
  expect(submit).toHaveBeenCalledTimes(2);
  expect(button().textContent).toBe('Save');
  forms.setPristine('payee');
  await expect.poll(() => button().disabled).toBe(true);
});

test('A form controller contains the fields with their values and errors', async () => {
  const { forms, field } = await payeeForm();
  const { controls } = await forms.getFormController('payee');
  expect(Object.keys(controls)).toEqual(['name', 'rate']);
  const seenValidity: boolean[] = [];
  const stop = autorun(() => seenValidity.push(forms.isValid('payee')));
  controls['name']!.value = 'Marisol';
  controls['rate']!.setValidity('overlap', false);
  expect(controls['rate']).toMatchObject({
    value: '24.50',
    errors: { overlap: true },
    valid: false,
    dirty: false,
  });
  expect(controls['name']).toMatchObject({ errors: {}, valid: true, dirty: true });
  controls['rate']!.setValidity('overlap', true);
  forms.resetForm('payee');
  stop();
  expect(seenValidity).toEqual([false, true, false, true, false]);
  expect(field('Name').value).toBe('');
  expect(forms.isDirty('payee')).toBe(false);
});

test('Calls for a form that is still loading take effect when the form appears', async () => {
  const forms = new FormManager();
  provide(FormManager, forms);
  forms.setDirty('address');
  forms.editForm('address');
  expect(forms.isDirty('address')).toBe(false);
  expect(forms.isValid('address')).toBe(true);
  const controller = forms.getFormController('address');
  const root = draw(
    <StrictMode>
      <QelForm id="address" />
    </StrictMode>,
  );
  expect(await controller).toMatchObject({ dirty: true });
  expect(forms.isEditing('address')).toBe(true);
  root.unmount();
  await expect.poll(() => forms.isDirty('address')).toBe(false);

  // A response that arrives after its screen was closed.
  forms.setDirty('address');
  forms.forgetPendingCalls();
  draw(<QelForm id="address" />);
  expect(await forms.getFormController('address')).toMatchObject({ dirty: false });
});

test('A screen that covers another one takes over the form with the same id, and then returns it', async () => {
  const forms = new FormManager();
  provide(FormManager, forms);
  const submittedNames: string[] = [];
  const drawPerson = (name: string) =>
    draw(
      <>
        <QelForm id="person" onSubmit={() => submittedNames.push(name)} />
        <QelButton type="submit" form="person" text={`Save ${name}`} />
      </>,
    );
  drawPerson('Marisol');
  await forms.getFormController('person');
  forms.setDirty('person');
  const cover = drawPerson('Cole');
  await expect.poll(() => forms.isDirty('person')).toBe(false);
  await button('Save Cole').click();
  await expect.poll(() => submittedNames).toEqual(['Cole']);
  cover.unmount();
  await expect.poll(() => forms.isDirty('person')).toBe(true);
  await button('Save Marisol').click();
  await expect.poll(() => submittedNames).toEqual(['Cole', 'Marisol']);
});

test('Asks the user only about unsaved changes, and rejects if the user stays', async () => {
  const { forms, ask, user, field } = await payeeForm();
  await forms.dirtyPrompt(['payee', 'not here']);
  expect(ask).not.toHaveBeenCalled();
  await userEvent.type(field('Name'), 'M');
  const message = new VandrelMessage(undefined, 'Your layout is not saved.', 'WARNING');
  user.leaves = false;
  await expect(forms.dirtyPrompt('payee', message)).rejects.toThrow(UserCancellationError);
  expect(ask).toHaveBeenLastCalledWith(message, expect.any(Function));
  user.leaves = true;
  await forms.dirtyPrompt('payee');
  expect(forms.isDirty('payee')).toBe(true);
});

test('The question about unsaved changes closes by itself when they are saved', async () => {
  const forms = new FormManager();
  provide(FormManager, forms);
  draw(<QelForm id="address" />);
  await forms.getFormController('address');
  forms.setDirty('address');
  const left = [forms.dirtyPrompt('address'), forms.mayLeave()];
  // Only one question is shown, even if several callers ask.
  await expect.element(page.getByRole('dialog')).toBeVisible();
  forms.setPristine('address');
  await Promise.all(left);
  await expect.poll(() => document.querySelector('zrt-dialog')).toBeNull();
});

test('Simultaneous attempts to leave share one question and its answer', async () => {
  const forms = new FormManager();
  const answer = promiseWithResolvers();
  const prompt = vi.fn(() => answer.promise);
  forms.registerGuard('pay', { isDirty: () => true, prompt });
  const left = Promise.allSettled([forms.dirtyPrompt('pay'), forms.mayLeave()]);
  answer.reject(new UserCancellationError());
  expect((await left).map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  expect(prompt).toHaveBeenCalledOnce();
});

test('Asks about the same unsaved changes only once, unless the user has edited more', async () => {
  const { forms, ask, field } = await payeeForm();
  const discard = vi.fn(async () => true);
  forms.registerGuard('check', { isDirty: () => true, prompt: discard });
  await userEvent.type(field('Name'), 'M');
  const end = forms.startLeave();
  await forms.dirtyPrompt('payee');
  await forms.mayLeave();
  await forms.mayLeave();
  expect(ask).toHaveBeenCalledTimes(1);
  expect(discard).toHaveBeenCalledTimes(1);
  await userEvent.type(field('Name'), 'a');
  await forms.mayLeave();
  expect(ask).toHaveBeenCalledTimes(2);
  expect(discard).toHaveBeenCalledTimes(1);
  end();
  await forms.mayLeave();
  expect(ask).toHaveBeenCalledTimes(3);
  expect(discard).toHaveBeenCalledTimes(2);
});

test('A required list still accepts keyboard input after it has shown an error', async () => {
  provide(FormManager, new FormManager());
  const Kind = () => {
    const [kind, setKind] = useState('');
    const options = [
      ['SICK', 'Sick'],
      ['VACATION', 'Vacation'],
    ] as const;
    return (
      <QelForm id="time off">
        <QelField
          name="kind"
          label="Type"
          required
          error="Choose one."
          empty=""
          options={options}
          value={kind}
          onChange={setKind}
        />
      </QelForm>
    );
  };
  draw(<Kind />);
  const kind = page.getByRole('combobox');
  await expect.element(kind).toBeVisible();
  kind.element().focus();
  await userEvent.tab();
  await expect.element(page.getByText('Choose one.')).toBeVisible();
  kind.element().focus();
  await userEvent.keyboard('V');
  await expect.element(kind).toHaveValue('VACATION');
});

test('Scrolling over a number field doesn’t change its value', async () => {
  draw(
    <QelForm id="service">
      <input type="number" name="months" aria-label="Months" defaultValue="12" />
    </QelForm>,
  );
  const months = page.getByLabelText('Months');
  await months.click();
  await userEvent.wheel(months, { delta: { y: 100 } });
  await delay(200);
  await expect.element(months).toHaveValue(12);
});
