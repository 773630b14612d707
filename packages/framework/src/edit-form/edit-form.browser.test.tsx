import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import type { Root } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useController } from '../controller/controller';
import { IVandrelDialogService } from '../dialogs/dialogs';
import { RestOperationError, ValidationError } from '../errors/errors';
import { button, draw } from '../fixtures/fixtures';
import { FormManager } from '../forms/forms';
import { type ClientSelectionItem, GlobalStateService } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { EditDialog } from '../kit/edit-dialog';
import { EditFields } from '../kit/edit-fields';
import { QelField } from '../kit/field';
import { INotificationService } from '../notifications/notifications';
import { poll } from '../poll/poll';
import { EditForm } from './edit-form';

const rate = page.getByLabelText('Rate');
const save = button('Save');
const failure = new RestOperationError('No connection');

function payRate(options: Partial<ConstructorParameters<typeof EditForm<{ rate: string }>>[0]>): {
  edit: EditForm<{ rate: string }>;
  root: Root;
  /** Draws the form again in another place on the page. */
  move(): void;
} {
  const edit = new EditForm({
    start: { rate: '' },
    save: () => undefined,
    about: 'Marisol Alvarez',
    ...options,
  });
  const PayRate = () => (
    <EditFields edit={useController(() => edit)} save="Save">
      {() => <QelField {...edit.field('rate')} label="Rate" required error="Enter a rate." />}
    </EditFields>
  );
  const root = draw(<PayRate key="first" />);
  return { edit, root, move: () => root.render(<PayRate key="other" />) };
}

test('A form on a page is sent only once, and shows an error above it if the save fails', async () => {
  const answer = promiseWithResolvers();
  const send = vi.fn(() => answer.promise);
  const { edit } = payRate({ save: send });
  const forms = inject(FormManager);
  await rate.fill('24.50');
  await userEvent.keyboard('{Enter}');
  await save.click();
  await userEvent.keyboard('9');
  answer.reject(failure);
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(send).toHaveBeenCalledExactlyOnceWith({ rate: '24.50' });
  expect(edit.value.rate).toBe('24.50');
  expect(forms.isDirty(edit.formId)).toBe(true);
  send.mockResolvedValueOnce(undefined);
  await save.click();
  await expect.poll(() => forms.isDirty(edit.formId)).toBe(false);
  await expect.element(page.getByText('Something went wrong')).not.toBeInTheDocument();
  await rate.fill('');
  expect(forms.isDirty(edit.formId)).toBe(true);
});

test('After a lost response, a value that the user changes back is sent again', async () => {
  let storedRate = '20';
  const edit = new EditForm({
    start: { rate: storedRate },
    isStored: true,
    loadCurrent: () => ({ rate: storedRate }),
    save: (sent) => {
      const isLost = storedRate === '20';
      storedRate = sent.rate;
      if (isLost) throw failure;
    },
  });
  edit.change({ rate: '24.50' });
  await expect(edit.store()).rejects.toThrow();
  edit.change({ rate: '20' });
  await edit.store();
  expect(storedRate).toBe('20');
  expect(edit.value.rate).toBe('20');
});

test('After a refused save, restoring the old value doesn’t overwrite a colleague’s change', async () => {
  let storedRecord = { rate: '20', note: '' };
  let refusal: Error | undefined = new ValidationError('Somebody else is at it.');
  const edit = new EditForm({
    start: storedRecord,
    loadCurrent: () => ({ ...storedRecord }),
    save: (sent) => {
      if (refusal) throw refusal;
      storedRecord = sent;
    },
  });
  edit.change({ rate: '24.50' });
  await edit.save();
  // A colleague saves the same rate, and the service accepts changes again.
  storedRecord = { ...storedRecord, rate: '24.50' };
  refusal = undefined;
  edit.change({ rate: '20', note: 'By mail' });
  await edit.save();
  expect(storedRecord).toEqual({ rate: '24.50', note: 'By mail' });
});

test('A suggested value follows the other field until the user enters one', () => {
  const edit = new EditForm({
    start: { from: '', to: '' },
    proposed: ({ from }) => ({ to: from }),
    save: () => undefined,
  });
  const begin = (from: string) => edit.change({ from });
  begin('2027-01-12');
  expect(edit.value.to).toBe('2027-01-12');
  edit.field('to').onChange('2027-01-15');
  begin('2027-01-13');
  expect(edit.value).toEqual({ from: '2027-01-13', to: '2027-01-15' });
  edit.field('to').onChange('');
  begin('2027-01-14');
  expect(edit.value.to).toBe('2027-01-14');
});

test('In a stored record, a suggested value changes only if the field that it depends on has changed', () => {
  const storedRecord = { from: '2027-01-12', to: '2027-01-15', pay: '2027-01-20', note: '' };
  const edit = new EditForm({
    start: storedRecord,
    proposed: ({ from, to }) => ({ to: from, pay: to }),
    save: () => undefined,
  });
  edit.change({ note: 'By mail' });
  expect(edit.value).toEqual({ ...storedRecord, note: 'By mail' });
  edit.change({ from: '2027-01-13' });
  edit.change({ note: '' });
  expect(edit.value).toEqual({ ...storedRecord, from: '2027-01-13', to: '2027-01-13' });
  edit.change({ from: storedRecord.from });
  expect(edit.value).toEqual(storedRecord);
});

test('A value that another field rules out returns when it is allowed again', () => {
  const edit = new EditForm({
    start: { state: '', city: '' },
    ruledOut: ({ state }) => (state === 'TX' ? { city: '' } : {}),
    save: () => undefined,
  });
  edit.change({ city: 'Columbus' });
  for (const state of ['TX', 'OH']) edit.field('state').onChange(state);
  expect(edit.value).toEqual({ state: 'OH', city: 'Columbus' });
  edit.change({ state: 'TX' });
  edit.field('city').onChange('');
  edit.change({ state: 'OH' });
  expect(edit.value.city).toBe('');
});

test('Each option keeps the value that the user entered for it, and is never mixed with a colleague’s', async () => {
  const stored = { unit: '%', amount: '3', note: '' };
  let now = stored;
  const save = vi.fn();
  const open = () =>
    new EditForm({
      start: stored,
      loadCurrent: () => now,
      perChoice: () => ({ unit: { amount: '' } }),
      save,
    });
  const edit = open();
  const amounts = ['$', '%', '$', '%'].map((unit, index) => {
    edit.field('unit').onChange(unit);
    const { amount } = edit.value;
    edit.change({ amount: `${index + 4}` });
    return amount;
  });
  expect(amounts).toEqual(['', '3', '4', '5']);
  await edit.save();
  edit.field('unit').onChange('$');
  expect(edit.value.amount).toBe('6');

  save.mockClear();
  const late = open();
  late.change({ amount: '5' });
  now = { unit: '$', amount: '900', note: 'By mail' };
  await late.save();
  expect(save).not.toHaveBeenCalled();
  late.change({});
  await late.save();
  expect(save).toHaveBeenCalledExactlyOnceWith({ unit: '%', amount: '5', note: 'By mail' });
});

test('Unticking a list item and ticking it again isn’t an unsaved change', () => {
  const edit = new EditForm({ start: { days: ['Mon', 'Tue', 'Wed'] }, save: () => undefined });
  const tick = (day: string, isIn: boolean) => edit.member('days', day).onChange(isIn);
  for (const [day, isIn] of [
    ['Fri', true],
    ['Mon', false],
    ['Mon', true],
  ] as const)
    tick(day, isIn);
  expect(edit.value.days).toEqual(['Mon', 'Tue', 'Wed', 'Fri']);
  tick('Fri', false);
  expect(edit.isDirty()).toBe(false);
  expect(edit.member('days', 'Fri').value).toBe(false);
});

test('A colleague’s changes are kept while the user continues to edit after a failed save', async () => {
  let now = { state: 'OH', city: 'Dayton', pay: '20', note: '' };
  const edit = new EditForm({
    start: now,
    loadCurrent: () => now,
    ruledOut: ({ state }) => (state === 'TX' ? { city: '' } : {}),
    save: () => Promise.reject(failure),
  });
  edit.change({ state: 'TX', city: 'Columbus', pay: '25' });
  edit.change({ pay: '20' });
  now = { ...now, pay: '30', note: 'By mail' };
  await edit.save();
  edit.change({ state: 'OH' });
  expect(edit.value).toEqual({ state: 'OH', city: 'Columbus', pay: '30', note: 'By mail' });
});

test('A form that is drawn again keeps the typed input, and still counts as unsaved', async () => {
  const { edit, move } = payRate({});
  await rate.fill('24.50');
  const before = rate.element();
  move();
  await expect.poll(() => before.isConnected).toBe(false);
  expect(inject(FormManager).isDirty(edit.formId)).toBe(true);
});

test('A user who leaves during a save is asked only if the save fails', async () => {
  const answers = [promiseWithResolvers(), promiseWithResolvers()];
  const { edit } = payRate({
    save: vi.fn(() => answers[1]!.promise).mockReturnValueOnce(answers[0]!.promise),
  });
  const question = button('Stay');
  await rate.fill('24.50');
  await save.click();
  const left = inject(FormManager).mayLeave();
  await expect.element(question).not.toBeInTheDocument();
  answers[0]!.resolve(undefined);
  await left;

  await rate.fill('25');
  await save.click();
  const stayed = expect(inject(FormManager).mayLeave()).rejects.toThrow('stays');
  answers[1]!.reject(failure);
  await question.click();
  await stayed;
  expect(edit.value.rate).toBe('25');
});

test('A user who left before the save failed is told whose record it was', async () => {
  const answer = promiseWithResolvers();
  const { root } = payRate({ start: { rate: '24.50' }, save: () => answer.promise });
  await save.click();
  root.unmount();
  answer.reject(failure);
  await expect
    .element(page.getByText('Marisol Alvarez: Your last change wasn’t saved'))
    .toBeVisible();
});

test('A user who has switched companies is told for which company the save failed', async () => {
  const turnTo = (name: string) =>
    inject(GlobalStateService).setState({
      clients: [{ caid: name, displayName: name } as ClientSelectionItem],
    });
  const answer = promiseWithResolvers();
  await turnTo('Juniper');
  const { root } = payRate({
    start: { rate: '24.50' },
    save: () => answer.promise,
    about: undefined,
  });
  await save.click();
  root.unmount();
  await turnTo('Larkspur');
  answer.reject(failure);
  await expect.element(page.getByText('Juniper: Your last change wasn’t saved')).toBeVisible();
});

test('A user who left while a job was running isn’t told that it failed', async () => {
  const leaving = new AbortController();
  const looked = vi.fn(async () => 'RUNNING');
  const { edit, root } = payRate({
    start: { rate: '24.50' },
    save: () => poll(looked, { until: (state) => state !== 'RUNNING', signal: leaving.signal }),
  });
  const tell = vi.spyOn(inject(INotificationService), 'displaySingleMessage');
  await save.click();
  await expect.poll(() => looked).toHaveBeenCalled();
  root.unmount();
  leaving.abort();
  await expect.poll(() => edit.isSending).toBe(false);
  expect(tell).not.toHaveBeenCalled();
});

test('A dialog closes with the result of its save, and can be left while it is still saving', async () => {
  const answers = [promiseWithResolvers<string>(), promiseWithResolvers<string>()];
  const open = (answer: Promise<string>) =>
    inject(IVandrelDialogService).open<string>({
      view: ({ hide, cancel }) => {
        const edit = useController(
          () => new EditForm({ start: { rate: '24.50' }, save: async () => hide(await answer) }),
        );
        return (
          <EditDialog edit={edit} title="Pay rate" onCancel={cancel}>
            {() => <QelField {...edit.field('rate')} label="Rate" />}
          </EditDialog>
        );
      },
    }).closePromise;
  const [kept, left] = answers.map(({ promise }) => open(promise));
  await button('Save').last().click();
  await button('Cancel').last().click();
  expect(await left).toEqual({ value: undefined });
  answers[1]!.resolve('too late');
  await save.click();
  answers[0]!.resolve('24.50');
  expect(await kept).toEqual({ value: '24.50' });
});

test('Stored values in an old format don’t block a save, but typed values are validated', async () => {
  const stored = { title: 'Baker', phone: '555-0110 x4', email: 'none', birthday: '0001-01-01' };
  const send = vi.fn();
  const edit = new EditForm({
    start: stored,
    loadCurrent: () => stored,
    save: (sent) => send(sent),
  });
  const Contact = () => (
    <EditFields edit={useController(() => edit)} save="Save">
      {() => (
        <>
          <QelField {...edit.field('title')} label="Title" />
          <QelField {...edit.field('email')} type="email" label="Email" />
          <QelField {...edit.field('birthday')} type="date" label="Birthday" />
          <QelField {...edit.field('phone')} label="Phone" error="Ten digits, please.">
            {(control) => <input {...control} pattern="\\d{10}" />}
          </QelField>
        </>
      )}
    </EditFields>
  );
  draw(<Contact />);
  await page.getByLabelText('Title').fill('Head baker');
  await save.click();
  await expect.poll(() => send).toHaveBeenCalledExactlyOnceWith({ ...stored, title: 'Head baker' });
  await page.getByLabelText('Phone').fill('555-0111 x4');
  await save.click();
  await expect.element(page.getByText('Ten digits, please.')).toBeVisible();
  expect(send).toHaveBeenCalledOnce();
});
