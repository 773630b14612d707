import { post } from '@vandrel/framework/rest-service';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { categoryRecordsIn, documentsOf } from './documents-service';
import { documentsRemote } from './remote';
import { formDataToStore } from './storing';

const shelf = { view: 'PEOPLE', caid: 'A10071', weid: 'W1000' } as const;
const letter = {
  id: 'D1',
  category: '3',
  baseName: 'Letter',
  fullName: 'Letter.pdf',
  isNeedsAttn: false,
};
const badge = {
  id: 'D2',
  category: '3',
  isRequest: true,
  reqTitle: 'Badge',
  fullName: 'Badge',
  isNeedsAttn: true,
};

test.each<[what: string, sent: object[], listed: object[]]>([
  ['numbers in place of ids', [{ ...letter, id: 1, category: 3 }], [{ ...letter, id: '1' }]],
  [
    'dates that are numbers',
    [{ ...letter, createdOn: 0 }],
    [{ ...letter, createdOn: '1970-01-01T00:00:00.000Z' }],
  ],
  [
    'other member names in a request',
    [{ id: 'D2', category: '3', request: true, requestTitle: 'Badge', isNeedsAttn: true }],
    [{ ...badge, baseName: 'Badge' }],
  ],
  // This character reverses the text after it, so the name would be displayed as "Letterexe.pdf".
  ['a name that reverses the text after it', [{ ...letter, baseName: 'Let\u202eter' }], [letter]],
  [
    'an `isNeedsAttn` mark only where something is to do',
    [{ ...letter, isNeedsAttn: undefined }, badge],
    [letter, badge],
  ],
  [
    'records that belong to no category or list',
    [letter, { ...badge, isNeedsAttn: undefined }, { ...badge, category: undefined }],
    [letter],
  ],
])('Reads an employee’s documents with %s', async (_title, sentDocuments, listedDocuments) => {
  const { conditions } = signInToSandbox('admin');
  conditions.add({ address: 'people/documents', body: { content: sentDocuments } });
  const documents = await documentsOf(shelf);
  expect(documents).toMatchObject(listedDocuments);
  expect(documents).toHaveLength(listedDocuments.length);
});

test('Categories that a colleague has added appear after a minute', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { requestsTo } = signInToSandbox('admin');
  for (const wait of [0, 30_000, 30_000]) {
    vi.setSystemTime(Date.now() + wait);
    await categoryRecordsIn(shelf.caid, 'COMPANY');
  }
  expect(requestsTo('/categories/company/')).toHaveLength(2);
});

test('A category with a numeric id is sent as a number when a file is stored', async () => {
  const { conditions, bodiesSentTo } = signInToSandbox('admin');
  conditions.add({ address: 'people/documents', body: { content: [{ ...letter, category: 4 }] } });
  const [{ category } = letter] = await documentsOf(shelf);
  const file = new File(['Hours'], 'Hours.txt', { type: 'text/plain' });
  const form = await formDataToStore({ category, name: '4', mimeType: file.type }, file);
  const remote = documentsRemote({
    store: post<unknown, FormData>()('/docmgmt/api/company/documents/contents/:caid'),
  });
  await remote.store({ caid: 'A10071' }, form).catch(() => undefined);
  const [stored] = bodiesSentTo('documents/contents') as [FormData];
  const metadata = await (stored.get('metadata') as File).text();
  expect(JSON.parse(metadata)).toMatchObject({ category: 4, name: '4' });
  const content = await (stored.get('file') as File).text();
  expect(content).toBe('Hours');
});
