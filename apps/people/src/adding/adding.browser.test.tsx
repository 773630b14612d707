import { addDays, today } from '@vandrel/core/day';
import { DrawerManager } from '@vandrel/framework/drawers';
import { inject, provide } from '@vandrel/framework/injector';
import { ADD_WORKER_DRAWER, addWorker } from '@vandrel/people/adding';
import { quon } from '@vandrel/quon/quon';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { delay } from 'es-toolkit';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

beforeEach(() => provide('VandrelQuon', quon));

const fill = (label: string, text: string) => page.getByLabelText(label).fill(text);
const fillAll = async (fields: Record<string, string>) => {
  for (const [label, text] of Object.entries(fields)) await fill(label, text);
};
const chooseFile = (rows: readonly string[]) =>
  page.getByLabelText('A file with people').upload(new File([rows.join('\n')], 'people.csv'));

// Today's date here can still be tomorrow in the company's time zone.
const yesterday = addDays(today(), -1);

test('Adding a person creates one record even if the response is lost, and errors appear at their fields', async () => {
  const { world, loseNextAnswer } = await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin');
  const people = () => world.company('A10071')!.people;
  const countBefore = people().length;
  await button('Add person').click();
  await fillAll({
    'Legal first name': 'Jo',
    'Legal last name': 'Quill',
    'Job title': 'Baker',
    'Hire date': yesterday,
    // The number belongs to Marisol.
    'Social Security number': '987-65-2300',
  });
  await button('Add').click();
  const number = page.getByLabelText('Social Security number');
  await expect.element(number).toHaveFocus();
  expect(number.element().closest('zrt-input-container')!.textContent).toContain(
    'Someone here already has this number.',
  );

  await number.fill('123 45 6789');
  await expect
    .element(page.getByText('Someone here already has this number.'))
    .not.toBeInTheDocument();
  loseNextAnswer('/workers');
  await button('Add').click();
  await expect.element(page.getByText('Quill, Jo')).toBeVisible();
  expect(people().slice(countBefore)).toMatchObject([
    { firstName: 'Jo', lastName: 'Quill', taxId: '***-**-6789' },
  ]);
});

test('A person who couldn’t be added isn’t confused with a namesake in the same job', async () => {
  const { world, conditions } = await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin');
  const people = () =>
    world.company('A10071')!.people.filter(({ lastName }) => lastName === 'Quill');
  const enterJoQuill = async (number: string) => {
    await button('Add person').click();
    await fillAll({
      'Legal first name': 'Jo',
      'Legal last name': 'Quill',
      'Job title': 'Baker',
      'Hire date': yesterday,
      'Social Security number': number,
    });
  };
  await enterJoQuill('123-45-6789');
  await button('Add').click();
  await expect.element(page.getByText('Quill, Jo')).toBeVisible();
  conditions.add({ address: '/workers', method: 'POST', status: 503 });
  await enterJoQuill('123-45-6780');
  // While the page can't check for people with the same name, nobody is added.
  conditions.add({ address: '/party-rem/people', status: 503, times: 1 });
  await button('Add').click();
  await expect.element(page.getByText('Something went wrong').first()).toBeVisible();
  await button('Add').click();
  await button('Add anyway').click();
  await expect.element(page.getByText('Something went wrong').first()).toBeVisible();
  expect(people()).toHaveLength(1);
});

test('Rehiring a former employee reuses their record with the new job and pay', async () => {
  const { world } = await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin');
  const { inactivePeople } = world.company('A10071')!;
  const pavel = inactivePeople.find(({ lastName }) => lastName === 'Novák')!;
  const worker = {
    firstName: 'Pavel',
    lastName: 'Novak',
    jobTitle: 'Driver',
    hireDate: yesterday,
    applicationId: 'one',
  };
  const onAdded = vi.fn();
  const incomingDrawerContext = { ssoCaid: 'A10071', clientId: '', worker, onAdded };
  await inject(DrawerManager).pushDrawer(ADD_WORKER_DRAWER, 'appDrawer', { incomingDrawerContext });
  await page.getByText('Baker · Terminated').click();
  await expect.element(page.getByText('You’re rehiring Pavel Novák.')).toBeVisible();
  expect(page.getByLabelText('Legal first name').query()).toBeNull();
  await fill('Pay', '26');
  await button('Add').click();
  await expect.poll(() => onAdded).toHaveBeenCalledWith({ weid: pavel.weid });
  expect(pavel).toMatchObject({
    status: 'active',
    job: 'Driver',
    pay: { type: 'hourly', rate: '26' },
  });
});

test('Rehiring a person whom a colleague has just rehired with different pay shows a warning', async () => {
  const { bodiesSentTo } = await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin');
  await button('Add person').click();
  await page.getByText('They worked here before').click();
  await page.getByText('Baker · Terminated').click();
  // The colleague rehires the same person.
  await addWorker('A10071', {
    workerType: 'EMPLOYEE',
    jobTitle: 'Driver',
    hireDate: today(),
    weid: 'W1030',
    pay: { amount: '26', per: 'HOUR' },
    requestId: '1',
  });
  await fill('Job title', 'Baker');
  await fill('Hire date', today());
  await fill('Pay', '23');
  await button('Add').click();
  await expect
    .element(page.getByText('Your company already has someone called Pavel Novák.'))
    .toBeVisible();
  expect(bodiesSentTo('/hire')).toHaveLength(1);
});

test('A former employee can be found and rehired without a job application', async () => {
  const { world } = await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin');
  const count = () => world.company('A10071')!.everybody.length;
  const countBefore = count();
  await button('Add person').click();
  await fillAll({
    'Legal first name': 'Pavel',
    'Legal last name': 'Novak',
    Email: 'pavel@example.com',
    'Job title': 'Baker',
    'Hire date': yesterday,
  });
  await button('Add').click();
  await expect
    .element(page.getByText('Someone called Pavel Novak worked here before.'))
    .toBeVisible();
  await button('Cancel').last().click();
  await page.getByText('They worked here before').click();
  await expect.element(page.getByText('Baker · Terminated')).toBeVisible();
  expect(page.getByRole('dialog').getByText('Marisol Alvarez').query()).toBeNull();
  await page.getByText('Baker · Terminated').click();
  await fill('Pay', '23');
  await button('Add').click();
  await expect.element(page.getByText('Novák, Pavel')).toBeVisible();
  expect(count()).toBe(countBefore);
});

test('An employee who was transferred to another company can be rehired', async () => {
  const { world } = await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin');
  const { inactivePeople } = world.company('A10071')!;
  const pavel = inactivePeople.find(({ lastName }) => lastName === 'Novák')!;
  pavel.status = 'moved';
  await button('Add person').click();
  await page.getByText('They worked here before').click();
  await expect.element(page.getByText('Baker · Transferred')).toBeVisible();
});

test('The Social Security number is kept while switching to a company contractor and back', async () => {
  await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin');
  await button('Add person').click();
  await fill('Social Security number', '123-45-6789');
  await page.getByRole('radio', { name: 'Company contractor' }).click();
  const ofCompany = page.getByLabelText('Employer identification number');
  await expect.element(ofCompany).toHaveValue('');
  await ofCompany.fill('12-3450000');
  await page.getByRole('radio', { name: 'Employee (W-2)' }).click();
  await expect.element(page.getByLabelText('Social Security number')).toHaveValue('123-45-6789');
});

test('The department is restored when the user switches back to its location', async () => {
  await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin');
  await button('Add person').click();
  const place = page.getByLabelText('Location');
  const unit = page.getByLabelText('Department');
  await unit.selectOptions('112');
  await place.selectOptions('P120');
  await expect.element(unit).toHaveValue('');
  await place.selectOptions('P110');
  await expect.element(unit).toHaveValue('112');
});

test('Importing a file again after a lost response or a correction adds each person only once', async () => {
  const { world, loseNextAnswer } = await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin');
  const people = () => world.company('A10071')!.people;
  const countBefore = people().length;
  const ana = 'Ana,García,1/5/2026,Baker';
  const rows = [
    'First name,Last name,First day,Job title,Badge',
    ana,
    'Bo,,1/5/2026,Baker',
    'Cy,Quill,1/5/2026,,123-45-6789',
    ana,
  ];
  await button('Import people').click();
  await chooseFile(rows);
  await expect.element(page.getByText('This person is already in row 2.')).toBeVisible();
  await page.getByText('Ready to add: 1').click();
  await expect
    .element(button('Row 2: Ana García · First day: Jan 5, 2026 · Job title: Baker'))
    .toBeVisible();
  await expect
    .element(page.getByText('We don’t know what these columns mean: Badge.'))
    .toBeVisible();
  await button(/^Row 3: Bo/).click();
  await fill('Legal last name', 'Quill');
  await button('Use this').click();
  await button('Leave these out').click();
  loseNextAnswer('/workers/all');
  await button('Add people (2)').click();
  await expect.element(page.getByText('We’re not sure whether everyone was added.')).toBeVisible();
  // Ana may already be added, so a correction of her row would be lost.
  await expect.element(page.getByText('Row 2: Ana García')).toBeVisible();
  expect(button(/^Row 2: Ana García/).query()).toBeNull();
  rows[2] = 'Bo,Quill,1/5/2026,Baker';
  await chooseFile(rows);
  await expect
    .element(page.getByText('Your company already has someone with this name.').first())
    .toBeVisible();
  for (const row of [/^Row 2: Ana/, /^Row 3: Bo/]) {
    await button(row).click();
    await button('Use this').click();
  }
  await button('Leave these out').click();
  await button('Add people (2)').click();
  await expect.element(page.getByText('García, Ana')).toBeVisible();
  expect(people().slice(countBefore)).toMatchObject([
    { firstName: 'Ana' },
    { firstName: 'Bo', lastName: 'Quill' },
  ]);
});

test('The import asks before it adds a person whom a colleague has added in the meantime', async () => {
  const { world, conditions, bodiesSentTo } = await openApplication(
    manifest,
    'COMPANY_DIR_ADM',
    'admin',
  );
  const names = () =>
    world.company('A10071')!.people.map(({ firstName, lastName }) => `${firstName} ${lastName}`);
  const rows = [
    'First name,Last name,First day,Job title',
    'Ada,Quill,1/5/2026,Baker',
    'Ben,Quill,1/5/2026,Baker',
  ];
  await button('Import people').click();
  await chooseFile(rows);
  await expect.element(page.getByText('Ready to add: 2')).toBeVisible();
  // While the page can't check who exists, nobody is added.
  conditions.add({ address: '/party-rem/people', status: 503, times: 1 });
  await button('Add people (2)').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(bodiesSentTo('/workers/all')).toEqual([]);
  await addWorker('A10071', {
    workerType: 'EMPLOYEE',
    firstName: 'Ada',
    lastName: 'Quill',
    jobTitle: 'Baker',
    hireDate: '2026-01-05',
    requestId: '1',
  });
  await button('Add people (2)').click();
  await expect
    .element(page.getByText('Your company already has someone with this name.'))
    .toBeVisible();
  expect(names().filter((name) => name.endsWith('Quill'))).toEqual(['Ada Quill', 'Ben Quill']);
  await button(/^Row 2: Ada/).click();
  await button('Use this').click();
  await button('Add people (1)').click();
  await expect.poll(() => names().filter((name) => name === 'Ada Quill')).toHaveLength(2);
});

test('The import preview says who will be invited, and doesn’t label yearly pay as hourly', async () => {
  await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin');
  await button('Import people').click();
  await chooseFile([
    'First name,Last name,First day,Job title,Email,Pay,Tax ID',
    'Ana,García,1/5/2026,Baker,ana@example.com,52000,512-45-6789',
  ]);
  await expect
    .element(page.getByText('Employees with an email address are invited as soon as you add them.'))
    .toBeVisible();
  await expect
    .element(button(/^Row 2: .+Tax ID: …6789 .+ · Pay: \$52,000\.00(?! per)/))
    .toBeVisible();
});

test('Only departments of the chosen location are offered', async () => {
  const { alter } = await openApplication(manifest, 'COMPANY_DIR_ADM', 'admin');
  alter('workers/choices', ({ content }) => {
    const [main, harbor] = content.locations;
    content.units = [
      { id: '1', name: 'Ovens', locationIds: [main.id] },
      { id: '2', name: 'Stall', locationIds: [harbor.id] },
      { id: '3', name: 'Drivers' },
    ];
  });
  await button('Add person').click();
  const place = page.getByLabelText('Location');
  const unit = page.getByLabelText('Department');
  const offered = () => [...(unit.element() as HTMLSelectElement).options].map(({ text }) => text);
  await expect.element(unit).toBeVisible();
  expect(offered()).toEqual(['Choose later', 'Ovens', 'Stall', 'Drivers']);
  await unit.selectOptions('Stall');
  await place.selectOptions((place.element() as HTMLSelectElement).options[1]!.value);
  expect(offered()).toEqual(['Choose later', 'Ovens', 'Drivers']);
  await expect.element(unit).toHaveValue('');
  await unit.selectOptions('Ovens');
  await place.selectOptions('');
  await expect.element(unit).toHaveValue('1');
});

test('A user who can only view people isn’t offered to add or import them', async () => {
  await openApplication(manifest, 'COMPANY_DIR_ADM', 'advisor');
  await expect.element(button('Pending bank changes')).toBeVisible();
  await delay(100);
  expect(button('Add person').query()).toBeNull();
  expect(button('Import people').query()).toBeNull();
});
