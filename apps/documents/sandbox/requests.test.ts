import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { SharedIndividualsRecord, WorkerDocumentRecord } from '../src/data/records';
import { contentOf, formDataOf, requestSender } from './request-sender';

const sandbox = sandboxPerTest('admin');
const as = requestSender(sandbox);

const bakery = 'caid=A10071';
const papersOf = (username: string, weid: string, filterType = '') =>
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
  const asked = await ask();
  expect(asked.map(({ weId, reqPending, isNeedsAttn }) => [weId, reqPending, isNeedsAttn])).toEqual(
    [
      ['W1000', true, true],
      ['W1007', true, true],
    ],
  );
  expect(await ask()).toEqual(asked);
  expect(sandbox.world.outbox).toHaveLength(2);
  const [hers, his] = asked.map(({ id }) => id) as [string, string];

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
  const late = await remind(hers);
  expect(late.status).toBe(409);
  expect(await contentOf(Promise.resolve(late))).toEqual([sent]);
  expect(await papersOf('employee', 'W1000')).toContainEqual(sent);

  expect((await remind(his)).status).toBe(200);
  expect(sandbox.world.outbox.at(-1)).toMatchObject({ to: 'luca.haas@example.com' });
  expect((await cancel(his)).status).toBe(204);
  for (const late of [answer('colleague', his, 'three'), cancel(his), remind(his)])
    expect((await late).status).toBe(410);
});

test.each([
  ['at once', { workerVisible: true }, 1, 1],
  [
    'on the day from which they see it',
    { workerVisible: true, workerVisibleDate: '2027-02-01T00:00:00.000Z' },
    0,
    1,
  ],
  ['never, where it is kept from them', { workerVisible: false }, 0, 0],
])('An employee is notified of a new document %s', async (_, visibility, now, later) => {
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
  const told = () => sandbox.world.outbox.filter(({ to }) => to === 'luca.haas@example.com').length;
  expect(told()).toBe(now);
  sandbox.world.setClock('2027-02-02T12:00:00Z');
  sandbox.world.catchUp();
  expect(told()).toBe(later);
});

test('Each recipient gets their own copy of a company request, and canceling it removes only open ones', async () => {
  const request = {
    category: 'GENERAL',
    reqTitle: 'Vaccination card',
    sharedGroups: ['P120'],
    myDocumentsHide: true,
    uploadId: 'ask',
  };
  const ask = () => contentOf(as('admin')('POST company/documents/request/A10071', request));
  const id = (await ask())[0]!.id;
  expect((await ask())[0]!.id).toBe(id);
  const copyOf = async (username: string, weid: string) => {
    const papers = await papersOf(username, weid);
    return papers.find(({ parentId }) => parentId === id);
  };
  const his = await copyOf('colleague', 'W1007');
  expect(his).toMatchObject({ weId: 'W1007', reqTitle: 'Vaccination card', isNeedsAttn: true });
  expect(await copyOf('employee', 'W1000')).toBeUndefined();

  const { people } = sandbox.world.company('A10071')!;
  people[0]!.unit = people[7]!.unit;
  const hers = await copyOf('employee', 'W1000');
  expect((await answer('colleague', his!.id)).status).toBe(200);
  const [{ individuals = [] }] = (await contentOf<SharedIndividualsRecord>(
    as('admin')(`GET share/individuals/A10071/${id}`),
  )) as [SharedIndividualsRecord];
  expect(
    individuals
      .filter(({ isReqPending }) => !isReqPending)
      .map(({ weid, docModifiedDate }) => [weid, Boolean(docModifiedDate)]),
  ).toEqual([['W1007', true]]);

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
  const { id } = (
    await contentOf(as('admin')('POST company/documents/request/A10071', request))
  )[0]!;
  const readers = async () =>
    (
      (
        await contentOf<SharedIndividualsRecord>(as('admin')(`GET share/individuals/A10071/${id}`))
      )[0]?.individuals ?? []
    ).map(({ weid }) => weid);
  const own = async () => {
    const papers = await papersOf('colleague', 'W1007');
    return papers.find(({ parentId }) => parentId === id);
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
  const papers = await papersOf('admin', 'W1000', 'ADMIN');
  const { id } = papers.find(({ baseName }) => baseName === 'Offer letter')!;
  const inDays = (days: number) => new Date(sandbox.world.now().getTime() + days * 86_400_000);
  const expirationDate = `${inDays(20).toISOString().slice(0, 10)}T00:00:00.000Z`;
  const expire = (one: string) =>
    as('admin')(`POST common/documents/metadata/${one}?${bakery}`, {
      type: 'WORKER',
      expirationDate,
      expirationReminderDays: 14,
    });
  await expire(id);
  const next = async (after = id) => {
    const papers = await papersOf('employee', 'W1000');
    return papers.find(({ reqParent }) => reqParent === after);
  };
  const now = inDays(0);
  sandbox.world.setClock(inDays(5));
  expect(await next()).toBeUndefined();
  sandbox.world.setClock(new Date(now.getTime() + 6 * 86_400_000));
  const asked = await next();
  expect(asked).toMatchObject({
    reqTitle: 'Offer letter',
    reqDueDate: expirationDate,
    reqPending: true,
  });
  await answer('employee', asked!.id);
  expect(await next()).toMatchObject({ id: asked!.id, reqPending: false });
  await expire(asked!.id);
  // The next request has the title of the first one, not the name of the file that was sent.
  expect(await next(asked!.id)).toMatchObject({ reqTitle: 'Offer letter' });
});

test('Users without the right to an employee’s data can’t open documents that contain it', async () => {
  const papers = await papersOf('colleague', 'W1007');
  const { id } = papers.find(({ baseName }) => baseName === 'Form W-4')!;
  const open = async (username: string) =>
    (await as(username)(`GET common/documents/contents/${id}?${bakery}`)).status;
  expect(await open('colleague')).toBe(200);
  expect(await open('admin')).toBe(200);
  expect(await open('bookkeeper')).toBe(403);
  expect(await open('employee')).toBe(403);
});
