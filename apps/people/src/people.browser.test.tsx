import { addDays, today } from '@vandrel/core/day';
import { openDrawer } from '@vandrel/framework/drawers';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { onEvent } from '@vandrel/framework/eventing';
import { inject, provide } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { openPerson, type PersonView } from '@vandrel/people/drawers';
import { quon } from '@vandrel/quon/quon';
import { askAs } from '@vandrel/sandbox/for-tests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from './manifest';

beforeEach(() => provide('VandrelQuon', quon));

const fact = (name: string) =>
  page.getByRole('term').filter({ hasText: name }).element().nextElementSibling!.textContent;
const marisol = { ssoCaid: 'A10071', clientId: '0071 4482', weid: 'W1000', workerId: '1' };

async function openRecord(username: string, weid = 'W1000', view?: PersonView) {
  const visitor = await openApplication(manifest, 'COMPANY_DIR_ADM', username);
  void openPerson({ ...marisol, weid }, view);
  return visitor;
}

type Visitor = Awaited<ReturnType<typeof openRecord>>;

/** A colleague changes the same record at the same time. */
const colleagueSaves = (visitor: Visitor, weid: string, change: object) =>
  askAs(visitor, 'cbennett', `PATCH /party-rem/companies/A10071/people/${weid}/personal`, change);

/** A colleague decides on the pending request to change a person's data. */
function colleagueDecides(
  world: Visitor['world'],
  weid: string,
  decision: 'APPROVED' | 'DECLINED',
) {
  const approvals = world.book('approvals', 'A10071');
  const request = approvals.changes.find(
    ({ about, status }) => about?.weid === weid && status === 'PENDING',
  )!;
  const colleague = world.users.find(({ username }) => username === 'cbennett')!;
  approvals.decide(request, colleague, decision);
}

/** The service handles the next request with this method, but its response is lost. */
const loseResponse = (conditions: Visitor['conditions'], method: string, address: string) =>
  conditions.add({ address, method, status: 502, isDone: true, times: 1 });
const loseSaveResponse = (conditions: Visitor['conditions'], weid: string) =>
  loseResponse(conditions, 'PATCH', `people/${weid}/personal`);

test.each([
  ['admin', '987-65-2300', /^[A-Z]\w\w \d+, \d{4}$/],
  // The advisor sees the last digits of the tax number, and that there is a birth date.
  ['advisor', '•••-••-2300', /^••••••Hidden$/],
  // The supervisor doesn't even see that there is a tax number, and sees the birthday without its
  // year.
  ['supervisor', '', /^[A-Z]\w+ \d+$/],
])(
  'User %s sees only the permitted parts of a tax ID and birth date',
  async (username, taxId, birthday) => {
    const visitor = await openApplication(manifest, 'COMPANY_DIR_ADM', username);
    const loadedEntitlements = inject(ClientEntitlementsService).getFormSecurity('A10071');
    const entitlements = new ClientEntitlementsService();
    provide(ClientEntitlementsService, entitlements);
    void openPerson(marisol);
    await expect.poll(() => visitor.requestsTo('people?weid=W1000')).not.toEqual([]);
    expect(document.body.textContent).not.toMatch(/2300|1972/);

    const codes = ['00K2YZNBHR0OVC17LJT2', '00K2YZNBHR0OVC17LJT3', 'PEOPLE_ADMINISTRATION'];
    entitlements.setComponentPermissions({
      A10071: {
        components: Object.fromEntries(
          codes.map((code) => [code, loadedEntitlements.getCompPerms(code)]),
        ),
      },
    });
    await expect.element(page.getByText('Legal name')).toBeVisible();
    expect(fact('Social security number')).toEqual(taxId);
    expect(fact('Birth date')).toEqual(expect.stringMatching(birthday));
  },
);

test('An employee without a real birth date can still have other details edited', async () => {
  const { alter, bodiesSentTo } = await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin');
  alter('/personal', ({ workerEffectivity = {} }) => {
    for (const { demographic } of Object.values<any>(workerEffectivity))
      demographic.dateOfBirth = '0001-01-01T00:00:00';
  });
  void openPerson(marisol);
  await button('Edit').first().click();
  await page.getByLabelText('Preferred first name').fill('Mari');
  await button('Save').click();
  await expect.poll(() => bodiesSentTo('/personal')).toEqual([{ preferredFirstName: 'Mari' }]);
});

test('A search for a former employee can be extended to former people and finds them', async () => {
  await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin');
  await page.getByRole('searchbox').fill('novak');
  await button('Search current and former people').click();
  await expect.element(page.getByText('Novák, Pavel')).toBeVisible();
});

test('A new legal name applies from its effective date, and only changed fields are sent', async () => {
  const { bodiesSentTo } = await openRecord('admin');
  const day = addDays(today(), 7);
  await button('Edit').click();
  await page.getByLabelText('Legal last name').fill('Alvarez Ruiz');
  await page.getByLabelText('Effective date of the legal name').fill(day);
  await button('Save').click();
  await expect.element(page.getByText('Your changes are saved.')).toBeVisible();
  expect(bodiesSentTo('people/W1000/personal')).toEqual([
    { lastName: 'Alvarez Ruiz', effectiveDate: day },
  ]);
  await page
    .getByLabelText('Show', { exact: true })
    .last()
    .selectOptions(`Changes on ${dates.day(day)}`);
  await expect.element(page.getByText('Marisol Alvarez Ruiz')).toBeVisible();
  await expect.element(page.getByRole('deletion')).toHaveTextContent('Marisol Alvarez');
});

test('An address can be changed from a future date, and a planned move can be undone', async () => {
  const { bodiesSentTo } = await openRecord('admin');
  const line = page.getByLabelText('Street and number');
  await button('Edit address').click();
  await expect.element(line).toBeVisible();
  const currentLine = (line.element() as HTMLInputElement).value;
  await page.getByLabelText('Effective date of the address').fill(addDays(today(), 30));
  await expect.element(line).not.toHaveValue(currentLine);
  await button('Save').click();
  await expect.element(page.getByText(/^Nothing would change on that day/)).toBeVisible();
  await line.fill(currentLine);
  await button('Save').click();
  await expect.element(page.getByText('Your changes are saved.')).toBeVisible();
  const change = {
    address: expect.objectContaining({ line1: currentLine }),
    effectiveDate: addDays(today(), 30),
  };
  expect(bodiesSentTo('people/W1000/personal')).toEqual([change]);
});

test('An administrator can correct the tax ID, birth date, address and email of an employee', async () => {
  // This employee has no tax number yet.
  const { bodiesSentTo } = await openRecord('admin', 'W1016');
  await button('Edit').click();
  await page.getByLabelText('Social Security number').fill('123-45-6789');
  // If the user types "90" as the year, browsers return the year 90.
  await page.getByLabelText('Birth date').fill('0090-05-17');
  await button('Save').click();
  await expect.element(page.getByText('Enter the birth date.')).toBeVisible();
  await page.getByLabelText('Birth date').fill('1990-05-17');
  await button('Save').click();
  await expect.element(page.getByText('123-45-6789')).toBeVisible();
  await button('Edit').click();
  await expect.element(page.getByText('The number ending in 6789 is on file.')).toBeVisible();
  await expect.element(page.getByLabelText('Social Security number')).toHaveValue('');
  await button('Cancel').click();

  await button('Edit address').click();
  await page.getByLabelText('City').fill('Dublin');
  await button('Save').click();
  await expect.element(page.getByText('Dublin, OH')).toBeVisible();
  await button('Edit contact details').click();
  await page.getByLabelText('Work email').fill('hana@example.com');
  await button('Save').click();
  await expect.element(page.getByRole('link', { name: 'hana@example.com' })).toBeVisible();
  expect(bodiesSentTo('people/W1016/personal')).toEqual([
    { taxId: '123-45-6789', birthDate: '1990-05-17' },
    expect.objectContaining({
      address: expect.objectContaining({ city: 'Dublin', state: 'OH', country: 'US' }),
    }),
    { workEmail: 'hana@example.com' },
  ]);
});

test('An employee with only one name and an incomplete phone number can still have other details edited', async () => {
  const { alter, bodiesSentTo } = await openApplication(manifest, 'COMPANY_DIR_ADM');
  alter('people/W1000/personal', ({ workerEffectivity = {} }) => {
    for (const { demographic, communication } of Object.values<any>(workerEffectivity)) {
      demographic.lastName = '';
      communication.telecom = [{ type: 'MOBILE', usageType: 'HOME', subscriber: '5550110' }];
    }
  });
  void openPerson(marisol);
  await button('Edit').click();
  await page.getByLabelText('Pronouns').fill('she');
  await button('Save').click();
  await expect.poll(() => bodiesSentTo('people/W1000/personal')).toEqual([{ pronoun: 'she' }]);
  await button('Edit contact details').click();
  await page.getByLabelText('Work email').fill('marisol@example.com');
  await button('Save').click();
  await expect
    .poll(() => bodiesSentTo('people/W1000/personal').at(-1))
    .toEqual({ workEmail: 'marisol@example.com' });
});

test('The edit form doesn’t reveal hidden values to a user who may change them', async () => {
  await openApplication(manifest, 'COMPANY_DIR_ADM');
  const hidden = { visible: true, enabled: true, masked: true };
  const components = {
    PEOPLE_ADMINISTRATION: { visible: true, enabled: true },
    '00K2YZNBHR0OVC17LJT2': hidden,
    '00K2YZNBHR0OVC17LJT3': hidden,
  };
  inject(ClientEntitlementsService).setComponentPermissions({ A10071: { components } });
  void openPerson(marisol);
  await button('Edit').first().click();
  await expect.element(page.getByLabelText('Social Security number')).toHaveValue('');
  const fieldTexts = [...document.querySelectorAll('input')].map(({ value }) => value).join();
  expect(document.body.textContent + fieldTexts).not.toMatch(/2300|1972/);
});

test('Saving keeps a colleague’s changes, and warns before overwriting one of them', async () => {
  const visitor = await openRecord('admin', 'W1002');
  const change = { lastName: 'Rahman', pronoun: 'she/her' };
  await button('Edit').click();
  await page.getByLabelText('Legal first name').fill('Annika');
  await page.getByLabelText('Pronouns').fill('they/them');
  await colleagueSaves(visitor, 'W1002', change);
  await button('Save').click();
  await expect
    .element(page.getByText('Someone else changed this while you were editing'))
    .toBeVisible();
  await expect.element(page.getByLabelText('Legal last name')).toHaveValue('Rahman');
  await button('Save').click();
  await expect.element(page.getByText('Annika Rahman').first()).toBeVisible();
  expect(visitor.bodiesSentTo('people/W1002/personal')).toEqual([
    change,
    expect.not.objectContaining({ lastName: 'Rahman' }),
  ]);
});

test('A tax ID that was entered in the meantime isn’t overwritten without a warning', async () => {
  const visitor = await openRecord('admin', 'W1016');
  const colleagueChange = { taxId: '212-44-7781' };
  await button('Edit').click();
  await page.getByLabelText('Social Security number').fill('212-44-7718');
  await colleagueSaves(visitor, 'W1016', colleagueChange);
  await button('Save').click();
  await expect.element(page.getByText('Someone else changed this, too.')).toBeVisible();
  await page.getByLabelText('Social Security number').fill('');
  await page.getByLabelText('Pronouns').fill('she/her');
  await button('Save').click();
  await expect.element(page.getByText('212-44-7781')).toBeVisible();
  expect(visitor.bodiesSentTo('people/W1016/personal')).toEqual([
    colleagueChange,
    { pronoun: 'she/her' },
  ]);
});

test('A supervisor’s change to personal data waits for an administrator’s approval', async () => {
  await openRecord('supervisor', 'W1002');
  await button('Edit').click();
  await page.getByLabelText('Legal first name').fill('Annika');
  await button('Save').click();
  await expect
    .element(page.getByText('An administrator needs to approve your changes.'))
    .toBeVisible();
  await button('View the request').click();
  await expect
    .element(
      page.getByText('An administrator has to decide on this, but not the one who requested it.'),
    )
    .toBeVisible();
  expect(button('Approve').query()).toBe(null);
  expect(button('Edit').query()).toBe(null);
});

test('A user can edit or cancel their own pending change request', async () => {
  const { bodiesSentTo } = await openRecord('supervisor', 'W1002');
  const name = page.getByLabelText('Legal first name');
  await button('Edit').click();
  await name.fill('Anikka');
  await page.getByLabelText('Effective date of the legal name').fill(addDays(today(), 7));
  await button('Save').click();
  await button('Edit the request').click();
  await expect
    .element(page.getByText('What you save here replaces your pending request.'))
    .toBeVisible();
  await expect.element(name).toHaveValue('Anikka');
  await name.fill('Annika');
  await button('Save').click();
  await button('Edit the request').click();
  await expect.element(name).toHaveValue('Annika');
  await button('Cancel request').click();
  await expect.element(page.getByText('Your request is canceled.')).toBeVisible();
  await expect.element(button('Edit')).toBeVisible();
  const effectiveDate = addDays(today(), 7);
  expect(bodiesSentTo('people/W1002/personal')).toEqual(
    ['Anikka', 'Annika', 'Anika'].map((firstName) => ({ firstName, effectiveDate })),
  );
});

test('A request that was approved while it was being edited can’t be canceled or sent again', async () => {
  const { bodiesSentTo, world } = await openRecord('supervisor', 'W1002');
  await button('Edit').click();
  await page.getByLabelText('Legal first name').fill('Annika');
  await button('Save').click();
  await button('Edit the request').click();
  colleagueDecides(world, 'W1002', 'APPROVED');
  for (const name of ['Cancel request', 'Save']) {
    await button(name).click();
    await expect.element(page.getByText('Your request isn’t pending anymore.')).toBeVisible();
  }
  expect(bodiesSentTo('people/W1002/personal')).toHaveLength(1);
});

test('Where requests can’t be denied, the page says so, and the request can still be approved', async () => {
  const { conditions } = await openRecord('admin', 'W1014');
  conditions.add({ withoutSandboxOnly: true });
  await button('View the request').click();
  await button('Deny').click();
  await expect.element(page.getByText('Requests can’t be denied here.')).toBeVisible();
  await button('Approve').click();
  await expect.element(page.getByRole('heading', { name: 'Siobhán O’Keeffe Byrne' })).toBeVisible();
});

test('An approval succeeds even if the response is lost and its status can’t be checked at first', async () => {
  const { loseConnection, bodiesSentTo } = await openRecord('admin', 'W1014');
  await button('View the request').click();
  const reconnect = loseConnection('approvePersonalChangeRequest');
  await button('Approve').click();
  await expect.poll(() => bodiesSentTo('approvePersonalChangeRequest')).toHaveLength(1);
  setTimeout(reconnect, 700);
  await expect.element(page.getByText('The change is approved.')).toBeVisible();
  expect(bodiesSentTo('approvePersonalChangeRequest')).toHaveLength(1);
});

test('A request isn’t approved while the page can’t check whether it has changed', async () => {
  const { conditions, bodiesSentTo } = await openRecord('admin', 'W1014');
  await button('View the request').click();
  conditions.add({ address: 'change-request', status: 503, times: 1 });
  await button('Approve').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(bodiesSentTo('approvePersonalChangeRequest')).toEqual([]);
  await button('Approve').click();
  await expect.element(page.getByText('The change is approved.')).toBeVisible();
});

test('A request that changed after the administrator opened it is shown again before it can be approved', async () => {
  const { bodiesSentTo, world } = await openRecord('admin', 'W1014');
  await button('View the request').click();
  const request = world
    .book('people', 'A10071')
    .changeRequests.find(({ person }) => person.weid === 'W1014')!;
  request.wished = { lastName: 'Byrne-Walsh' };
  await button('Approve').click();
  await expect.element(page.getByText('Byrne-Walsh')).toBeVisible();
  expect(bodiesSentTo('approvePersonalChangeRequest')).toEqual([]);
  await button('Approve').click();
  await expect.element(page.getByText('The change is approved.')).toBeVisible();
});

test('A request that a colleague has denied in the meantime can’t be approved', async () => {
  const { bodiesSentTo, world } = await openRecord('admin', 'W1014');
  await button('View the request').click();
  colleagueDecides(world, 'W1014', 'DECLINED');
  await button('Approve').click();
  await expect.element(page.getByText('This request isn’t pending anymore')).toBeVisible();
  expect(bodiesSentTo('approvePersonalChangeRequest')).toEqual([]);
});

test('A failed approval isn’t reported as saved after a colleague denies the request', async () => {
  const { conditions, bodiesSentTo, world } = await openRecord('admin', 'W1014');
  await button('View the request').click();
  conditions.add({ address: 'approvePersonalChangeRequest', status: 502, times: 1 });
  await button('Approve').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  colleagueDecides(world, 'W1014', 'DECLINED');
  await button('Approve').click();
  await expect
    .element(page.getByText('This request isn’t pending anymore, so your decision wasn’t saved.'))
    .toBeVisible();
  expect(bodiesSentTo('approvePersonalChangeRequest')).toHaveLength(1);
});

test('A change saved despite a lost response appears in the employee’s record', async () => {
  const { conditions } = await openRecord('supervisor', 'W1002');
  await button('Edit').click();
  await page.getByLabelText('Legal first name').fill('Annika');
  loseSaveResponse(conditions, 'W1002');
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Cancel').click();
  await button('Leave without saving').click();
  await expect.element(button('View the request')).toBeVisible();
});

test('Undoing a change after a lost response cancels the pending request', async () => {
  const { conditions } = await openRecord('supervisor', 'W1002');
  await button('Edit').click();
  const name = page.getByLabelText('Legal first name');
  await expect.element(name).toBeVisible();
  const formerName = (name.element() as HTMLInputElement).value;
  await name.fill('Annika');
  loseSaveResponse(conditions, 'W1002');
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await name.fill(formerName);
  await button('Save').click();
  await expect.element(page.getByText('Your request is canceled.')).toBeVisible();
  await expect.element(button('View the request')).not.toBeInTheDocument();
});

test('A preferred name saved despite a lost response is passed on to the rest of the portal', async () => {
  const { conditions, bodiesSentTo } = await openRecord('admin');
  const toldNames: unknown[] = [];
  quon.bus.on('legacy-partyItem-event-bus-messages', ({ data }: any) =>
    toldNames.push(data.workerInfo.personal?.demographic.partyName.preferred),
  );
  await button('Edit').click();
  await page.getByLabelText('Preferred first name').fill('Mari');
  loseSaveResponse(conditions, 'W1000');
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Save').click();
  await expect.element(page.getByText('Your changes are saved.')).toBeVisible();
  expect(bodiesSentTo('people/W1000/personal')).toHaveLength(1);
  expect(toldNames.at(-1)).toBe('Mari');
});

test('Undoing a future name change after a lost response restores the old name for that date', async () => {
  const { conditions, bodiesSentTo } = await openRecord('admin');
  const day = addDays(today(), 7);
  await button('Edit').click();
  await page.getByLabelText('Legal last name').fill('Alvarez Ruiz');
  await page.getByLabelText('Effective date of the legal name').fill(day);
  loseSaveResponse(conditions, 'W1000');
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await page.getByLabelText('Legal last name').fill('Alvarez');
  await button('Save').click();
  await expect.element(page.getByText('Your changes are saved.')).toBeVisible();
  expect(bodiesSentTo('people/W1000/personal').at(-1)).toEqual({
    lastName: 'Alvarez',
    effectiveDate: day,
  });
});

test('A future change saved despite a lost response is announced with its effective date', async () => {
  const { conditions, bodiesSentTo } = await openRecord('admin');
  await button('Edit').click();
  await page.getByLabelText('Legal last name').fill('Alvarez Ruiz');
  await page.getByLabelText('Effective date of the legal name').fill(addDays(today(), 7));
  loseSaveResponse(conditions, 'W1000');
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Save').click();
  await expect.element(page.getByText('To see them, choose their effective date')).toBeVisible();
  expect(bodiesSentTo('people/W1000/personal')).toHaveLength(1);
});

test('A note is saved once, with its latest text, even after lost responses', async () => {
  const { conditions } = await openRecord('admin', 'W1000', 'notes');
  await button('Add note').click();
  await page.getByRole('textbox', { name: 'Note' }).fill('Paid by check in May.');
  // The note is saved, but both the response and the check whether it was saved are lost.
  conditions.add({ address: 'W1000/notes', status: 502, isDone: true, times: 2 });
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await page.getByRole('textbox', { name: 'Note' }).fill('Paid by check in June.');
  await button('Save').click();
  await expect.element(page.getByText('The note is saved.')).toBeVisible();
  await expect.element(page.getByText('Paid by check in June.')).toBeVisible();
  await expect.element(page.getByText('Paid by check in May.')).not.toBeInTheDocument();
});

test('A note that a colleague has changed or deleted in the meantime isn’t overwritten', async () => {
  const visitor = await openRecord('admin', 'W1000', 'notes');
  const note = 'companies/A10071/people/W1000/notes/1';
  await button(/^Asked for the pay card/).click();
  await page.getByRole('textbox', { name: 'Note' }).fill('Has the pay card.');
  await askAs(visitor, 'cbennett', `PUT /party-rem/${note}`, { text: 'Paid by check.' });
  await button('Save').click();
  await expect
    .element(page.getByText('Someone else changed this while you were editing'))
    .toBeVisible();
  await askAs(visitor, 'cbennett', `DELETE /party-rem/${note}`);
  await button('Save').click();
  await expect.element(page.getByText('Someone has deleted this note.')).toBeVisible();
  expect(visitor.bodiesSentTo('people/W1000/notes')).toEqual([{ text: 'Paid by check.' }]);
});

test('A note isn’t reported as saved if the response is empty', async () => {
  const { conditions } = await openRecord('admin', 'W1000', 'notes');
  await button('Add note').click();
  await page.getByRole('textbox', { name: 'Note' }).fill('Paid by check in May.');
  conditions.add({ address: 'W1000/notes', body: {}, times: 1 });
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await expect.element(page.getByText('The note is saved.')).not.toBeInTheDocument();
});

const chooseTraining = async (type: string, title: string) => {
  await button('Assign training').click();
  await page.getByLabelText('What are you assigning?').selectOptions(type);
  await page.getByRole('searchbox', { name: 'Search training by name' }).fill(title);
  await page.getByRole('option', { name: title }).first().click();
};
/** The button in the dialog. The one that opens the dialog has the same text. */
const confirmTraining = button('Assign training').last();

test('A training is assigned only once, even if the response is lost or a colleague has just assigned it', async () => {
  const { conditions, bodiesSentTo } = await openRecord('admin', 'W1000', 'trainings');
  await chooseTraining('Program', 'Leading a shift');
  await expect.element(page.getByText('Due within 90 days of enrollment.')).toBeVisible();
  loseResponse(conditions, 'POST', 'learners/W1000/trainings');
  await confirmTraining.click();
  await expect.element(page.getByText('Success! Training assigned to Marisol.')).toBeVisible();
  await expect
    .element(page.getByRole('listitem').filter({ hasText: 'Leading a shift' }))
    .toBeVisible();
  expect(bodiesSentTo('learners/W1000/trainings')).toHaveLength(1);

  // It is assigned already, so nothing is sent.
  await chooseTraining('Program', 'Leading a shift');
  await confirmTraining.click();
  await expect.element(page.getByLabelText('What are you assigning?')).not.toBeInTheDocument();
  expect(bodiesSentTo('learners/W1000/trainings')).toHaveLength(1);
});

test('After a training could not be assigned, the dialog shows why and can only be closed', async () => {
  const { conditions, bodiesSentTo } = await openRecord('admin', 'W1000', 'trainings');
  await chooseTraining('Course', 'Knife skills');
  // The page can't check whether the training is assigned already.
  conditions.add({ address: 'learners/W1000/trainings', method: 'GET', status: 503, times: 1 });
  await confirmTraining.click();
  await expect.element(confirmTraining).toBeDisabled();
  expect(bodiesSentTo('learners/W1000/trainings')).toEqual([]);
  await button('Cancel').click();

  conditions.add({ address: 'learners/W1000/trainings', method: 'POST', refusal: 'Not today.' });
  await chooseTraining('Course', 'Knife skills');
  await confirmTraining.click();
  await expect.element(page.getByText('Not today.')).toBeVisible();
  await expect.element(confirmTraining).toBeDisabled();
  await button('Cancel').click();
  await expect.element(page.getByLabelText('What are you assigning?')).not.toBeInTheDocument();
});

test('A profile picture is resized before the upload, and can be removed even if the response is lost', async () => {
  const { loseNextAnswer, bodiesSentTo } = await openRecord('admin');
  await button('Update').click();
  await expect.element(button('Save')).toBeDisabled();
  const canvas = Object.assign(document.createElement('canvas'), { width: 900, height: 500 });
  canvas.getContext('2d')!.fillRect(0, 0, 900, 500);
  const drawn = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve));
  await page
    .getByLabelText('Profile image')
    .last()
    .upload(new File([drawn!], 'me.png', { type: 'image/png' }));
  await button('Save').click();
  await expect.element(page.getByText('The new picture is saved.')).toBeVisible();
  const [form] = bodiesSentTo('people/W1000/photo') as FormData[];
  const picture = await createImageBitmap(form!.get('photo') as File);
  expect(picture.width).toBe(320);
  expect(picture.height).toBe(320);

  await button('Update').click();
  loseNextAnswer('/photo', 504);
  await button('Remove the picture').click();
  await expect.element(page.getByText('The picture is removed.')).toBeVisible();
});

test('A part of the record that can’t be loaded doesn’t make the employee look terminated', async () => {
  const { conditions } = await openRecord('admin', 'W1002');
  conditions.add({ address: '/notes', status: 404 });
  await page.getByRole('tab', { name: 'Notes' }).click();
  await expect.element(page.getByText('This isn’t available')).toBeVisible();
  await expect.element(page.getByRole('heading', { name: 'Anika Chowdhury' })).toBeVisible();
});

test('Tabs that the user has no access to are hidden, but a direct link to one explains the missing access', async () => {
  await openRecord('advisor');
  const tabs = () =>
    page
      .getByRole('tab')
      .elements()
      .map(({ textContent }) => textContent);
  await expect.poll(tabs).toEqual(['Personal', 'Pay', 'Notes']);
  void openPerson(marisol, 'trainings');
  await expect.element(page.getByText('Access Needed')).toBeVisible();
});

test('A person’s record opens even if the service sends null for missing details', async () => {
  const { alter } = await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin');
  alter('people?weid=W1000', ({ content }) => {
    content.user = { ueid: 'U1', name: null, communication: null };
  });
  alter('W1000/personal', (personal) => {
    for (const record of Object.values<object>(personal?.workerEffectivity ?? {}))
      Object.assign(record, { communication: { postal: null } });
  });
  void openPerson(marisol);
  await expect.element(page.getByText('Legal name')).toBeVisible();
});

test('In a large company, the onboarding list shows the search results', async () => {
  const { alter } = await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin');
  alter('onboarding/workers', ({ metadata }) => {
    metadata.additionalData.largeClient = true;
  });
  await button('Review onboarding').click();
  await page.getByRole('searchbox').fill('whit');
  await expect.element(button('Review Rowan Whitlock')).toBeVisible();
});

test('New hires in progress are listed before completed ones, and each finished task counts at once', async () => {
  await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin', { caid: 'A10071' });
  await button('Review onboarding').click();
  const progress = () =>
    page
      .getByRole('row')
      .elements()
      .slice(1)
      .map((row) => row.children[2]!.textContent);
  await expect.element(page.getByRole('heading', { name: 'New hires (4)' })).toBeVisible();
  await button('Progress').click();
  await expect.poll(progress).toEqual(['0/9 tasksOn paper', '3/9 tasks', '5/9 tasks', 'Completed']);
  await button('Review Whitlock, Rowan').or(button('Review Rowan Whitlock')).click();
  await button('Mark as done').first().click();
  await expect.element(page.getByText('1 of 9 done')).toBeVisible();
  await expect.element(page.getByText('1/9 tasks')).toBeInTheDocument();
});

test('Marking a form as done that a new hire has to sign needs a confirmation', async () => {
  const { fetch } = await openRecord('admin', 'W1031', 'onboarding');
  const form = page.getByRole('listitem').filter({ hasText: 'Federal tax form (W-4)' });
  await form.getByRole('button').click();
  await expect.element(page.getByText(/^Łukasz won’t be able to fill it out/)).toBeVisible();
  await button('Cancel').last().click();
  expect(fetch.mock.calls.filter(([, init]) => init?.method === 'PATCH')).toEqual([]);
  await form.getByRole('button').click();
  await button('Mark as done').last().click();
  await expect.element(form).toHaveTextContent('Done on');
});

test('If pending bank changes were approved in the meantime, no empty last page remains', async () => {
  const { alter } = await openApplication(manifest, 'COMPANY_DIR_ADM', 'group', { caid: 'A10120' });
  await button('Pending bank changes').click();
  await button('next page').click();
  await expect.element(page.getByRole('listitem').first()).toBeVisible();
  // Only the people on the first page still have a pending change.
  alter('change-requests/workers', (answer) => {
    answer.metadata.pagination.total = 20;
  });
  await button('previous page').click();
  await expect.element(page.getByText('Pending approval: 20')).toBeVisible();
  expect(page.getByRole('dialog').getByRole('listitem').elements()).toHaveLength(20);
  expect(button('next page').query()).toBe(null);
});

test('An owner can correct an employee’s pay, and sees if it was changed in the meantime', async () => {
  const visitor = await openApplication(manifest, 'COMPANY_DIR_ADM', 'owner', { caid: 'A10170' });
  void openPerson(
    { ssoCaid: 'A10170', clientId: '0170 6013', weid: 'W1033', workerId: '34' },
    'pay',
  );
  await button('Edit pay').click();
  await page.getByRole('textbox', { name: 'Pay' }).fill('65,000');
  // A colleague changes the pay at the same time.
  const meanwhile = { amount: '60000', per: 'YEAR' };
  await askAs(visitor, 'owner', 'PUT /party-rem/companies/A10170/people/W1033/pay', meanwhile);
  await button('Save').click();
  await expect
    .element(page.getByText('Someone else changed this while you were editing'))
    .toBeVisible();
  await button('Save').click();
  await expect.element(page.getByText('$2,500.00')).toBeVisible();
  expect(visitor.bodiesSentTo('people/W1033/pay')).toEqual([
    meanwhile,
    { amount: '65000', per: 'YEAR' },
  ]);

  await button('Edit pay').click();
  await page.getByRole('textbox', { name: 'Pay' }).fill('21.755');
  await page.getByLabelText('Paid').selectOptions('per hour');
  await button('Save').click();
  await expect.element(page.getByText('$21.755')).toBeVisible();

  await button('Edit pay').click();
  await page.getByRole('textbox', { name: 'Pay' }).fill('22');
  visitor.world.book('payroll', 'A10170').health.hasPaid = () => true;
  await button('Save').click();
  await expect
    .element(page.getByText('Raises and corrections are entered in the classic portal'))
    .toBeVisible();
  expect(visitor.bodiesSentTo('people/W1033/pay')).toHaveLength(3);
});

test('Pay of an employee who has already been paid links to the classic portal', async () => {
  const leave = vi.fn();
  onEvent('VANDREL_CLASSIC_PORTAL_REQUESTED', leave);
  await openRecord('admin', 'W1000', 'pay');
  await button('Go to the classic portal').click();
  expect(leave).toHaveBeenCalledOnce();
});

test('A new hire reviews their personal data and marks this task as done', async () => {
  const { world } = await openApplication(manifest, 'COMPANY_DIR_ADM', 'starter');
  const { onboarding } = world.book('people', 'A10071');
  const task = () => onboarding.find('W1031-1')!.task;
  Object.assign(task(), { workerTaskStatus: 'NOT_STARTED', completedDate: undefined });
  openDrawer('vandrel.app.party.myprofile.personalTaskDrawer', { task: task() });
  await expect.element(page.getByText('Legal name')).toBeVisible();
  await button('Mark as done').click();
  await expect.poll(task).toMatchObject({ taskType: 'PERSONAL', workerTaskStatus: 'COMPLETED' });
  await expect.element(page.getByText('Legal name')).not.toBeInTheDocument();
});

test('Paging through pending bank changes by keyboard keeps the focus on the pager', async () => {
  await openApplication(manifest, 'COMPANY_DIR_ADM', 'group', { caid: 'A10120' });
  await button('Pending bank changes').click();
  (await button('next page').findElement()).focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('Page 2 of 2').last()).toBeInTheDocument();
  expect(document.activeElement!.localName).toBe('zrt-pager');
});
