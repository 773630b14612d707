import { PDFDocument } from '@cantoo/pdf-lib';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { unzipSync } from 'fflate';
import { expect, test } from 'vitest';
import type { DocumentRecord, WorkerDocumentRecord } from '../src/data/records';
import { requestSender } from './request-sender';

const bakery = 'caid=A10071';
const marisol = 'people/documents/A10071/W1000?filterType=';
const sandbox = sandboxPerTest('admin');

const ask = (username: string, address: string, sent?: object) =>
  requestSender(sandbox)(username)(address, sent);
async function list<T = DocumentRecord>(
  username: string,
  path: string,
): Promise<{ content: T[]; total: number }> {
  const answer = await ask(username, `GET ${path}`);
  const { content = [], metadata } = await answer.json();
  return { content, total: metadata?.pagination.total };
}
const namesOf = (documents: readonly DocumentRecord[]) => documents.map(({ baseName }) => baseName);
const idOf = async (baseName: string) => {
  const { content } = await list(
    'admin',
    `company/documents/A10071?search=${encodeURIComponent(baseName)}`,
  );
  return content[0]!.id;
};

test('Paging through the documents lists each one once, in either direction and after deletions', async () => {
  const loadPage = (offset: number, { sortAsc = true } = {}) =>
    list('admin', `company/documents/A10071?offset=${offset}&limit=25&sortAsc=${sortAsc}`);
  const first = await loadPage(0);
  expect(first.content).toHaveLength(25);
  expect(first.total).toBe(63);
  for (const { id } of first.content.slice(0, 10))
    expect((await ask('admin', `DELETE common/documents/${id}?${bakery}`)).status).toBe(204);

  const pages = await Promise.all([0, 25, 50].map((offset) => loadPage(offset)));
  const idsOf = (all: typeof pages) => all.flatMap(({ content }) => content.map(({ id }) => id));
  const remainingIds = idsOf(pages);
  expect(remainingIds).toHaveLength(53);
  expect(new Set(remainingIds).size).toBe(53);
  expect(pages[0]!.total).toBe(53);
  expect(remainingIds.slice(0, 15)).toEqual(idsOf([first]).slice(10));

  const descending = await Promise.all(
    [0, 25, 50].map((offset) => loadPage(offset, { sortAsc: false })),
  );
  expect(idsOf(descending)).toEqual(remainingIds.toReversed());
});

test.each([
  ['search=FLOUR', ['Flour prices']],
  ['search=.docx&category=ONBOARDING', ['Letter to new colleagues']],
  [
    'action=E_SIGNATURE&action=FILLABLE_FORM',
    ['Confidentiality agreement', 'Emergency contacts', 'Work clothes'],
  ],
  ['action=UPLOAD_REQUEST&status=ACTIVE', ['Food safety card', 'Your food handler card']],
  ['fileType=TXT&fileType=PNG', ['Alarm, and how to end it', 'Shop front']],
  [
    'onboardingOnly=true',
    [
      'Confidentiality agreement',
      'Employee handbook',
      'Letter to new colleagues',
      'Your food handler card',
    ],
  ],
  ['search=nothing', []],
])('The company’s document list is filtered by %s', async (query, names) => {
  const { content, total } = await list(
    'admin',
    `company/documents/A10071?offset=0&limit=25&sortAsc=true&${query}`,
  );
  expect(namesOf(content)).toEqual(names);
  expect(total).toEqual(names.length);
});

test('Acknowledging a shared document creates one copy, and the other employees still have to do it', async () => {
  const id = await idOf('Employee handbook');
  const needingAttention = async (username: string, path: string) => {
    const { content } = await list<WorkerDocumentRecord>(username, path);
    return namesOf(content.filter(({ isNeedsAttn }) => isNeedsAttn));
  };
  const acknowledge = async (document: string) => {
    const answer = await ask('employee', `POST common/documents/metadata/${document}?${bakery}`, {
      type: 'WORKER',
      ackDate: 'now',
    });
    const { content } = await answer.json();
    return content[0];
  };
  const shareInfo = async () => {
    const details = await ask(
      'admin',
      `GET common/documents/detailsInfo/v2/A10071/${id}/COMPANY?createdBySsoGuid=`,
    );
    const { content } = await details.json();
    return content[0].shareInfo;
  };
  expect(await needingAttention('employee', marisol)).toContain('Employee handbook');
  const infoBefore = await shareInfo();

  const copy = await acknowledge(id);
  expect(copy).toMatchObject({
    parentId: id,
    type: 'WORKER',
    weId: 'W1000',
    isNeedsAttn: false,
    ackDate: expect.stringMatching(/^\d{4}-/),
  });
  expect(copy.id).not.toBe(id);

  const { content } = await list('employee', marisol);
  expect(content.filter(({ baseName }) => baseName === 'Employee handbook')).toEqual([copy]);
  expect(await shareInfo()).toEqual({ ...infoBefore, actionCount: infoBefore.actionCount + 1 });
  expect(await needingAttention('bookkeeper', 'people/documents/A10071/W1013')).not.toContain(
    'Employee handbook',
  );
  expect(await needingAttention('supervisor', 'people/documents/A10071/W1004')).toContain(
    'Employee handbook',
  );

  // The reader's copy stays when the original is deleted.
  await ask('admin', `DELETE common/documents/${id}?${bakery}`);
  const open = (document: string) =>
    ask('employee', `GET common/documents/contents/${document}?${bakery}`);
  expect((await open(copy.id)).status).toBe(200);
  expect((await open(id)).status).toBe(410);
});

test('Each user can only see and change the documents that their role allows', async () => {
  const [handbook, salaries, notice, closing] = await Promise.all(
    ['Employee handbook', 'Salary bands', 'Notice', 'Closing'].map(idOf),
  );
  const { content: ofMarisol } = await list('admin', `${marisol}ADMIN`);
  const [letter, wages] = ['Offer letter', 'W-2 for'].map(
    (name) => ofMarisol.find(({ baseName }) => baseName.startsWith(name))!.id,
  );
  const pathTo = (part: string, id = handbook) => `common/documents/${part}${id}?${bakery}`;
  const cases: [username: string, address: string, status: number, sent?: object][] = [
    ['advisor', 'GET company/documents/A10071', 403],
    ['employee', 'GET company/documents/A10071', 403],
    ['employee', `GET ${marisol}ADMIN`, 403],
    ['colleague', `GET ${marisol}`, 403],
    ['colleague', `GET ${pathTo('contents/', letter)}`, 403],
    ['employee', `GET ${pathTo('contents/', letter)}`, 200],
    // The document is shared with the shop, but not with the bakers.
    ['employee', `GET ${pathTo('contents/', closing)}`, 403],
    ['colleague', `GET ${pathTo('contents/', closing)}`, 200],
    // A supervisor only has access to the people of her own unit.
    ['supervisor', `GET ${marisol}ADMIN`, 200],
    ['supervisor', 'GET people/documents/A10071/W1007?filterType=ADMIN', 403],
    // These documents contain what her employees earn, which she may not see.
    ['supervisor', `GET ${pathTo('contents/', letter)}`, 403],
    ['supervisor', `GET ${pathTo('contents/', wages)}`, 403],
    ['admin', `GET ${pathTo('contents/', wages)}`, 200],
    ['supervisor', `GET ${pathTo('contents/', salaries)}`, 403],
    ['supervisor', `POST ${pathTo('metadata/')}`, 200, { type: 'COMPANY', category: 'SAFETY' }],
    [
      'supervisor',
      `POST ${pathTo('metadata/')}`,
      400,
      { type: 'COMPANY', category: 'deleted meanwhile' },
    ],
    ['supervisor', `DELETE ${pathTo('')}`, 403],
    ['bookkeeper', `POST ${pathTo('metadata/')}`, 403, { type: 'COMPANY', category: 'GENERAL' }],
    ['admin', `POST ${pathTo('metadata/')}`, 403, { type: 'WORKER', ackDate: 'now' }],
    ['admin', `DELETE ${pathTo('', notice)}`, 403],
    ['admin', `DELETE ${pathTo('')}`, 204],
    ['admin', `DELETE ${pathTo('')}`, 410],
    ['admin', `GET ${pathTo('availability/')}`, 410],
    ['admin', `GET ${pathTo('availability/', 'unknown')}`, 404],
    // Everybody may read the library, but only the firm's staff may change it.
    [
      'admin',
      `POST ${pathTo('metadata/', 'library-1')}`,
      403,
      { type: 'LIBRARY', category: 'SAFETY' },
    ],
    [
      'staff',
      `POST ${pathTo('metadata/', 'library-1')}`,
      200,
      { type: 'LIBRARY', category: 'SAFETY' },
    ],
    ['admin', `DELETE ${pathTo('', 'library-1')}`, 403],
    ['staff', `DELETE ${pathTo('', 'library-1')}`, 204],
  ];
  for (const [username, address, status, sent] of cases)
    expect((await ask(username, address, sent)).status, `${username} ${address}`).toBe(status);
  const { content: found } = await list('supervisor', 'company/documents/A10071?search=salary');
  expect(found).toEqual([]);
});

test('Removing the date from which an employee can see a document makes it visible at once', async () => {
  const { content: ofMarisol } = await list('admin', `${marisol}ADMIN`);
  const { id } = ofMarisol.find(({ baseName }) => baseName === 'Offer letter')!;
  const isVisibleWith = async (workerVisibleDate: string) => {
    await ask('admin', `POST common/documents/metadata/${id}?${bakery}`, {
      type: 'WORKER',
      workerVisibleDate,
    });
    const { content } = await list('employee', marisol);
    return namesOf(content).includes('Offer letter');
  };
  expect(await isVisibleWith('2100-01-01T00:00:00.000Z')).toBe(false);
  expect(await isVisibleWith('9999-12-31T00:00:00.000Z')).toBe(true);
});

test('A ZIP download contains every file, even with equal names, and fails if one was deleted', async () => {
  const ids = await Promise.all(
    ['Employee handbook', 'Health plan', 'Shop front', 'Salary bands'].map(idOf),
  );
  sandbox.world.book('documents', 'A10071').find(ids[3]!)!.baseName = 'Employee handbook';
  const downloadArchive = () => {
    const form = new FormData();
    form.append('docIds', new Blob([JSON.stringify(ids)], { type: 'application/json' }));
    return ask('admin', `POST common/documents/zip?${bakery}`, form);
  };
  const archive = await downloadArchive();
  const files = unzipSync(new Uint8Array(await archive.arrayBuffer()));
  expect(Object.keys(files)).toEqual([
    'Employee handbook.pdf',
    'Shop front.png',
    'Employee handbook (2).pdf',
  ]);
  const handbook = await PDFDocument.load(files['Employee handbook.pdf']!);
  expect(handbook.getPageCount()).toBe(10);
  await ask('admin', `DELETE common/documents/${ids[1]}?${bakery}`);
  expect((await downloadArchive()).status).toBe(410);
});

test('A document hidden from an employee stays hidden when the employee becomes an administrator', async () => {
  const findNotes = async (username: string) => {
    const { content } = await list(username, `${marisol}ADMIN`);
    return content.find(({ baseName }) => baseName === 'Notes for the next review');
  };
  const { id } = (await findNotes('admin'))!;
  sandbox.world.users.find(({ username }) => username === 'employee')!.kind = 'admin';
  expect(await findNotes('employee')).toBeUndefined();
  const opened = await ask('employee', `GET common/documents/contents/${id}?${bakery}`);
  expect(opened.status).toBe(403);
  const changed = await ask('employee', `POST common/documents/metadata/${id}?${bakery}`, {
    type: 'WORKER',
    workerVisible: true,
  });
  expect(changed.status).toBe(403);
});
