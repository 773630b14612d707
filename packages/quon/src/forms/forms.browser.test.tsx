import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { matches } from '@vandrel/core/validators';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtFormField } from '@vandrel/zarnet/react/form-field';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { type ReactNode, useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { draw } from '../hooks/fixture';
import { type FormSchema, useAgnosticForm } from './forms';

const onValid = vi.fn();
const onInvalid = vi.fn();
let state: ReturnType<typeof useAgnosticForm>[1];
let validate: ReturnType<typeof useAgnosticForm>[2];
beforeEach(() => void vi.resetAllMocks());

const Field = ({ name, children }: { name: string; children: ReactNode }) => (
  <ZrtFormField>
    <ZrtInputContainer>
      <label slot="label" htmlFor={name}>
        {name}
      </label>
      {children}
    </ZrtInputContainer>
  </ZrtFormField>
);

function Form({ schema }: { schema?: FormSchema }) {
  const [form, latestState, latestValidate] = useAgnosticForm(schema);
  const [isHinted, setIsHinted] = useState(false);
  state = latestState;
  validate = latestValidate;
  return (
    <form aria-label="Contact" {...form(onValid, onInvalid)}>
      <Field name="name">
        <input id="name" name="name" defaultValue="Ann" required />
      </Field>
      <Field name="phone">
        <input id="phone" name="phone" />
        {isHinted && <ZrtFormError slot="error">Ask her</ZrtFormError>}
      </Field>
      <input aria-label="search" />
      <input type="checkbox" name="days" value="mon" aria-label="mon" defaultChecked />
      <input type="checkbox" name="days" value="tue" aria-label="tue" />
      <input type="file" name="photo" aria-label="photo" />
      <button type="submit">Save</button>
      <button type="reset">Undo</button>
      <button type="button" onClick={() => setIsHinted(!isHinted)}>
        Hint
      </button>
    </form>
  );
}

const digits: FormSchema = {
  inputs: { phone: matches(/^\d*$/, 'Only digits'), removed: matches(/x/, 'Never asked') },
};
const press = (name: string) => page.getByRole('button', { name }).click();
const field = (name: string) => page.getByRole('textbox', { name });
const errors = () =>
  [...document.querySelectorAll('zrt-form-error')].map(
    ({ error, textContent }) => error?.message ?? textContent,
  );
const clean = { busy: false, dirty: false, invalid: false };
async function enter(name: string, text: string) {
  await userEvent.fill(field(name), text);
  await userEvent.tab();
}

test('Submitting a valid form passes on its data', async () => {
  const { end } = draw(<Form schema={digits} />);
  await press('Save');
  await expect
    .poll(() => onValid)
    .toHaveBeenCalledExactlyOnceWith({ name: 'Ann', phone: '', days: ['mon'] });
  expect(state).toEqual(clean);
  end();
});

test('An invalid form shows each error once, and becomes valid when the user corrects it', async () => {
  const { end } = draw(<Form schema={digits} />);
  await enter('phone', 'none');
  await expect.poll(() => state).toEqual({ busy: false, dirty: true, invalid: true });
  await enter('name', '');
  await expect.poll(errors).toEqual(['Fill in this field.', 'Only digits']);
  await press('Save');
  await expect.poll(() => onInvalid).toHaveBeenCalledOnce();
  expect(onInvalid.mock.calls[0]![0]).toMatchObject([
    { property: 'name' },
    { property: 'phone', proposed: 'none' },
  ]);
  expect(errors()).toHaveLength(2);
  await expect.element(field('name')).toHaveFocus();
  const phone = field('phone').element();
  expect(document.getElementById(phone.getAttribute('aria-errormessage')!)).toMatchObject({
    ariaLive: 'polite',
    index: 1,
    count: 2,
  });

  await enter('name', 'Omar');
  await expect.poll(errors).toEqual(['Only digits']);
  // The press on the button takes the focus from the field. The new error message must not move the
  // button before the click ends.
  await userEvent.fill(field('phone'), '555');
  await press('Save');
  await expect.poll(() => onValid).toHaveBeenCalledOnce();
  expect(errors()).toEqual([]);
  expect(document.querySelector('[data-invalid], [aria-invalid]')).toBeNull();
  end();
});

test('Input in a search field doesn’t make unsaved changes look saved', async () => {
  const { end } = draw(<Form />);
  await enter('name', 'Omar');
  await expect.poll(() => state.dirty).toBe(true);
  field('search')
    .element()
    .dispatchEvent(
      new CustomEvent('zrtEventFormFieldValidate', {
        bubbles: true,
        detail: { field: '', reset: false },
      }),
    );
  await expect.poll(() => state.busy).toBe(false);
  expect(state.dirty).toBe(true);
  await enter('name', 'Ann');
  await expect.poll(() => state.dirty).toBe(false);
  end();
});

test('Resetting a form restores its values and removes its errors, unless the reset is prevented', async () => {
  const { end } = draw(<Form schema={digits} />);
  await enter('phone', 'none');
  await expect.poll(errors).toEqual(['Only digits']);
  const form = document.querySelector('form')!;
  form.addEventListener('reset', (event) => event.preventDefault(), { once: true });
  await press('Undo');
  await expect.poll(() => state.invalid).toBe(true);
  await press('Undo');
  await expect.poll(() => state).toEqual(clean);
  expect(errors()).toEqual([]);
  // A reset makes the fields fire change events, which must not count as user input.
  await new Promise(requestAnimationFrame);
  expect(state).toEqual(clean);
  end();
});

test('Clicking Save twice submits the form only once', async () => {
  const { end } = draw(<Form />);
  const saving = promiseWithResolvers();
  onValid.mockReturnValue(saving.promise);
  await press('Save');
  await press('Save');
  await expect.poll(() => state.busy).toBe(true);
  expect(onValid).toHaveBeenCalledOnce();
  saving.resolve();
  await expect.poll(() => state.busy).toBe(false);
  end();
});

test('The latest of several overlapping validations counts, and a corrected value is no error', async () => {
  const answers: (() => void)[] = [];
  const slow = vi.fn(async (phone: string) => {
    await new Promise<void>((resolve) => answers.push(resolve));
    if (phone === 'taken') throw new Error('Taken');
  });
  const { end } = draw(<Form schema={{ inputs: { phone: slow } }} />);
  const phone = document.querySelector<HTMLInputElement>('#phone')!;
  phone.value = 'taken';
  const first = validate();
  phone.value = 'free';
  const second = validate();
  answers.shift()!();
  await expect.poll(() => slow).toHaveBeenCalledTimes(3);
  expect(state.busy).toBe(true);
  for (const answer of answers) answer();
  await Promise.all([first, second]);
  await expect.poll(() => state).toMatchObject({ busy: false, invalid: false });
  expect(errors()).toEqual([]);
  end();
});

test('The form doesn’t change errors that the view itself has drawn', async () => {
  const { end } = draw(<Form />);
  await press('Hint');
  await press('Save');
  await expect.poll(() => onValid).toHaveBeenCalledOnce();
  expect(errors()).toEqual(['Ask her']);
  await press('Hint');
  expect(errors()).toEqual([]);
  end();
});
