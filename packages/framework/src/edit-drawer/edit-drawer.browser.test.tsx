import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { expect, test, vi } from 'vitest';
import { page as screen, userEvent } from 'vitest/browser';
import { useController } from '../controller/controller';
import { drawTestDrawers } from '../drawers/fixture';
import { RestOperationError, UserCancellationError } from '../errors/errors';
import { button } from '../fixtures/fixtures';
import { EditDrawerFrame } from '../kit/edit-drawer-frame';
import { QelField } from '../kit/field';
import { lazyScreen } from '../manifests/manifests';
import { EditDrawer, type EditDrawerOptions } from './edit-drawer';

interface Contact {
  phone: string;
  manager?: string;
}
const contact: Contact = { phone: '555 0100' };

/** Opens the drawer "contact" above the drawer "a". `receivedByDrawerBelow` records what "a" gets. */
async function contactDrawer(options: Partial<EditDrawerOptions<Contact, { contact: Contact }>>) {
  const receivedByDrawerBelow = vi.fn();
  let edit!: EditDrawer<Contact, { contact: Contact }>;
  const newEdit = () =>
    new EditDrawer({
      open: ({ contact }) => contact,
      save: () => undefined,
      toast: 'It is saved.',
      ...options,
    });
  const ContactDrawer = () => {
    edit = useController(newEdit);
    return (
      <EditDrawerFrame edit={edit} title="Contact">
        {({ manager }) => (
          <>
            <QelField {...edit.field('phone')} label="Phone" required />
            <p>Reports to {manager ?? 'nobody'}</p>
          </>
        )}
      </EditDrawerFrame>
    );
  };
  const drawn = await drawTestDrawers({
    screens: { contact: lazyScreen(async () => ContactDrawer) },
    steps: { a: { resume: (_state, context) => receivedByDrawerBelow(context) } },
  });
  await drawn.drawers.openDrawer('a', 'appDrawer');
  const openContact = () =>
    drawn.drawers.pushDrawer('contact', 'appDrawer', { incomingDrawerContext: { contact } });
  await openContact();
  return {
    ...drawn,
    openContact,
    edit,
    receivedByDrawerBelow,
    phone: screen.getByLabelText('Phone'),
    save: button('Save'),
  };
}

test('The user can’t save before the record has loaded, and then the first field gets the focus', async () => {
  const record = promiseWithResolvers<Contact>();
  const send = vi.fn();
  const { edit, phone, save } = await contactDrawer({ open: () => record.promise, save: send });
  await expect.element(save).toBeDisabled();
  await edit.save();
  expect(send).not.toHaveBeenCalled();
  record.resolve(contact);
  await expect.element(phone).toHaveFocus();
  await expect.element(save).toBeEnabled();
});

test.each([true, false])(
  'Saves an edited copy once, and passes the result to the drawer below only with `returnsResult`: %s',
  async (returnsResult) => {
    const send = vi.fn(async ({ phone }: Contact) => ({ saved: phone }));
    const { phone, save, open, receivedByDrawerBelow } = await contactDrawer({
      save: send,
      returnsResult,
      toast: ({ saved }) => `It is ${saved}.`,
    });
    await phone.fill('555 0199');
    await save.dblClick();
    await expect.element(screen.getByText('It is 555 0199.')).toBeVisible();
    expect(send).toHaveBeenCalledExactlyOnceWith(
      { phone: '555 0199' },
      { contact: { phone: '555 0100' } },
    );
    expect(open()).toBe('a');
    expect(receivedByDrawerBelow.mock.calls).toEqual([
      [returnsResult ? { saved: '555 0199' } : undefined],
    ]);
  },
);

test('A change that the user has reverted doesn’t count as unsaved', async () => {
  const { phone, edit, forms } = await contactDrawer({});
  await phone.fill('555 0199');
  edit.change({ manager: 'Marisol' });
  expect(forms.isDirty(edit.formId)).toBe(true);
  await phone.fill('555 0100');
  edit.change({ manager: '' });
  expect(forms.isDirty(edit.formId)).toBe(false);
  forms.setDirty(edit.formId);
  expect(forms.isDirty(edit.formId)).toBe(true);
});

test.each([
  { title: 'saves with a choice', answer: { isMeant: true }, openDrawerIds: 'a' },
  { title: 'doesn’t save without a choice', answer: undefined, openDrawerIds: 'acontact' },
])('A user who has to choose something during a save $title', async ({ answer, openDrawerIds }) => {
  const send = vi.fn();
  const { edit, drawers, open, phone } = await contactDrawer({
    save: async () => {
      const given = await edit.openDrawer('b');
      if (!given) throw new UserCancellationError();
      send(given);
    },
  });
  await phone.fill('555 0199');
  const saved = edit.save();
  await expect.poll(open).toBe('acontactb');
  await drawers.popDrawer('appDrawer', { incomingDrawerContext: answer });
  await saved;
  expect(open()).toEqual(openDrawerIds);
  expect(edit.value?.phone).toBe('555 0199');
  expect(send.mock.calls).toEqual(answer ? [[answer]] : []);
});

test('When the user adds several records, the next one starts with its defaults only', async () => {
  const { phone, save, edit, open, forms } = await contactDrawer({
    nextRecord: () => ({ phone: '555 0' }),
  });
  await phone.fill('555 0199');
  edit.change({ manager: 'Marisol' });
  await save.click();
  await expect.element(screen.getByText('It is saved.')).toBeVisible();
  await expect.element(screen.getByText('Reports to nobody')).toBeVisible();
  await expect.element(phone).toHaveValue('555 0');
  expect(open()).toBe('acontact');
  expect(forms.isDirty(edit.formId)).toBe(false);
});

test('After a failed save, the drawer shows the error, keeps the input and returns the focus', async () => {
  const answer = promiseWithResolvers();
  const { phone, open } = await contactDrawer({ save: () => answer.promise });
  await phone.fill('555 0199');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => phone.element().closest('[inert]')).not.toBeNull();
  await userEvent.keyboard('7');
  answer.reject(new RestOperationError('No connection'));
  await expect.element(screen.getByText('Something went wrong')).toBeVisible();
  await expect.element(phone).toHaveFocus();
  await expect.element(phone).toHaveValue('555 0199');
  expect(open()).toBe('acontact');
});

test('A drawer that is reopened right after a save shows the saved record', async () => {
  let storedContact = contact;
  const send = vi.fn(async (saved: Contact) => {
    storedContact = saved;
  });
  const { phone, save, open, openContact } = await contactDrawer({
    loadCurrent: async () => storedContact,
    save: send,
  });
  await phone.fill('555 0199');
  await save.click();
  await expect.poll(open).toBe('a');
  await openContact();
  await expect.element(phone).toHaveValue('555 0199');
  await expect.element(phone).toHaveFocus();
  await phone.fill('555 0100');
  await save.click();
  await expect.poll(open).toBe('a');
  expect(storedContact).toEqual(contact);
});

test('A user who leaves during a save can reopen the record and correct it', async () => {
  let storedContact = contact;
  const slow = promiseWithResolvers();
  const send = vi.fn(async (saved: Contact) => {
    if (saved.phone === '555 0199') await slow.promise;
    storedContact = saved;
  });
  const { phone, save, open, openContact } = await contactDrawer({
    loadCurrent: async () => storedContact,
    save: send,
  });
  await phone.fill('555 0199');
  await save.click();
  await button('Cancel').click();
  await button('Leave now').click();
  await expect.poll(open).toBe('a');
  await openContact();
  await expect.poll(() => phone.element().closest('[inert]')).not.toBeNull();
  slow.resolve(undefined);
  await expect.element(phone).toHaveValue('555 0199');
  await phone.fill('555 0123');
  await save.click();
  await expect.poll(open).toBe('a');
  expect(storedContact.phone).toBe('555 0123');
});

test('A save that the user has left running finishes before the next one is sent', async () => {
  const answers = [promiseWithResolvers(), promiseWithResolvers()];
  const send = vi.fn(() => answers[send.mock.calls.length - 1]!.promise);
  const { phone, save, open, openContact } = await contactDrawer({ save: send });
  await phone.fill('555 0199');
  await save.click();
  await button('Cancel').click();
  await button('Leave now').click();
  await expect.poll(open).toBe('a');
  await openContact();
  await phone.fill('555 0123');
  await save.click();
  await expect.poll(() => phone.element().closest('[inert]')).not.toBeNull();
  expect(send).toHaveBeenCalledOnce();
  answers[0]!.resolve(undefined);
  await expect.poll(() => send).toHaveBeenCalledTimes(2);
  answers[1]!.resolve(undefined);
  await expect.poll(open).toBe('a');
});

test('Another drawer returns the user’s choice, and the typed input is kept', async () => {
  const { edit, drawers, phone, forms } = await contactDrawer({});
  await phone.fill('555 0199');
  void edit.openDrawer('b');
  await expect.element(screen.getByRole('heading', { name: 'Drawer b' })).toBeVisible();
  await drawers.popDrawer('appDrawer', { incomingDrawerContext: { manager: 'Marisol' } });
  await expect.element(screen.getByText('Reports to Marisol')).toBeVisible();
  await expect.element(phone).toHaveValue('555 0199');
  expect(forms.isDirty(edit.formId)).toBe(true);
  // The form didn't ask for this drawer, so its result is ignored.
  await drawers.pushDrawer('c', 'appDrawer');
  await drawers.popDrawer('appDrawer', { incomingDrawerContext: { manager: 'Cole' } });
  await expect.element(screen.getByText('Reports to Marisol')).toBeVisible();
});

test('A drawer that was saved while covered closes when it would reappear, and saves only once', async () => {
  const answer = promiseWithResolvers();
  const send = vi.fn(() => answer.promise);
  const { edit, drawers, open } = await contactDrawer({ save: send });
  const saved = edit.save();
  await drawers.pushDrawer('b', 'appDrawer');
  answer.resolve();
  await saved;
  expect(open()).toBe('acontactb');
  await edit.save();
  await drawers.popDrawer('appDrawer');
  await expect.poll(open).toBe('a');
  expect(send).toHaveBeenCalledOnce();
});

test.each([
  { title: 'stay', answer: 'Stay', openDrawerIds: 'acontact', resultsForDrawerBelow: [] },
  {
    title: 'leave without waiting',
    answer: 'Leave now',
    openDrawerIds: 'a',
    resultsForDrawerBelow: [[undefined]],
  },
  {
    title: 'wait, and the drawer below gets the result',
    answer: undefined,
    openDrawerIds: 'a',
    resultsForDrawerBelow: [['555 0199']],
  },
])(
  'A user who closes the drawer during a save can $title',
  async ({ answer, openDrawerIds, resultsForDrawerBelow }) => {
    const saving = promiseWithResolvers<string>();
    const { edit, phone, save, open, ask, receivedByDrawerBelow } = await contactDrawer({
      save: () => saving.promise,
      returnsResult: true,
    });
    await phone.fill('555 0199');
    await save.click();
    // Pressing it again doesn't save a second time.
    await edit.save();
    const closed = edit.cancel();
    await expect
      .element(screen.getByRole('dialog', { name: 'Your changes are being saved' }))
      .toBeVisible();
    if (answer) await screen.getByRole('button', { name: answer }).click();
    else saving.resolve('555 0199');
    await closed;
    expect(open()).toEqual(openDrawerIds);
    expect(receivedByDrawerBelow.mock.calls).toEqual(resultsForDrawerBelow);
    expect(ask).not.toHaveBeenCalled();
  },
);

test('A user who has already left the drawer is told that the save failed', async () => {
  const answer = promiseWithResolvers();
  const { edit, drawers } = await contactDrawer({ save: () => answer.promise });
  const saved = edit.save();
  await drawers.closeDrawer('appDrawer');
  answer.reject(new RestOperationError('No connection'));
  await saved;
  await expect.element(screen.getByText('Your last change wasn’t saved')).toBeVisible();
});
