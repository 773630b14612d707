import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { searchService, candidateService as service } from './client';

const key = { caid: 'A10071', applicantId: 'T10071-1' };
const applied = { ...key, jobPostId: 'P10071-1' };
const note = { text: 'Friendly.', visibleTo: [], requestId: 'r1' };
const worker = { caid: 'A10071', hireType: 'EMPLOYEE' };

interface Change {
  name: string;
  send(): Promise<unknown>;
}
const changesWithoutConfirmation: Change[] = [
  { name: 'A correction', send: () => service.correct(key, { firstName: 'Abe' }) },
  { name: 'A rating', send: () => service.rate(applied, { stars: 4 }) },
];
const changesToConfirm: Change[] = [
  {
    name: 'A status',
    send: () => service.changeStatus(key, { status: 'Phone call', jobPostId: 'P10071-1' }),
  },
  {
    name: 'A hire',
    send: () => service.hire({ caid: 'A10071', applicationId: 'A10071-1' }, { worker }),
  },
  { name: 'A note', send: () => service.addNote(key, note) },
  {
    name: 'A document',
    send: () => service.addDocument({ ...key, requestId: 'r1' }, new FormData()),
  },
];

test.each([...changesWithoutConfirmation, ...changesToConfirm])(
  '$name is saved if the service answers with “OK”',
  async ({ send }) => {
    signInToSandbox('admin').conditions.add({ body: 'OK', times: 1 });
    await send();
  },
);

test.each(changesWithoutConfirmation)(
  '$name is saved if the service answers without content',
  async ({ send }) => {
    signInToSandbox('admin').conditions.add({ body: {}, times: 1 });
    await send();
  },
);

test.each(changesToConfirm)(
  '$name counts as failed if the service answers without content',
  async ({ send }) => {
    signInToSandbox('admin').conditions.add({ body: {}, times: 1 });
    await expect(send()).rejects.toThrow('not confirmed that it has stored');
  },
);

const applications = [{ applicantId: '7' }];
test.each([
  { format: 'by name', body: { applications, total: 1 }, expected: applications, tooMany: false },
  { format: 'as they are', body: applications, expected: applications, tooMany: false },
  {
    format: 'in an envelope',
    body: { content: applications, tooMany: false },
    expected: applications,
    tooMany: false,
  },
  { format: 'too many', body: { tooMany: true, applications: null }, expected: [], tooMany: true },
  { format: 'none', body: { applications: [] }, expected: [], tooMany: false },
])('Reads the applications from a response: $format', async ({ body, expected, tooMany }) => {
  signInToSandbox('admin').conditions.add({ body, times: 1 });
  expect(await searchService.applications({ caid: 'A10071' })).toEqual({
    applications: expected,
    tooMany,
  });
});

test.each([
  ['by name', (orders: object[]) => ({ orders })],
  ['as they are', (orders: object[]) => orders],
  ['in an envelope', (content: object[]) => ({ content })],
])('Reads the screenings from a response: %s', async (_, answerWith) => {
  const { conditions } = signInToSandbox('admin');
  for (const orders of [[{ orderId: 'B1', status: 'Complete' }], []]) {
    conditions.add({ body: answerWith(orders), times: 1 });
    expect(await service.screenings(applied)).toEqual(orders);
  }
});

test('Reads the pay and the days of an offer even if the service sends a number and times', async () => {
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
