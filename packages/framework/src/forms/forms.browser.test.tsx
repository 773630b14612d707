import { autorun } from 'mobx';
import { observer } from 'mobx-react-lite';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { UserCancellationError } from '../errors/errors';
import { provide } from '../injector/injector';
import { QelForm } from '../kit/form';
import { VandrelMessage } from '../messages/messages';
import { FormManager } from './forms';

/** A form for a payee, with its buttons outside, and a manager whose question is answered with `leaves`. */
async function payeeForm() {
  const user = { leaves: true };
  const ask = vi.fn(async () => user.leaves);
  const forms = new FormManager(ask);
  provide(FormManager, forms);
  const saved = vi.fn();
  const Buttons = observer(() => (
    <button type="submit" form="payee" disabled={!forms.isDirty('payee')}>
      {forms.isValid('payee') ? 'Save' : 'Something is missing'}
    </button>
  ));
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(
    <>
      <QelForm id="payee" onSubmit={saved}>
        <input type="search" aria-label="Find a payee" />
        <input name="name" aria-label="Name" required />
        <input name="rate" aria-label="Rate" defaultValue="24.50" />
      </QelForm>
      <Buttons />
    </>,
  );
  await vi.waitFor(() => expect(document.querySelector('form')).not.toBeNull());
  const field = (label: string) => document.querySelector<HTMLInputElement>(`[aria-label="${label}"]`)!;
  return { forms, ask, user, saved, root, field, button: () => document.querySelector('button')! };
}

test('views follow what is typed; a search is no work; an invalid form is not sent but shows where to go on', async () => {
  const { forms, saved, field, button } = await payeeForm();
  await userEvent.type(field('Find a payee'), 'Ma');
  expect(forms.isDirty('payee')).toBe(false);
  await userEvent.type(field('Rate'), '0');
  await vi.waitFor(() => expect(button().disabled).toBe(false));
  expect(button().textContent).toBe('Something is missing');
  await userEvent.click(button());
  expect(document.activeElement).toBe(field('Name'));
  expect(saved).not.toHaveBeenCalled();

  await userEvent.type(field('Name'), 'Marisol{Enter}');
  expect(saved).toHaveBeenCalledOnce();
  expect(button().textContent).toBe('Save');
  forms.setPristine('payee');
  await vi.waitFor(() => expect(button().disabled).toBe(true));
});

test('a form is known by its fields: their values, and errors of the screen’s own beside those of the browser', async () => {
  const { forms, field } = await payeeForm();
  const { controls } = await forms.getFormController('payee');
  expect(Object.keys(controls)).toEqual(['name', 'rate']);
  const seen: boolean[] = [];
  const stop = autorun(() => seen.push(forms.isValid('payee')));
  controls['name']!.value = 'Marisol';
  controls['rate']!.setValidity('overlap', false);
  expect(controls['rate']).toMatchObject({ value: '24.50', errors: { overlap: true }, valid: false, dirty: false });
  expect(controls['name']).toMatchObject({ errors: {}, valid: true, dirty: true });
  controls['rate']!.setValidity('overlap', true);
  forms.resetForm('payee');
  stop();
  expect(seen).toEqual([false, true, false, true, false]);
  expect(field('Name').value).toBe('');
  expect(forms.isDirty('payee')).toBe(false);
});

test('what a screen asks of its form while it still loads is done when the form comes', async () => {
  const forms = new FormManager();
  provide(FormManager, forms);
  forms.setDirty('address');
  forms.editForm('address');
  expect([forms.isDirty('address'), forms.isValid('address')]).toEqual([false, true]);
  const controller = forms.getFormController('address');
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(
    <StrictMode>
      <QelForm id="address" />
    </StrictMode>,
  );
  expect(await controller).toMatchObject({ dirty: true, isEditing: true });
  root.unmount();
  await vi.waitFor(() => expect(forms.isDirty('address')).toBe(false));

  // An answer that comes after its screen has gone.
  forms.setDirty('address');
  forms.forgetWishes();
  const next = createRoot(document.body.appendChild(document.createElement('div')));
  next.render(<QelForm id="address" />);
  expect(await forms.getFormController('address')).toMatchObject({ dirty: false });
});

test('a screen that covers another of its kind has the form of that name, and gives it back', async () => {
  const forms = new FormManager();
  provide(FormManager, forms);
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(<QelForm id="person" />);
  await forms.getFormController('person');
  forms.setDirty('person');
  const cover = createRoot(document.body.appendChild(document.createElement('div')));
  cover.render(<QelForm id="person" />);
  await vi.waitFor(() => expect(forms.isDirty('person')).toBe(false));
  cover.unmount();
  await vi.waitFor(() => expect(forms.isDirty('person')).toBe(true));
});

test('only unsaved work is asked about; staying rejects quietly, and leaving keeps the form as it is', async () => {
  const { forms, ask, user, field } = await payeeForm();
  await forms.dirtyPrompt(['payee', 'not here']);
  expect(ask).not.toHaveBeenCalled();
  await userEvent.type(field('Name'), 'M');
  const message = new VandrelMessage(undefined, 'Your layout is not saved.', 'WARNING');
  user.leaves = false;
  await expect(forms.dirtyPrompt('payee', message)).rejects.toThrow(UserCancellationError);
  expect(ask).toHaveBeenLastCalledWith(message);
  user.leaves = true;
  await forms.dirtyPrompt('payee');
  expect(forms.isDirty('payee')).toBe(true);
});

test('within one leave nobody is asked twice, unless they went on working', async () => {
  const { forms, ask, field } = await payeeForm();
  const discard = vi.fn(async () => true);
  forms.registerGuard('check', { isDirty: () => true, prompt: discard });
  await userEvent.type(field('Name'), 'M');
  const end = forms.startLeave();
  await forms.dirtyPrompt('payee');
  await forms.mayLeave();
  await forms.mayLeave();
  expect([ask, discard].map((question) => question.mock.calls.length)).toEqual([1, 1]);
  await userEvent.type(field('Name'), 'a');
  await forms.mayLeave();
  expect([ask, discard].map((question) => question.mock.calls.length)).toEqual([2, 1]);
  end();
  await forms.mayLeave();
  expect([ask, discard].map((question) => question.mock.calls.length)).toEqual([3, 2]);
});
