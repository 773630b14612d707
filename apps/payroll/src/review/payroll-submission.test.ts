import { inject } from '@vandrel/framework/injector';
import type { SubmissionStanding } from '@vandrel/payroll/records';
import { type PayrollKey, payPeriodStatusOf, payrollService } from '@vandrel/payroll/service';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { bakery, catering } from '../companies-for-tests';
import { QuickPayService } from '../services/pay-entry-services';
import { PayrollDataService } from '../state/payroll-data-service';
import { SinglePayrollInitializeManager } from '../state/single-payroll-initialize-manager';
import { PayrollSubmission } from './payroll-submission';
import { ReviewPayrollStateManager } from './review-payroll-state-manager';

/** Opens a payroll with pay, ready to be submitted. */
async function atReview() {
  const visitor = signInToSandbox('admin');
  const data = inject(PayrollDataService);
  const [next] = await data.getPayPeriods(bakery.displayId, ['INITIAL']);
  const key: PayrollKey = { clientId: bakery.displayId, payPeriodId: next!.primaryId.entityKey };
  await inject(SinglePayrollInitializeManager).open(bakery, key.payPeriodId);
  await inject(QuickPayService).getQuickPayData({ payPeriod: next! });
  const submission = inject(PayrollSubmission);
  await submission.findOut(key);
  const sent = () =>
    visitor.bodiesSentTo('/payrollsubmissions/').map(({ submissionId }) => submissionId);
  const status = async () => payPeriodStatusOf(await data.getPayPeriod(key));
  return {
    ...visitor,
    key,
    submission,
    review: inject(ReviewPayrollStateManager),
    sent,
    status,
  };
}

test('Clicking Submit repeatedly sends the payroll once, and then it shows as submitted everywhere', async () => {
  const { key, submission, review, sent, status, holdNextAnswer } = await atReview();
  const answer = holdNextAnswer();
  const presses = [1, 2, 3].map(() => submission.submit(key, {}));
  expect(submission.phaseOf(key)).toBe('sending');
  await submission.findOut(key);
  answer();
  await Promise.all(presses);
  expect(sent()).toHaveLength(1);
  expect(submission.phaseOf(key)).toBeUndefined();
  expect(await status()).toBe('SUBMITTED');
  expect(review.submitPayrollResponse?.submittedBy).toBe('Nora Okafor');
  expect(review.payrollState.isOpenForEntry).toBe(false);
});

test('A submitted payroll says whose child support the company has to send itself, and how much', async () => {
  const { key, submission, review } = await atReview();
  await inject(QuickPayService).payStandard(review.payrollState.selectedPayPeriod!, ['1', '11']);
  await submission.submit(key, {});
  expect(review.messages.map(({ messageText }) => messageText)).toEqual([
    'Child support of $120.00 was deducted from Omar Khalil’s pay. Your company has to send it itself.',
  ]);
});

test.each([
  ['ACH', 1],
  ['SDACH', 0],
  ['RTP', 0],
] as const)(
  'submitted after the deadline, on the day before the check date, a payroll by %s has %i holds',
  async (paymentOverride, holds) => {
    const { key, submission, review, world } = await atReview();
    const { checkDate, submitDateTime } = review.payrollState.selectedPayPeriod!;
    const late = new Date(new Date(submitDateTime!).getTime() + 3_600_000);
    expect(late < checkDate!.getDate()).toBe(true);
    world.setClock(late);
    await submission.submit(key, { paymentOverride });
    expect(review.payrollHolds).toHaveLength(holds);
  },
);

test('Submission details are read even if they come beside the payroll and without ID or payment method', async () => {
  const { key, submission, review, alter } = await atReview();
  alter('/payrollsubmissions', ({ data }) => {
    if (!data.submission) return;
    const { submissionId: _id, paymentMethod: _method, ...told } = data.submission;
    delete data.submission;
    Object.assign(data, told);
  });
  await submission.submit(key, { paymentOverride: 'SDACH' });
  expect([submission.phaseOf(key), review.submitPayrollResponse]).toMatchObject([
    undefined,
    { submittedBy: 'Nora Okafor', paymentMethod: 'SDACH' },
  ]);
});

test.each([404, 204])(
  'where the service has nothing to say about a submission (%i), the payroll itself tells whether there is one',
  async (status) => {
    const { key, submission, review, fetch } = await atReview();
    const answer = fetch.getMockImplementation()!;
    const isUnknown = (address: unknown, sent?: RequestInit) =>
      `${address}`.includes('/payrollsubmissions') && sent?.method === 'GET';
    fetch.mockImplementation(async (...asked) =>
      isUnknown(...asked) ? new Response(null, { status }) : answer(...asked),
    );
    await submission.findOut(key);
    expect(submission.phaseOf(key)).toBeUndefined();
    expect(review.isSubmitSuccessful()).toBe(false);
    await submission.submit(key, {});
    review.reset();
    await submission.findOut(key);
    expect(submission.phaseOf(key)).toBeUndefined();
    expect(review.isSubmitSuccessful()).toBe(true);
    expect(review.payrollState.isOpenForEntry).toBe(false);
  },
);

test('Messages and holds in a submission response are shown, even if only the payroll contains the holds', async () => {
  const { key, submission, review, alter } = await atReview();
  alter('/payrollsubmissions', (answer: any) => {
    if (!answer.data.submission) return;
    delete answer.data.holds;
    Object.assign(answer.data.payPeriod, {
      payPeriodHolds: [{ holdTypeId: 7 }],
      holdDescriptions: ['Bank change'],
    });
    answer.messages = [
      { messageId: '200 OK', messageText: 'OK' },
      { messageId: 'PAY12', messageText: 'Pay the transit tax yourself.' },
    ];
  });
  await submission.submit(key, {});
  expect(review.messages.map(({ messageText }) => messageText)).toEqual([
    'Pay the transit tax yourself.',
  ]);
  expect(review.payrollHolds).toMatchObject([{ message: 'Bank change' }]);
});

test.each([
  ['ERROR', 0],
  [undefined, 1],
])(
  'where a message with the status %s is all that answers a submission, that says whether it was refused',
  async (messageStatus, arrived) => {
    const { key, submission, review, alter } = await atReview();
    let isAnswered = false;
    alter('/payrollsubmissions', (answer: any) => {
      if (isAnswered || !answer.data.submission) return;
      isAnswered = true;
      answer.data = null;
      answer.messages = [
        { messageId: 'PAY13', messageText: 'About the bank account', messageStatus },
      ];
    });
    const outcome = await submission.submit(key, {}).then(
      () => undefined,
      ({ messageGroup }) => messageGroup.messages[0].messageId,
    );
    expect([outcome, review.isSubmitSuccessful()]).toEqual(
      arrived ? [undefined, true] : ['PAY13', false],
    );
  },
);

test('A submitted payroll can’t be changed, even if the service has its own name for that status', async () => {
  const { key, submission, review, alter } = await atReview();
  const rename = ({ payPeriodStatusType: type }: any) =>
    type.id === 'SUBMITTED' && Object.assign(type, { id: 9, name: 'Processing' });
  alter('/payperiods/', ({ data }) => rename(data));
  alter('/payrollsubmissions', ({ data }) => rename(data.payPeriod));
  await submission.submit(key, {});
  expect(review.payrollState.isOpenForEntry).toBe(false);
  await expect(review.payrollState.mustBeOpen()).rejects.toThrow();
});

test('After a lost response, the page finds out that the payroll was submitted', async () => {
  const { key, submission, review, sent, loseNextAnswer } = await atReview();
  loseNextAnswer();
  await submission.submit(key, {});
  expect(sent()).toHaveLength(1);
  expect(submission.phaseOf(key)).toBeUndefined();
  expect(review.isSubmitSuccessful()).toBe(true);
});

test('A payroll that wasn’t received can be sent again with the same ID, but only once that is certain', async () => {
  const { key, submission, review, sent, conditions } = await atReview();
  conditions.add({ address: '/payrollsubmissions', status: 503 });
  await submission.submit(key, {});
  expect(submission.phaseOf(key)).toBe('unknown');
  await submission.submit(key, {});
  expect(sent().length).toBe(0);
  conditions.clear();
  await submission.findOut(key);
  conditions.add({ address: '/payrollsubmissions', method: 'POST', status: 503, times: 1 });
  await submission.submit(key, {});
  expect(submission.phaseOf(key)).toBe('notArrived');
  expect(review.isSubmitSuccessful()).toBe(false);
  await submission.submit(key, {});
  expect(new Set(sent()).size).toBe(1);
  expect(sent()).toHaveLength(2);
  expect(review.isSubmitSuccessful()).toBe(true);
});

test('A payroll that a colleague has submitted isn’t submitted again, but its payment method can change', async () => {
  const { key, submission, review, sent } = await atReview();
  const changed = {
    name: 'ValidationError',
    messageGroup: { messages: [{ text: 'qel.core.edit.theirsToo' }] },
  };
  await payrollService.submitPayroll(key, { submissionId: 'a colleague’s' });
  await expect(submission.submit(key, {})).rejects.toMatchObject(changed);
  expect(submission.phaseOf(key)).toBeUndefined();
  expect(sent()).toEqual(['a colleague’s']);

  await submission.findOut(key);
  const replaces = review.submitPayrollResponse!.submissionId;
  await submission.submit(key, { paymentOverride: 'SDACH', replaces });
  expect(review.submitPayrollResponse?.paymentMethod).toBe('SDACH');
  expect(review.payrollState.selectedPayPeriod?.hasTimeDelay).toBe(true);
  await expect(submission.submit(key, { replaces })).rejects.toMatchObject(changed);
  expect(sent()).toHaveLength(2);
});

test('A response about one payroll doesn’t show for another', async () => {
  const { key, submission, review, holdNextAnswer, status } = await atReview();
  const answer = holdNextAnswer();
  const submitting = submission.submit(key, {});
  const manager = inject(SinglePayrollInitializeManager);
  const [done] = await inject(PayrollDataService).getPayPeriods(catering.displayId, ['RELEASED']);
  await manager.open(catering, done!.primaryId.entityKey);
  answer();
  await submitting;
  expect(await status()).toBe('SUBMITTED');
  expect(review.submitPayrollResponse).toBeUndefined();
  expect(review.payrollState.selectedPayPeriod?.primaryId).toEqual(done!.primaryId);
});

test('Status requests for two payrolls at the same time both get their response', async () => {
  const receive = vi.fn();
  const standing = async ({ payPeriodId }: { payPeriodId: unknown }) =>
    ({ payPeriodId, submission: null }) as unknown as SubmissionStanding;
  const submission = new PayrollSubmission({ submission: standing, submitPayroll: vi.fn() }, {
    receive,
  } as never);
  await Promise.all(
    ['1', '2'].map((payPeriodId) => submission.findOut({ clientId: '1', payPeriodId })),
  );
  expect(receive.mock.calls.map(([, standing]) => standing.payPeriodId)).toEqual(['1', '2']);
});
