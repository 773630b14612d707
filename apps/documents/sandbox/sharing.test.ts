import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type {
  CategoryRecord,
  SharedIndividual,
  SharedIndividualsRecord,
  ShareUpdate,
  WorkerDocumentRecord,
} from '../src/data/records';
import { everyoneGroupId } from './groups';
import { contentOf, firstOf, formDataOf, requestSender } from './request-sender';

const sandbox = sandboxPerTest('admin');
const as = requestSender(sandbox);

async function idOf(name: string): Promise<string> {
  const search = encodeURIComponent(name);
  const document = await firstOf(as('admin')(`GET company/documents/A10071?search=${search}`));
  return document.id;
}
const nothing: ShareUpdate = {
  groupsAdded: [],
  groupsRemoved: [],
  workersAdded: [],
  workersRemoved: [],
};
const share = (id: string, update: Partial<ShareUpdate>, username = 'admin') =>
  as(username)(`POST share/update/A10071/${id}?notificationToggle=true`, { ...nothing, ...update });
async function readersOf(id: string): Promise<SharedIndividual[]> {
  const { individuals = [] } = await firstOf<SharedIndividualsRecord>(
    as('admin')(`GET share/individuals/A10071/${id}`),
  );
  return individuals;
}

test('Changing who a document is shared with sends only the difference, and notifies only new recipients', async () => {
  const id = await idOf('Closing checklist');
  const [changed] = await contentOf(
    share(id, { groupsAdded: ['P120'], workersAdded: ['W1000'], ackDaysUntilDue: 5 }),
  );
  expect(changed).toMatchObject({
    id,
    baseName: 'Closing checklist',
    sharedWorkers: ['W1000'],
    ackDaysUntilDue: 5,
  });
  expect(changed!.sharedGroups).toContain('P120');
  // The people in the shop of Harbor Market already had the document, so they get no notification.
  expect(sandbox.world.outbox).toMatchObject([
    {
      to: 'marisol.alvarez@example.com',
      by: 'email',
      subject: 'You have a new document: Closing checklist',
    },
  ]);

  const [forAll] = await contentOf(
    share(id, { groupsAdded: [everyoneGroupId], workersRemoved: ['W1000'] }),
  );
  expect(forAll!.sharedGroups).toEqual([everyoneGroupId]);
  expect(forAll!.sharedWorkers).toEqual([]);
  expect(await readersOf(id)).toHaveLength(24);
  // A supervisor can't unshare a document with people outside her own unit.
  expect((await share(id, { groupsRemoved: [everyoneGroupId] }, 'supervisor')).status).toBe(403);
  await as('admin')(`DELETE common/documents/${id}?caid=A10071`);
  expect((await share(id, { groupsAdded: ['P110'] })).status).toBe(410);
});

test('A new employee has as many days to acknowledge a document as the others had', async () => {
  const worker = {
    workerType: 'EMPLOYEE',
    firstName: 'Nell',
    lastName: 'Newman',
    jobTitle: 'Baker',
    hireDate: '2026-12-23',
  };
  const added = await sandbox.ask('admin', 'POST /party-rem/companies/A10071/workers', {
    ...worker,
    organizationUnitId: '111',
  });
  const { weid } = (await added.json()).content;
  const own = await contentOf<WorkerDocumentRecord>(
    as('admin')(`GET people/documents/A10071/${weid}?filterType=ADMIN`),
  );
  const agreement = own.find(({ baseName }) => baseName === 'Confidentiality agreement')!;
  expect(agreement).toMatchObject({
    ackRequestDate: '2026-12-23T00:00:00.000Z',
    ackDaysUntilDue: 30,
  });
  const people = await readersOf(agreement.id);
  expect(people.find((one) => one.weid === weid)).toMatchObject({
    ackDueDate: '2027-01-22T00:00:00.000Z',
  });
});

test('An employee who gets a document later has as many days to acknowledge it as the others', async () => {
  const id = await idOf('Ovens and mixers');
  await share(id, { workersAdded: ['W1007'] });
  const people = await readersOf(id);
  const dues = people.map(({ weid, ackDueDate = '' }) => [weid, ackDueDate.slice(0, 10)]);
  expect(Object.fromEntries(dues)).toMatchObject({ W1000: '2026-12-18', W1007: '2027-01-07' });
});

test('An employee who hasn’t started yet only gets documents shared with them personally', async () => {
  const company = sandbox.world.company('A10071')!;
  const { job, unit, pay } = company.people[0]!;
  const firstDay = '2027-01-04';
  const { weid } = company.add({
    firstName: 'Rosa',
    lastName: 'Vega',
    email: 'rosa@example.com',
    job,
    unit,
    pay,
    firstDay,
  });
  const id = await idOf('Closing checklist');
  await share(id, { groupsAdded: [everyoneGroupId] });
  const reader = expect.objectContaining({ weid });
  expect(await readersOf(id)).not.toContainEqual(reader);
  expect((await share(id, { workersAdded: [weid] })).status).toBe(200);
  expect(await readersOf(id)).toContainEqual(reader);

  // A new employee is included even if their first day isn't known yet.
  const cardId = await idOf('Your food handler card');
  const askedForCard = await readersOf(cardId);
  expect(askedForCard.map((person) => person.weid)).toEqual(['W1031']);
});

test('A reminder goes to one person or to all who still have to act, and its date is shown', async () => {
  const id = await idOf('Ovens and mixers');
  const before = await readersOf(id);
  const waiting = before.filter(({ ackDate }) => !ackDate);
  expect(before.length).toBeGreaterThan(waiting.length);
  expect(waiting.some(({ remindedOn }) => remindedOn)).toBe(false);
  const [first] = waiting;
  const remind = (rest: string) =>
    as('admin')(`GET notify/${id}/actionReminder${rest}caid=A10071&filterType=ADMIN`);
  await remind(`/${first!.weid}?`);
  expect(sandbox.world.outbox).toHaveLength(1);
  const people = await readersOf(id);
  const reminded = people.filter(({ remindedOn }) => remindedOn);
  expect(reminded.map(({ weid }) => weid)).toEqual([first!.weid]);

  await remind('?overrideSMS=true&overrideEmail=false&');
  const toAll = sandbox.world.outbox.slice(1);
  expect(toAll).toHaveLength(waiting.length);
  expect(toAll.every(({ by }) => by === 'sms')).toBe(true);
});

test('Renaming a document keeps its file type and the chosen dates', async () => {
  const id = await idOf('Employee handbook');
  const days = { startDate: '2026-01-05T00:00:00.000Z', endDate: '9999-12-31T00:00:00.000Z' };
  const update = {
    type: 'COMPANY',
    name: 'Handbook 2.0.pdf',
    category: 'TRAINING',
    ...days,
    isDeletable: false,
  };
  const [changed] = await contentOf(
    as('admin')(`POST common/documents/metadata/${id}?caid=A10071`, update),
  );
  expect(changed).toMatchObject({
    id,
    baseName: 'Handbook 2.0',
    fileExtension: 'pdf',
    category: 'TRAINING',
    ...days,
  });
  expect(changed!.isDeletable).toBeUndefined();
});

test('A category is offered only for its kinds of documents, and can’t be deleted while it is in use', async () => {
  const info = (displayName: string, ...types: string[]) =>
    formDataOf({
      categoryInfo: {
        displayName,
        documentCategoryTypeInfo: types.map((categoryType) => ({ categoryType })),
      },
    });
  const add = (name: string) =>
    as('admin')('POST categories/company/A10071', info(name, 'COMPANY', 'WORKER'));
  const { categoryId, categoryGuid } = await firstOf<CategoryRecord>(add('Season'));
  const own = `categories/company/A10071/${categoryGuid}`;
  const documentId = await idOf('Closing checklist');
  const move = (category: string) =>
    as('admin')(`POST common/documents/metadata/${documentId}?caid=A10071`, {
      type: 'COMPANY',
      category,
    });

  await move(categoryId);
  expect((await as('admin')(`DELETE ${own}`)).status).toBe(400);
  expect((await as('admin')(`PUT ${own}`, info('Season', 'WORKER'))).status).toBe(400);
  expect((await as('admin')(`PUT ${own}`, info('Summer', 'COMPANY'))).status).toBe(204);
  const offered = async (type: string) => {
    const categories = await contentOf<CategoryRecord>(
      as('admin')(`GET categories/company/A10071/${type}`),
    );
    return categories.map(({ displayName }) => displayName);
  };
  expect(await offered('COMPANY')).toContain('Summer');
  expect(await offered('WORKER')).not.toContain('Summer');
  await move('GENERAL');
  expect((await as('supervisor')(`DELETE ${own}`)).status).toBe(403);
  expect((await as('admin')(`DELETE ${own}`)).status).toBe(204);
  expect((await as('admin')(`DELETE ${own}`)).status).toBe(404);
  expect((await as('admin')('DELETE categories/company/A10071/guid-GENERAL')).status).toBe(403);
});
