import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { defaultShareAllId as everyoneAnywhere } from '../src/data/codes';
import type { CategoryRecord, NewDocument, StoredForCompanies } from '../src/data/records';
import { everyoneGroupId } from './groups';
import { contentOf, firstOf, formDataOf, requestSender } from './request-sender';

const sandbox = sandboxPerTest('admin');
const as = requestSender(sandbox);

const ofBakery = 'POST company/documents/contents/A10071';
const harborMarket = 'P120';
const upload = (
  metadata: Partial<NewDocument> = {},
  name = 'Opening hours.pdf',
  content: BlobPart = 'hours',
) =>
  formDataOf({
    metadata: { type: 'COMPANY', name, category: 'GENERAL', ...metadata },
    notificationToggle: true,
    file: new File([content], name),
  });
const find = async (username: string, path: string, name: string) => {
  const documents = await contentOf(as(username)(`GET ${path}`));
  return documents.filter(({ baseName }) => baseName === name);
};
const inBakery = (name: string) =>
  find('admin', `company/documents/A10071?limit=99&search=${encodeURIComponent(name)}`, name);

test('A repeated upload stores a file once, and a new upload with the same name is another file', async () => {
  const infoOf = (displayName: string) =>
    formDataOf({
      categoryInfo: { displayName, documentCategoryTypeInfo: [{ categoryType: 'COMPANY' }] },
    });
  const { categoryId, categoryGuid } = await firstOf<CategoryRecord>(
    as('admin')('POST categories/company/A10071', infoOf('Season')),
  );
  const uploadFirst = () =>
    firstOf(as('admin')(ofBakery, upload({ uploadId: 'one', category: categoryId })));
  const storedDocument = await uploadFirst();
  await as('admin')(`POST common/documents/metadata/${storedDocument.id}?caid=A10071`, {
    type: 'COMPANY',
    category: 'SAFETY',
  });
  expect((await as('admin')(`DELETE categories/company/A10071/${categoryGuid}`)).status).toBe(204);

  const repeated = await uploadFirst();
  expect(repeated.id).toBe(storedDocument.id);
  expect(await inBakery('Opening hours')).toHaveLength(1);
  await as('admin')(ofBakery, upload({ uploadId: 'two' }));
  expect(await inBakery('Opening hours')).toHaveLength(2);

  const contents = await as('admin')(
    `GET common/documents/contents/${storedDocument.id}?caid=A10071`,
  );
  expect(contents.headers.get('content-type')).toBe('application/pdf');
  expect(await contents.text()).toBe('hours');
  await as('admin')(`DELETE common/documents/${storedDocument.id}?caid=A10071`);
  expect((await as('admin')(ofBakery, upload({ uploadId: 'one' }))).status).toBe(410);
});

test('A document for a location is shared with everyone who works there, and they are notified', async () => {
  await as('admin')(ofBakery, upload({ sharedGroups: [harborMarket] }));
  const inListOf = (username: string, weid: string) =>
    find(username, `people/documents/A10071/${weid}`, 'Opening hours');
  expect(await inListOf('colleague', 'W1007')).toHaveLength(1);
  expect(await inListOf('employee', 'W1000')).toEqual([]);
  const { people } = sandbox.world.company('A10071')!;
  const atHarborMarket = people.filter(({ unit }) => unit.above?.name === 'Harbor Market');
  expect(sandbox.world.outbox.map(({ to }) => to)).toEqual(
    atHarborMarket.map(({ email }) => email),
  );
  people[0]!.unit = atHarborMarket[0]!.unit;
  expect(await inListOf('employee', 'W1000')).toHaveLength(1);
});

test('Employees are notified on the day a document becomes available, unless it was deleted', async () => {
  const { world } = sandbox;
  const add = () => {
    const metadata = { sharedWorkers: ['W1000'], startDate: '2027-02-01T00:00:00.000Z' };
    return firstOf(as('admin')(ofBakery, upload(metadata)));
  };
  const kept = await add();
  const deleted = await add();
  await as('admin')(`DELETE common/documents/${deleted.id}?caid=A10071`);
  expect(kept.id).not.toBe(deleted.id);
  expect(world.outbox).toHaveLength(0);
  world.setClock('2027-02-01T09:00:00Z');
  await inBakery('Opening hours');
  expect(world.outbox.map(({ to }) => to)).toEqual(['marisol.alvarez@example.com']);
});

test.each<{ reason: string; status: number; username: string; form: () => FormData }>([
  { reason: 'a virus', status: 422, username: 'admin', form: () => upload({}, 'infected.pdf') },
  {
    reason: 'what can’t be looked into',
    status: 424,
    username: 'admin',
    form: () => upload({}, 'unscannable.pdf'),
  },
  { reason: 'an empty file', status: 400, username: 'admin', form: () => upload({}, 'a.pdf', '') },
  {
    reason: 'too large a file',
    status: 413,
    username: 'admin',
    form: () => upload({}, 'a.pdf', new Uint8Array(25 * 1024 * 1024 + 1)),
  },
  {
    reason: 'a category that is gone',
    status: 400,
    username: 'admin',
    form: () => upload({ category: 'C-77' }),
  },
  {
    reason: 'a category that is closed to the user',
    status: 403,
    username: 'supervisor',
    form: () => upload({ category: 'C-2' }),
  },
  {
    reason: 'a text to be signed',
    status: 400,
    username: 'admin',
    form: () => upload({ eSign: true }, 'a.docx'),
  },
  {
    reason: 'a group of another company',
    status: 400,
    username: 'admin',
    form: () => upload({ sharedGroups: ['P777'] }),
  },
  {
    reason: 'a supervisor who gives it to everybody',
    status: 403,
    username: 'supervisor',
    form: () => upload({ sharedGroups: [everyoneGroupId] }),
  },
  {
    reason: 'a supervisor who gives it to others’ people',
    status: 403,
    username: 'supervisor',
    form: () => upload({ sharedWorkers: ['W1007'] }),
  },
  {
    reason: 'somebody who may only look',
    status: 403,
    username: 'bookkeeper',
    form: () => upload(),
  },
])('An upload is refused, and nothing is stored: $reason', async ({ status, username, form }) => {
  const total = sandbox.world.book('documents', 'A10071').documents.length;
  expect((await as(username)(ofBakery, form())).status).toBe(status);
  expect(sandbox.world.book('documents', 'A10071').documents).toHaveLength(total);
});

test('A document is stored even if nobody could be notified of it', async () => {
  const answer = await as('admin')(
    ofBakery,
    upload({ sharedGroups: [everyoneGroupId] }, 'Undelivered news.pdf'),
  );
  expect(answer.status).toBe(424);
  expect((await answer.json()).content[0].baseName).toBe('Undelivered news');
  expect(await inBakery('Undelivered news')).toHaveLength(1);
  expect(sandbox.world.outbox).toEqual([]);
});

test('If one of twelve companies fails, a retry stores nothing twice, and unrelated companies are refused', async () => {
  const caIds = Array.from({ length: 12 }, (_, index) => `A${10120 + index}`);
  const send = async (ids: string[], username = 'group') =>
    as(username)(
      'POST companies/documents/contents',
      upload({ caIds: ids, uploadId: 'all', sharedGroups: [everyoneAnywhere] }),
    );
  const answer = await send(caIds);
  const { content = [], failed }: StoredForCompanies = await answer.json();
  expect(content.map(({ caId }) => caId)).toEqual(caIds.slice(0, 11));
  expect(failed).toEqual(['A10131']);
  const retryAnswer = await send(caIds.slice(10));
  const retried: StoredForCompanies = await retryAnswer.json();
  expect(retried.content!.map(({ id }) => id)).toEqual([content[10]!.id]);
  expect(retried.failed).toEqual(['A10131']);
  expect(await find('group', 'company/documents/A10125?limit=99', 'Opening hours')).toHaveLength(1);
  expect((await send([...caIds, 'A10071'])).status).toBe(403);
});

test('Only staff can add documents to the library', async () => {
  const add = (username: string) =>
    as(username)('POST library/documents/contents', upload({ type: 'LIBRARY', uploadId: 'one' }));
  expect((await add('admin')).status).toBe(403);
  expect((await add('staff')).status).toBe(200);
  expect((await add('staff')).status).toBe(200);
  expect(await find('admin', 'library/documents', 'Opening hours')).toHaveLength(1);
});
