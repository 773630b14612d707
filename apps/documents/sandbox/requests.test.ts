import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { SharedIndividualsRecord, WorkerDocumentRecord } from '../src/data/records';
import { contentOf, firstOf, formDataOf, requestSender } from './request-sender';

const sandbox = sandboxPerTest('admin');
const as = requestSender(sandbox);

const bakery = 'caid=A10071';
const documentsOfPerson = (username: string, weid: string, filterType = '') =>
  contentOf<WorkerDocumentRecord>(
    as(username)(`GET people/documents/A10071/${weid}?filterType=${filterType}`),
  );
const photo = (uploadId: string) =>
  formDataOf({
    metadata: { name: 'license.jpg', uploadId },
    file: new File(['photo'], 'IMG_1.jpg', { type: 'image/jpeg' }),
  });
const answer = (username: string, id: string, uploadId = 'one') =>
  as(username)(`POST common/documents/metadata/${id}/file?${bakery}`, photo(uploadId));
const cancel = (id: string) =>
  as('admin')(`DELETE common/documents/${id}?${bakery}&reqPending=true`);
const remind = (id: string) => as('admin')(`GET notify/${id}/requestReminder?${bakery}`);

test('Only employees who haven’t answered a document request are reminded, and it can be canceled', async () => {
  const metadata = {
    type: 'WORKER',
    category: 'GENERAL',
    caId: 'A10071',
    weId: 'W1000',
    request: true,
    reqTitle: 'Driving license',
  };
  const form = () =>
    formDataOf({
      metadata: { ...metadata, uploadId: 'ask' },
      additionalWeids: ['W1007'],
      notificationToggle: true,
    });
  const ask = () =>
    contentOf<WorkerDocumentRecord>(
      as('admin')('POST people/documents/contents/A10071/W1000', form()),
    );
  const requests = await ask();
  expect(requests).toMatchObject([
    { weId: 'W1000', reqPending: true, isNeedsAttn: true },
    { weId: 'W1007', reqPending: true, isNeedsAttn: true },
  ]);
  expect(await ask()).toEqual(requests);
  expect(sandbox.world.outbox).toHaveLength(2);
  const [hers, his] = requests.map(({ id }) => id) as [string, string];

  expect((await answer('colleague', hers)).status).toBe(403);
  const [sent] = await contentOf<WorkerDocumentRecord>(answer('employee', hers));
  expect(sent).toMatchObject({
    id: hers,
    fullName: 'license.jpg',
    isRequest: true,
    reqPending: false,
    isNeedsAttn: false,
  });
  expect(await contentOf(answer('employee', hers))).toEqual([sent]);
  const reminder = await remind(hers);
  expect(reminder.status).toBe(409);
  expect(await contentOf(Promise.resolve(reminder))).toEqual([sent]);
  expect(await documentsOfPerson('employee', 'W1000')).toContainEqual(sent);

  expect((await remind(his)).status).toBe(200);
  expect(sandbox.world.outbox.at(-1)).toMatchObject({ to: 'luca.haas@example.com' });
  expect((await cancel(his)).status).toBe(204);
  expect((await answer('colleague', his, 'three')).status).toBe(410);
  expect((await cancel(his)).status).toBe(410);
  expect((await remind(his)).status).toBe(410);
});

test.each([
  { time: 'at once', visibility: { workerVisible: true }, countNow: 1, countLater: 1 },
  {
    time: 'on the day from which they can see it',
    visibility: { workerVisible: true, workerVisibleDate: '2027-02-01T00:00:00.000Z' },
    countNow: 0,
    countLater: 1,
  },
  {
    time: 'never if it is hidden from them',
    visibility: { workerVisible: false },
    countNow: 0,
    countLater: 0,
  },
])(
  'An employee is notified of a new document $time',
  async ({ visibility, countNow, countLater }) => {
    const metadata = {
      type: 'WORKER',
      category: 'GENERAL',
      caId: 'A10071',
      weId: 'W1007',
      webLink: 'https://example.com/a',
      name: 'Warning',
    };
    await as('admin')(
      'POST people/documents/contents/A10071/W1007',
      formDataOf({ metadata: { ...metadata, ...visibility }, notificationToggle: true }),
    );
    const notifications = () =>
      sandbox.world.outbox.filter(({ to }) => to === 'luca.haas@example.com');
    expect(notifications()).toHaveLength(countNow);
    sandbox.world.setClock('2027-02-02T12:00:00Z');
    sandbox.world.catchUp();
    expect(notifications()).toHaveLength(countLater);
  },
);

test('Each recipient gets their own copy of a company request, and canceling it removes only open ones', async () => {
  const request = {
    category: 'GENERAL',
    reqTitle: 'Vaccination card',
    sharedGroups: ['P120'],
    myDocumentsHide: true,
    uploadId: 'ask',
  };
  const ask = () => firstOf(as('admin')('POST company/documents/request/A10071', request));
  const { id } = await ask();
  const repeated = await ask();
  expect(repeated.id).toBe(id);
  const copyOf = async (username: string, weid: string) => {
    const documents = await documentsOfPerson(username, weid);
    return documents.find(({ parentId }) => parentId === id);
  };
  const his = await copyOf('colleague', 'W1007');
  expect(his).toMatchObject({ weId: 'W1007', reqTitle: 'Vaccination card', isNeedsAttn: true });
  expect(await copyOf('employee', 'W1000')).toBeUndefined();

  const { people } = sandbox.world.company('A10071')!;
  people[0]!.unit = people[7]!.unit;
  const hers = await copyOf('employee', 'W1000');
  expect((await answer('colleague', his!.id)).status).toBe(200);
  const { individuals = [] } = await firstOf<SharedIndividualsRecord>(
    as('admin')(`GET share/individuals/A10071/${id}`),
  );
  const senders = individuals.filter(({ isReqPending }) => !isReqPending);
  expect(senders).toHaveLength(1);
  expect(senders[0]).toMatchObject({ weid: 'W1007', docModifiedDate: expect.any(String) });

  await as('admin')(`DELETE common/documents/${id}?${bakery}`);
  expect(await copyOf('colleague', 'W1007')).toMatchObject({ id: his!.id, isNeedsAttn: false });
  expect(await copyOf('employee', 'W1000')).toBeUndefined();
  expect((await answer('employee', hers!.id, 'two')).status).toBe(410);
});

test('An employee whose request is canceled isn’t listed any more, and a deleted answer is requested again', async () => {
  const request = {
    category: 'GENERAL',
    reqTitle: 'Vaccination card',
    sharedGroups: ['P120'],
    uploadId: 'ask',
  };
  const { id } = await firstOf(as('admin')('POST company/documents/request/A10071', request));
  const readers = async () => {
    const { individuals = [] } = await firstOf<SharedIndividualsRecord>(
      as('admin')(`GET share/individuals/A10071/${id}`),
    );
    return individuals.map(({ weid }) => weid);
  };
  const own = async () => {
    const documents = await documentsOfPerson('colleague', 'W1007');
    return documents.find(({ parentId }) => parentId === id);
  };
  const asked = (await own())!;
  await answer('colleague', asked.id);
  await as('admin')(`DELETE common/documents/${asked.id}?${bakery}`);
  expect(await own()).toEqual(asked);
  expect(await readers()).toContain('W1007');

  await cancel(asked.id);
  expect(await own()).toBeUndefined();
  expect(await readers()).not.toContain('W1007');
  await as('admin')(`GET notify/${id}/actionReminder?${bakery}`);
  expect(sandbox.world.outbox.map(({ to }) => to)).not.toContain('luca.haas@example.com');
  expect(sandbox.world.outbox).toHaveLength((await readers()).length);
});

test('An employee is asked once to replace an expiring document, as many days before as chosen', async () => {
  const documents = await documentsOfPerson('admin', 'W1000', 'ADMIN');
  const { id } = documents.find(({ baseName }) => baseName === 'Offer letter')!;
  const inDays = (days: number) => new Date(sandbox.world.now().getTime() + days * 86_400_000);
  const expirationDate = `${inDays(20).toISOString().slice(0, 10)}T00:00:00.000Z`;
  const setExpiry = (documentId: string) =>
    as('admin')(`POST common/documents/metadata/${documentId}?${bakery}`, {
      type: 'WORKER',
      expirationDate,
      expirationReminderDays: 14,
    });
  await setExpiry(id);
  /** Returns the request for a document that replaces the expiring one. */
  const requestAfter = async (documentId: string) => {
    const documents = await documentsOfPerson('employee', 'W1000');
    return documents.find(({ reqParent }) => reqParent === documentId);
  };
  const now = inDays(0);
  sandbox.world.setClock(inDays(5));
  expect(await requestAfter(id)).toBeUndefined();
  sandbox.world.setClock(new Date(now.getTime() + 6 * 86_400_000));
  const request = await requestAfter(id);
  expect(request).toMatchObject({
    reqTitle: 'Offer letter',
    reqDueDate: expirationDate,
    reqPending: true,
  });
  await answer('employee', request!.id);
  expect(await requestAfter(id)).toMatchObject({ id: request!.id, reqPending: false });
  await setExpiry(request!.id);
  // The next request has the title of the first one, not the name of the file that was sent.
  expect(await requestAfter(request!.id)).toMatchObject({ reqTitle: 'Offer letter' });
});

test('Users without the right to an employee’s data can’t open documents that contain it', async () => {
  const documents = await documentsOfPerson('colleague', 'W1007');
  const { id } = documents.find(({ baseName }) => baseName === 'Form W-4')!;
  const open = (username: string) => as(username)(`GET common/documents/contents/${id}?${bakery}`);
  expect((await open('colleague')).status).toBe(200);
  expect((await open('admin')).status).toBe(200);
  expect((await open('bookkeeper')).status).toBe(403);
  expect((await open('employee')).status).toBe(403);
});
