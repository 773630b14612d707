import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { asStrings, rows as listed, record } from '../answers/answers';
import type { OperationResponse } from '../data-operations/data-operations';
import { mayBeDeleted, ValidationError } from '../errors/errors';
import { fillRegistry } from '../page/page';
import { RecordForm } from '../transfer/transfer';
import { get, head, post, remoteOperation, restService } from './rest-service';

const ours = 'https://pay.example';
const company = 'clients=ca::clientId';
const rows = {
  payees: get<string[]>()(
    `/payees/:payPeriodId?${company}&group=:group?&page=:page?&sort=name:asc`,
    { headers: { 'x-kind': 'row' } },
  ),
  check: post<string[], { pks: string[] }>()(`/payees/:payPeriodId/checks?${company}`),
  notes: get<string[]>()('/notes?of=:worker?'),
  hasToken: head()('/clients/:client/token'),
  rename: remoteOperation<string, { name: string }>()(
    '/do/json/payeeRemote/rename',
    ({ pk }: { pk: number }, { name }) => ({ pk, name }),
  ),
};

const fetch = vi.fn<typeof globalThis.fetch>();
beforeEach(() => {
  vi.stubGlobal('fetch', fetch);
  fetch.mockReset().mockImplementation(async () => Response.json({ data: ['Marisol'] }));
  fillRegistry({ urlPrefix: { nonCdn: { 'pay.url': `${ours}/deployed` } } });
});
afterEach(() => fillRegistry({}));
const lastRequest = () => {
  const [url, { method, body, headers }] = fetch.mock.lastCall as [string, RequestInit];
  return {
    url: url.replace(ours, ''),
    method,
    body: body && JSON.parse(String(body)),
    headers: headers as Headers,
  };
};

test('Fills in the URL of a call, and leaves out missing optional parameters', async () => {
  const service = restService('pay.url', rows);
  await service.payees({ payPeriodId: 'a/b', clientId: 7 });
  expect(lastRequest()).toMatchObject({
    url: '/deployed/payees/a%2Fb?clients=ca:7&sort=name:asc',
    method: 'GET',
  });
  await service.payees({ payPeriodId: 1, clientId: 7, group: ['x', 'y'], page: undefined });
  expect(lastRequest().url).toBe('/deployed/payees/1?clients=ca:7&sort=name:asc&group=x&group=y');
  await service.notes();
  expect(lastRequest().url).toBe('/deployed/notes');
  await service.notes({ worker: 3 });
  expect(lastRequest().url).toBe('/deployed/notes?of=3');
  await service.check({ payPeriodId: 1, clientId: 7 }, { pks: ['1'] });
  expect(lastRequest()).toMatchObject({
    url: '/deployed/payees/1/checks?clients=ca:7',
    method: 'POST',
    body: { pks: ['1'] },
  });
  expect(await service.rename({ pk: 1 }, { name: 'Cole' })).toEqual(['Marisol']);
  expect(lastRequest()).toMatchObject({
    url: '/deployed/do/json/payeeRemote/rename',
    body: { destination: 'payeeRemote', operation: 'rename', params: [{ pk: 1, name: 'Cole' }] },
  });
});

test('The registry entry is put before a URL, or replaces its beginning', async () => {
  const urlWith = async (entry: Parameters<typeof restService>[0]) => {
    await restService(entry, rows).notes();
    return lastRequest().url;
  };
  expect(await urlWith(['pay.url', `${ours}/pay-rem`])).toBe('/deployed/notes');
  expect(await urlWith(['other.url', `${ours}/pay-rem`])).toBe('/pay-rem/notes');
});

test('A service with two registry entries chooses one for each call', async () => {
  let isNew = false;
  const service = restService(() => (isNew ? `${ours}/new` : `${ours}/old`), rows);
  await service.notes();
  expect(lastRequest().url).toBe('/old/notes');
  isNew = true;
  fetch.mockResolvedValueOnce(new Response(null, { status: 404 }));
  await expect(service.hasToken({ client: 7 })).rejects.toMatchObject({
    causedBy: { status: 404 },
  });
  expect(lastRequest()).toMatchObject({ url: '/new/clients/7/token', method: 'HEAD' });
});

test('A service can add its own headers, and convert responses and errors', async () => {
  const service = restService('pay.url', rows, {
    headers: () => ({ 'Accept-Language': 'es', 'x-kind': 'service' }),
    read: ({ data }) => {
      if (!data.data) throw new Error('No answer of the service.');
      return data.data;
    },
    refuse: (failure) => new ValidationError((failure as Error).message),
  });
  expect(await service.payees({ payPeriodId: 1, clientId: 7 })).toEqual(['Marisol']);
  expect(lastRequest().headers.get('accept-language')).toBe('es');
  expect(lastRequest().headers.get('x-kind')).toBe('row');
  fetch.mockResolvedValueOnce(new Response('', { status: 409, statusText: 'Taken' }));
  await expect(service.notes()).rejects.toMatchObject({
    name: 'ValidationError',
    message: 'Taken',
  });
  fetch.mockResolvedValueOnce(Response.json({}));
  await expect(service.notes()).rejects.toMatchObject({ name: 'ValidationError' });
});

test('A refusal with a success status is detected before the response is read', async () => {
  const check = ({ data }: OperationResponse) => {
    if (data.isRefused) throw new ValidationError('Not today.');
  };
  const service = restService('pay.url', { notes: listed(get<string>()('/notes')) }, { check });
  fetch.mockResolvedValueOnce(Response.json({ content: ['Marisol'], isRefused: true }));
  await expect(service.notes()).rejects.toThrow('Not today.');
});

test('After a 404 response, a single record may have been deleted, but not a company or a list', async () => {
  const service = restService('pay.url', {
    goal: get<object>()('/company/:caid/goals/:goalId'),
    notesOfGoal: get<object[]>()('/company/:caid/goals/:id/notes'),
    goals: get<object[]>()('/company/:caid/people/:weid/goals?categoryId=:categoryId?'),
    company: get<object>()('/company/:clientId'),
  });
  fetch.mockImplementation(async () => new Response(null, { status: 404 }));
  const given = { caid: 'A', goalId: 1, id: 1, weid: 'W', clientId: 1 };
  const calls = Object.values<(params: typeof given) => Promise<unknown>>(service);
  const failures = await Promise.all(calls.map((ask) => ask(given).catch((failure) => failure)));
  expect(failures.map(mayBeDeleted)).toEqual([true, true, false, false]);
});

test('An invalid response isn’t cached', async () => {
  const service = restService('pay.url', {
    notes: listed(get<string>()('/notes', { cache: true })),
  });
  fetch.mockResolvedValueOnce(new Response('<h1>Sign in</h1>'));
  await expect(service.notes()).rejects.toThrow();
  fetch.mockResolvedValueOnce(Response.json(['Marisol']));
  expect(await service.notes()).toEqual(['Marisol']);
  expect(await service.notes()).toEqual(['Marisol']);
});

test('An id that arrived as text isn’t confused with a number of the same value', async () => {
  const write = { save: post<unknown, unknown>()('/save') };
  const service = restService(
    'pay.url',
    { payees: record(get<object>()('/payees')), ...write },
    asStrings(/^(id|pk)$/),
  );
  fetch.mockResolvedValueOnce(Response.json({ holds: [{ id: 3 }], payees: [{ pk: '3' }] }));
  await service.payees();
  await service.save({}, { pks: ['3'], workerPKs: ['3'], holdId: '3' });
  expect(lastRequest().body).toEqual({ pks: ['3'], workerPKs: ['3'], holdId: 3 });
});

test('An id that arrived as a number is sent back as a number, and user input stays text', async () => {
  const write = {
    save: post<unknown, unknown>()('/save'),
    operate: remoteOperation<unknown, unknown>()('/do/json/payeeRemote/save'),
  };
  const service = restService(
    'pay.url',
    { payees: listed(get<object>()('/payees')), ...write },
    asStrings(/^id$|I[dD]s?$|Key$|Code$/),
  );
  const payee = {
    id: 7,
    jobCode: 12,
    employeeId: '1001',
    place: { entityKey: 8, name: '7' },
    teamIds: [9],
  };
  fetch.mockResolvedValueOnce(Response.json([payee]));
  const [read] = await service.payees();
  expect(read).toEqual({
    id: '7',
    jobCode: '12',
    employeeId: '1001',
    place: { entityKey: '8', name: '7' },
    teamIds: ['9'],
  });

  for (const [body, expected] of [
    [
      { ...read, title: '7' },
      { ...payee, title: '7' },
    ],
    // These properties refer to other records.
    [
      { payeeId: '7', placeIds: ['8', '11'] },
      { payeeId: 7, placeIds: [8, '11'] },
    ],
    [
      ['7', '8'],
      [7, 8],
    ],
    // Users type these values, so they don't refer to records, whatever their names are.
    [
      { displayId: '7', linkedInAccountId: '7', taxPayerId: '7' },
      { displayId: '7', linkedInAccountId: '7', taxPayerId: '7' },
    ],
    [
      [{ op: 'replace', path: '/displayId', value: '7' }],
      [{ op: 'replace', path: '/displayId', value: '7' }],
    ],
    // An employee number can look like the id of a record. A tax code can have the same digits as
    // another code.
    [
      { employeeId: '7', taxCode: '12' },
      { employeeId: '7', taxCode: '12' },
    ],
    [
      [
        { op: 'replace', path: '/places/0/placeId', value: '8' },
        { op: 'add', path: '/name', value: '7' },
      ],
      [
        { op: 'replace', path: '/places/0/placeId', value: 8 },
        { op: 'add', path: '/name', value: '7' },
      ],
    ],
  ]) {
    await service.save({}, body);
    expect(lastRequest().body).toEqual(expected);
  }
  const asAttributes = (id: unknown) => ({
    ns: 'com.vandrel.Payee',
    attrs: [{ name: 'payeeId', value: id, changed: true }],
  });
  await service.operate({}, asAttributes('7'));
  expect(lastRequest().body.params).toEqual([asAttributes(7)]);

  // JSON that is sent together with a file.
  const file = new File(['[{"id":"7"}]'], 'payees.json', { type: 'application/json' });
  const form = new RecordForm({ payee: { id: '7', title: '7' }, payeeIds: ['7'] });
  form.set('file', file);
  await service.save({}, form);
  const parts = [...(fetch.mock.lastCall![1]!.body as FormData)].map(async ([name, part]) => [
    name,
    await (part as File).text(),
  ]);
  expect(Object.fromEntries(await Promise.all(parts))).toEqual({
    payee: '{"id":7,"title":"7"}',
    payeeIds: '[7]',
    file: await file.text(),
  });

  // Another `restService` with the same registry key.
  await restService('pay.url', write).save({}, { id: '7' });
  expect(lastRequest().body).toEqual({ id: 7 });
  // Other services can use strings for the same ids, and so can other calls with the same registry
  // key.
  await restService('pay.url', write, { hasOwnIds: true }).save({}, { id: '7' });
  expect(lastRequest().body).toEqual({ id: '7' });
  await restService('other.url', write).save({}, { id: '7' });
  expect(lastRequest().body).toEqual({ id: '7' });
});

/** Never called. It only makes TypeScript check these calls. */
export function mistakes() {
  const service = restService('pay.url', rows);
  // @ts-expect-error: The pay period is missing.
  void service.payees({ clientId: 7 });
  // @ts-expect-error: There is no parameter "asc". It is a part of the address.
  void service.payees({ payPeriodId: 1, clientId: 7, asc: 1 });
  // @ts-expect-error: The body is missing.
  void service.check({ payPeriodId: 1, clientId: 7 });
  // @ts-expect-error: The key of the record is missing.
  void service.rename({}, { name: 'Cole' });
}
