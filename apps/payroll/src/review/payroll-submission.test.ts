import { inject } from '@vandrel/framework/injector';
import type { SubmissionState } from '@vandrel/payroll/records';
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
async function openPaidPayroll() {
  const visitor = signInToSandbox('admin');
  const data = inject(PayrollDataService);
  const [payPeriod] = await data.getPayPeriods(bakery.displayId, ['INITIAL']);
  const payPeriodId = payPeriod!.primaryId.entityKey;
  const key: PayrollKey = { clientId: bakery.displayId, payPeriodId };
  await inject(SinglePayrollInitializeManager).open(bakery, payPeriodId);
  await inject(QuickPayService).getQuickPayData({ payPeriod: payPeriod! });
  const submission = inject(PayrollSubmission);
  await submission.findOut(key);
  const sentIds = () =>
    visitor.bodiesSentTo('/payrollsubmissions/').map(({ submissionId }) => submissionId);
  const loadStatus = async () => payPeriodStatusOf(await data.getPayPeriod(key));
  const review = inject(ReviewPayrollStateManager);
  return { ...visitor, key, submission, review, sentIds, loadStatus };
}

test('Clicking Submit repeatedly sends the payroll once, and then it shows as submitted everywhere', async () => {
  const { key, submission, review, sentIds, loadStatus, holdNextAnswer } = await openPaidPayroll();
  const releaseAnswer = holdNextAnswer();
  const clicks = [1, 2, 3].map(() => submission.submit(key, {}));
  expect(submission.phaseOf(key)).toBe('sending');
  await submission.findOut(key);
  releaseAnswer();
  await Promise.all(clicks);
  expect(sentIds()).toHaveLength(1);
  expect(submission.phaseOf(key)).toBeUndefined();
  expect(await loadStatus()).toBe('SUBMITTED');
  expect(review.submitPayrollResponse?.submittedBy).toBe('Nora Okafor');
  expect(review.payrollState.isOpenForEntry).toBe(false);
});

test('A submitted payroll says whose child support the company has to send itself, and how much', async () => {
  const { key, submission, review } = await openPaidPayroll();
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
  'A payroll by %s, submitted after the deadline on the day before the check date, has %i holds',
  async (paymentOverride, holds) => {
    const { key, submission, review, world } = await openPaidPayroll();
    const { checkDate, submitDateTime } = review.payrollState.selectedPayPeriod!;
    const late = new Date(new Date(submitDateTime!).getTime() + 3_600_000);
    expect(late < checkDate!.getDate()).toBe(true);
    world.setClock(late);
    await submission.submit(key, { paymentOverride });
    expect(review.payrollHolds).toHaveLength(holds);
  },
);

test('Submission details are read even if they come beside the payroll and without ID or payment method', async () => {
  const { key, submission, review, alter } = await openPaidPayroll();
  alter('/payrollsubmissions', ({ data }) => {
    if (!data.submission) return;
    const { submissionId: _id, paymentMethod: _method, ...details } = data.submission;
    delete data.submission;
    Object.assign(data, details);
  });
  await submission.submit(key, { paymentOverride: 'SDACH' });
  expect(submission.phaseOf(key)).toBeUndefined();
  expect(review.submitPayrollResponse).toMatchObject({
    submittedBy: 'Nora Okafor',
    paymentMethod: 'SDACH',
  });
});

test.each([404, 204])(
  'If the service has no data about submissions (%i), the payroll’s status shows whether it is submitted',
  async (status) => {
    const { key, submission, review, fetch } = await openPaidPayroll();
    const answer = fetch.getMockImplementation()!;
    fetch.mockImplementation(async (address, init) => {
      const isAboutSubmission =
        `${address}`.includes('/payrollsubmissions') && init?.method === 'GET';
      return isAboutSubmission ? new Response(null, { status }) : answer(address, init);
    });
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
  const { key, submission, review, alter } = await openPaidPayroll();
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
  ['ERROR', false],
  [undefined, true],
])(
  'If a submission is answered only with a message, its status (%s) shows whether it was refused',
  async (messageStatus, isSubmitted) => {
    const { key, submission, review, alter } = await openPaidPayroll();
    let isAnswered = false;
    alter('/payrollsubmissions', (answer: any) => {
      if (isAnswered || !answer.data.submission) return;
      isAnswered = true;
      answer.data = null;
      answer.messages = [
        { messageId: 'PAY13', messageText: 'About the bank account', messageStatus },
      ];
    });
    const submitting = submission.submit(key, {});
    if (isSubmitted) await submitting;
    else {
      const messageGroup = { messages: [{ messageId: 'PAY13' }] };
      await expect(submitting).rejects.toMatchObject({ messageGroup });
    }
    expect(review.isSubmitSuccessful()).toBe(isSubmitted);
  },
);

test('A submitted payroll can’t be changed, even if the service has its own name for that status', async () => {
  const { key, submission, review, alter } = await openPaidPayroll();
  const rename = ({ payPeriodStatusType: type }: any) =>
    type.id === 'SUBMITTED' && Object.assign(type, { id: 9, name: 'Processing' });
  alter('/payperiods/', ({ data }) => rename(data));
  alter('/payrollsubmissions', ({ data }) => rename(data.payPeriod));
  await submission.submit(key, {});
  expect(review.payrollState.isOpenForEntry).toBe(false);
  await expect(review.payrollState.mustBeOpen()).rejects.toThrow();
});

test('After a lost response, the page finds out that the payroll was submitted', async () => {
  const { key, submission, review, sentIds, loseNextAnswer } = await openPaidPayroll();
  loseNextAnswer();
  await submission.submit(key, {});
  expect(sentIds()).toHaveLength(1);
  expect(submission.phaseOf(key)).toBeUndefined();
  expect(review.isSubmitSuccessful()).toBe(true);
});

test('A payroll isn’t submitted while its status can’t be loaded, and the next try works', async () => {
  const { key, submission, review, sentIds, conditions } = await openPaidPayroll();
  conditions.add({ address: '/payrollsubmissions', status: 503 });
  await expect(submission.submit(key, {})).rejects.toThrow();
  expect(submission.phaseOf(key)).toBeUndefined();
  expect(sentIds()).toEqual([]);
  conditions.clear();
  await submission.submit(key, {});
  expect(review.isSubmitSuccessful()).toBe(true);
});

test('A payroll that wasn’t received can be sent again with the same ID, but only once that is certain', async () => {
  const { key, submission, review, sentIds, conditions, fetch } = await openPaidPayroll();
  const answer = fetch.getMockImplementation()!;
  fetch.mockImplementation(async (address, init) => {
    // From the submission on, the service can't be reached.
    if (init?.method === 'POST' && `${address}`.includes('/payrollsubmissions'))
      conditions.add({ address: '/payrollsubmissions', status: 503 });
    return answer(address, init);
  });
  await submission.submit(key, {});
  expect(submission.phaseOf(key)).toBe('unknown');
  await submission.submit(key, {});
  expect(sentIds()).toHaveLength(1);
  fetch.mockImplementation(answer);
  conditions.clear();
  await submission.findOut(key);
  expect(submission.phaseOf(key)).toBe('notArrived');
  expect(review.isSubmitSuccessful()).toBe(false);
  await submission.submit(key, {});
  expect(sentIds()).toHaveLength(2);
  expect(sentIds()[0]).toBe(sentIds()[1]);
  expect(review.isSubmitSuccessful()).toBe(true);
});

test('A payroll that a colleague has submitted isn’t submitted again, but its payment method can change', async () => {
  const { key, submission, review, sentIds } = await openPaidPayroll();
  const changedByColleague = {
    name: 'ValidationError',
    messageGroup: { messages: [{ text: 'qel.core.edit.theirsToo' }] },
  };
  await payrollService.submitPayroll(key, { submissionId: 'a colleague’s' });
  await expect(submission.submit(key, {})).rejects.toMatchObject(changedByColleague);
  expect(submission.phaseOf(key)).toBeUndefined();
  expect(sentIds()).toEqual(['a colleague’s']);

  await submission.findOut(key);
  const replaces = review.submitPayrollResponse!.submissionId;
  await submission.submit(key, { paymentOverride: 'SDACH', replaces });
  expect(review.submitPayrollResponse?.paymentMethod).toBe('SDACH');
  expect(review.payrollState.selectedPayPeriod?.hasTimeDelay).toBe(true);
  await expect(submission.submit(key, { replaces })).rejects.toMatchObject(changedByColleague);
  expect(sentIds()).toHaveLength(2);
});

test('A response about one payroll doesn’t show for another', async () => {
  const { key, submission, review, holdNextAnswer, loadStatus } = await openPaidPayroll();
  const releaseAnswer = holdNextAnswer();
  const submitting = submission.submit(key, {});
  const manager = inject(SinglePayrollInitializeManager);
  const [released] = await inject(PayrollDataService).getPayPeriods(catering.displayId, [
    'RELEASED',
  ]);
  await manager.open(catering, released!.primaryId.entityKey);
  releaseAnswer();
  await submitting;
  expect(await loadStatus()).toBe('SUBMITTED');
  expect(review.submitPayrollResponse).toBeUndefined();
  expect(review.payrollState.selectedPayPeriod?.primaryId).toEqual(released!.primaryId);
});

test('Status requests for two payrolls at the same time both get their response', async () => {
  const receive = vi.fn();
  const standing = async ({ payPeriodId }: { payPeriodId: unknown }) =>
    ({ payPeriodId, submission: null }) as unknown as SubmissionState;
  const submission = new PayrollSubmission({ submission: standing, submitPayroll: vi.fn() }, {
    receive,
  } as never);
  await Promise.all(
    ['1', '2'].map((payPeriodId) => submission.findOut({ clientId: '1', payPeriodId })),
  );
  expect(receive.mock.calls.map(([, standing]) => standing.payPeriodId)).toEqual(['1', '2']);
});
