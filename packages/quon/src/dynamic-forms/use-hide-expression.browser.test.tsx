import { createForm, type FormApi } from 'final-form';
import { Form } from 'react-final-form';
import { expect, test } from 'vitest';
import { draw } from '../hooks/fixture';
import { useHideExpression } from './use-hide-expression';

type Options = [expression?: string, clearToAbsent?: boolean, resetOnShow?: boolean];
let isFieldHidden: boolean;

function Field({ options }: { options: Options }) {
  isFieldHidden = useHideExpression('plan.group.OWN', ...options);
  return null;
}
const answers = (key: string, own?: unknown) => ({
  plan: { group: own === undefined ? {} : { OWN: own }, other: { KEY: key } },
});

function open(options: Options, initialValues?: object): FormApi<any> & { end(): void } {
  const form = createForm<any>({ onSubmit: () => undefined, initialValues });
  const { end } = draw(
    <Form form={form} onSubmit={() => undefined} render={() => <Field options={options} />} />,
  );
  return Object.assign(form, { end });
}
const own = (form: FormApi<any>) => form.getState().values.plan.group?.OWN;
const answer = (form: FormApi<any>, key: string) => form.change('plan.other.KEY', key);

test.each([
  [undefined, 'Y', false],
  ['true', 'N', true],
  ['no expression', 'N', true],
  ['Y:KEY', '', true],
  ['Y:KEY', ' ', true],
  ['Y:KEY', 'Y', true],
  ['Y:KEY', 'N', false],
  ['!Y:KEY', '', true],
  ['!Y:KEY', 'Y', false],
  ['!Y:KEY', 'N', true],
])('The expression "%s" with the answer "%s" hides the field: %s', (expression, key, expected) => {
  const form = open([expression], answers(key));
  expect(isFieldHidden).toBe(expected);
  form.end();
});

test('Hiding a field removes its answer, and showing it again can clear it', async () => {
  for (const [clearToAbsent, cleared] of [
    [false, null],
    [true, undefined],
  ] as const) {
    const form = open(['Y:KEY', clearToAbsent, true], answers('N', 'saved'));
    answer(form, 'Y');
    await expect.poll(() => isFieldHidden).toBe(true);
    expect(own(form)).toBe(cleared);
    answer(form, 'N');
    await expect.poll(() => isFieldHidden).toBe(false);
    expect(own(form)).toBe('');
    form.end();
  }
  const untouched = open(['Y:KEY'], answers('N'));
  answer(untouched, 'Y');
  await expect.poll(() => isFieldHidden).toBe(true);
  expect(untouched.getState().values.plan.group).toEqual({});
  untouched.end();
});

test.each([
  ['shown', 'N'],
  ['hidden', 'Y'],
])('Opening, filling or resetting a form keeps the saved answer of a %s field', async (_, key) => {
  const savedAnswers = answers(key, 'saved');
  const opened = open(['Y:KEY', false, true], savedAnswers);
  expect(opened.getState().values).toEqual(savedAnswers);
  opened.end();

  const form = open(['Y:KEY', false, true], answers(key === 'N' ? 'Y' : 'N'));
  form.initialize(savedAnswers);
  await expect.poll(() => isFieldHidden).toBe(key === 'Y');
  expect(form.getState().values).toEqual(savedAnswers);
  answer(form, key === 'N' ? 'Y' : 'N');
  await expect.poll(() => isFieldHidden).toBe(key !== 'Y');
  form.reset();
  await expect.poll(() => isFieldHidden).toBe(key === 'Y');
  expect(form.getState().values).toEqual(savedAnswers);
  form.end();
});
