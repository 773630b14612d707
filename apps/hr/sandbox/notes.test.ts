import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { selfAccessErrorCode } from '../src/data/note-codes';
import type { Note, NoteInput } from '../src/data/notes';

const sandbox = sandboxPerTest('admin');
const { ask, jsonOf } = sandbox;
const base = '/hrlog-rem/companies/A10071';
const marisol = 'W1000';
const cole = 'W1001';
const tove = 'W1004';

const talk: NoteInput = {
  title: 'A talk',
  text: 'About <b>flour</b>.',
  meetingUrl: '',
  tags: ['Career'],
  subjectWEId: marisol,
  hasAccess: [],
};
function form(part: string, input: object, file?: File) {
  const data = new FormData();
  data.append(part, new Blob([JSON.stringify(input)], { type: 'application/json' }));
  if (file) data.append('attachment', file);
  return data;
}
const postNote = (username: string, input: object = {}, file?: File) =>
  ask(username, `POST ${base}/logs`, form('newLog', { ...talk, ...input }, file));
async function createNote(username: string, input?: object, file?: File): Promise<Note> {
  const answer = await postNote(username, input, file);
  expect(answer.status).toBe(200);
  return (await answer.json()).content;
}
async function titles(username: string, query = ''): Promise<string[]> {
  const { content } = await jsonOf(username, `GET ${base}/logs?${query}`);
  return content.map(({ title }: Note) => title);
}

test('A note is visible to its author and chosen readers, and to its subject only if it is shared', async () => {
  const { guid } = sandbox.world.users.find(({ username }) => username === 'cbennett')!;
  const secret = await createNote('supervisor', { hasAccess: [{ ueid: guid, canModify: true }] });
  const shared = await createNote('supervisor', {
    title: 'Shared',
    hasAccess: [{ weid: marisol }],
  });

  expect(await titles('supervisor', `weid=${marisol}`)).toEqual(
    expect.arrayContaining(['A talk', 'Shared']),
  );
  expect(await titles('cbennett', `weid=${marisol}`)).toContain('A talk');
  expect(await titles('admin', `weid=${marisol}`)).not.toContain('A talk');
  expect(await titles('employee')).toContain('Shared');
  expect(await titles('employee')).not.toContain('A talk');

  const statusOf = async (username: string, address: string, sent?: object) =>
    (await ask(username, address, sent)).status;
  expect(
    await statusOf('employee', `POST ${base}/logs/${shared.id}/replies`, { text: 'Thank you' }),
  ).toBe(200);
  expect(
    await statusOf('employee', `POST ${base}/logs/${secret.id}/replies`, { text: 'Thank you' }),
  ).toBe(403);
  expect(await statusOf('colleague', `GET ${base}/logs/${shared.id}?admin=false`)).toBe(403);
  // A reader of a shared note can't change it, whatever access the author sent.
  expect(await statusOf('cbennett', `DELETE ${base}/logs/${secret.id}`)).toBe(403);
});

test('Administrators can’t read notes about themselves, and employees can’t read notes about others', async () => {
  const about = await ask('supervisor', `GET ${base}/logs?weid=${tove}`);
  expect(about.status).toBe(400);
  expect((await about.json()).errors[0].code).toEqual(selfAccessErrorCode);
  expect(await titles('supervisor')).toEqual([]);
  expect((await ask('employee', `GET ${base}/logs?weid=${cole}`)).status).toBe(403);
  expect((await ask('admin', `GET ${base}/logs`)).status).toBe(401);
});

test('An employee’s note goes to their supervisor and can’t be changed afterwards', async () => {
  const note = await createNote('employee', { hasAccess: undefined, subjectWEId: cole });
  expect(note.subjectWEId).toBe(marisol);
  expect(await titles('supervisor', `weid=${marisol}`)).toContain('A talk');
  expect(
    (await ask('employee', `PUT ${base}/logs/${note.id}`, form('updateLog', talk))).status,
  ).toBe(403);
  // He has no supervisor.
  expect((await postNote('cbennett', { hasAccess: undefined })).status).toBe(422);
});

test('A note that is sent twice is saved once, and one with a virus is never saved', async () => {
  const before = (await titles('admin', `weid=${marisol}`)).length;
  const first = await createNote('admin', { requestId: 'a' });
  const second = await createNote('admin', { requestId: 'a' });
  expect(second.id).toBe(first.id);
  expect(
    (await postNote('admin', {}, new File(['x'], 'infected.pdf'))).headers.get('x-virus-id'),
  ).toBeTruthy();
  expect(await titles('admin', `weid=${marisol}`)).toHaveLength(before + 1);
});

test('Changing a note keeps its attached file until the file is removed', async () => {
  const { id, attachments } = await createNote('admin', {}, new File(['flour'], 'flour.txt'));
  const address = `${base}/logs/${id}`;
  const file = `GET /hrlog-rem/documents/${attachments[0]!.docId}?caid=A10071&logId=${id}&isAdmin=true`;
  const change = (input: object) =>
    ask('admin', `PUT ${address}`, form('updateLog', { ...talk, ...input }));

  expect((await change({ attachments })).status).toBe(200);
  expect(await (await ask('admin', file)).text()).toBe('flour');
  expect((await change({ attachments: [] })).status).toBe(200);
  expect((await ask('admin', file)).status).toBe(404);
});

test('Notes about several employees are printed together, but only those that the user may read', async () => {
  await createNote('admin');
  await createNote('admin', { subjectWEId: cole, title: 'Plans' });
  const report = (weids: string) =>
    ask(
      'admin',
      `GET ${base}/workers-report?weids=${encodeURIComponent(weids)}&tags=Career&timeZone=America%2FDenver`,
    );
  const page = await (await report(`${marisol}|${cole}`)).text();
  expect(page).toMatch(/Marisol Alvarez.*A talk.*About &lt;b&gt;flour.*Cole Bennett.*Plans/s);
  expect(page).not.toContain('Early shifts');
});
