import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { searchService, candidateService as service } from './client';

const key = { caid: 'A10071', applicantId: 'T10071-1' };
const applied = { ...key, jobPostId: 'P10071-1' };
const note = { text: 'Friendly.', visibleTo: [], requestId: 'r1' };
const worker = { caid: 'A10071', hireType: 'EMPLOYEE' };

const changes: [what: string, isLookedFor: boolean, send: () => Promise<unknown>][] = [
  ['a correction', false, () => service.correct(key, { firstName: 'Abe' })],
  ['a rating', false, () => service.rate(applied, { stars: 4 })],
  [
    'a status',
    true,
    () => service.changeStatus(key, { status: 'Phone call', jobPostId: 'P10071-1' }),
  ],
  ['a hire', true, () => service.hire({ caid: 'A10071', applicationId: 'A10071-1' }, { worker })],
  ['a note', true, () => service.addNote(key, note)],
  ['a document', true, () => service.addDocument({ ...key, requestId: 'r1' }, new FormData())],
];

test.each(changes)(
  '%s is stored once the service says so; where it says nothing, it is looked for: %s',
  async (_, isLookedFor, send) => {
    const { conditions } = signInToSandbox('admin');
    conditions.add({ body: 'OK', times: 1 });
    await send();
    conditions.add({ body: {}, times: 1 });
    if (isLookedFor) await expect(send()).rejects.toThrow('not confirmed that it has stored');
    else await send();
  },
);

const applications = [{ applicantId: '7' }];
test.each([
  ['by name', { applications, total: 1 }, applications, false],
  ['as they are', applications, applications, false],
  ['in an envelope', { content: applications, tooMany: false }, applications, false],
  ['too many', { tooMany: true, applications: null }, [], true],
  ['none', { applications: [] }, [], false],
])('Reads the applications from a response: %s', async (_, body, found, tooMany) => {
  signInToSandbox('admin').conditions.add({ body, times: 1 });
  expect(await searchService.applications({ caid: 'A10071' })).toEqual({
    applications: found,
    tooMany,
  });
});

test.each([
  ['by name', (orders: object[]) => ({ orders })],
  ['as they are', (orders: object[]) => orders],
  ['in an envelope', (content: object[]) => ({ content })],
])('Reads the screenings from a response: %s', async (_, inForm) => {
  const { conditions } = signInToSandbox('admin');
  for (const orders of [[{ orderId: 'B1', status: 'Complete' }], []]) {
    conditions.add({ body: inForm(orders), times: 1 });
    expect(await service.screenings(applied)).toEqual(orders);
  }
});

test('Reads the pay and the days of an offer, also if they are a number and times', async () => {
  const { conditions } = signInToSandbox('admin');
  const offer = { id: 'O1', text: 'Welcome', created: '2026-12-20T09:00:00Z', state: 'ACCEPTED' };
  const salary = { minimumPay: 24.5, payPeriod: 'HOUR' };
  const times = { startDate: '2027-01-18T00:00:00.000Z', answerBy: '2027-01-11T00:00:00.000Z' };
  conditions.add({ body: [{ ...offer, ...times, salary }], times: 1 });
  expect(await service.offers({ caid: 'A10071', applicationId: 'A10071-1' })).toEqual([
    {
      ...offer,
      startDate: '2027-01-18',
      answerBy: '2027-01-11',
      salary: { minimumPay: '24.5', payPeriod: 'HOUR' },
    },
  ]);
});
