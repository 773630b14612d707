import { fill } from '@vandrel/core/fill';
import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { frameworkTexts } from '@vandrel/framework/texts';
import type { PayrollTilePayPeriod, TileHold } from '@vandrel/payroll/records';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { addDays } from 'date-fns';
import { expect, test, vi } from 'vitest';
import { callToAction } from './call-to-action';
import { en, type Key } from './texts/en';
import { payrollTileService } from './tile-service';
import { lateKey, statusKey, timingTextOf, variantOf } from './wording';

const englishTexts = await (frameworkTexts as (locale: string) => Promise<Record<string, string>>)(
  'en',
);
const textOf = ([key, ...values]: readonly [Key, ...string[]]) =>
  fill(en[key], values).replaceAll(/[\u202f\u00a0]/g, ' ');

/** Signs an administrator in at the given time, in the given time zone. */
function signInAt(now: string, zone: string) {
  vi.stubEnv('TZ', zone);
  vi.useFakeTimers({ now: new Date(now), toFake: ['Date'] });
  const visitor = signInToSandbox('admin');
  const locale = {
    getLocaleId: () => 'en',
    text: (key: string, args: unknown[] = []) => fill(englishTexts[key] ?? key, args),
  };
  provide(LocaleService, locale as never);
  return visitor;
}

const newYork = 'America/New_York';
const losAngeles = 'America/Los_Angeles';
const bakery = 'A10071';
const caterer = 'A10088';

test.each<{
  title: string;
  now: string;
  timeZone: string;
  caid: string;
  expectedText: string;
  deadline?: string;
}>([
  {
    title: 'before Thanksgiving, a Thursday',
    now: '2026-11-23T12:00-05:00',
    timeZone: newYork,
    caid: bakery,
    expectedText: 'Submit by Wednesday, 5:00 PM',
  },
  {
    title: 'the day before it is due',
    now: '2026-11-24T20:00-05:00',
    timeZone: newYork,
    caid: bakery,
    expectedText: 'Submit tomorrow by 5:00 PM',
  },
  {
    title: 'payday would be New Year’s Day',
    now: '2026-12-23T12:00-05:00',
    timeZone: newYork,
    caid: bakery,
    expectedText: 'Submit by December 30, 5:00 PM',
  },
  {
    title: 'clocks go back before it',
    now: '2026-10-28T12:00-04:00',
    timeZone: newYork,
    caid: bakery,
    expectedText: 'Submit by November 5, 5:00 PM',
  },
  {
    title: 'clocks go forward before it',
    now: '2027-03-10T12:00-05:00',
    timeZone: newYork,
    caid: bakery,
    expectedText: 'Submit by March 18, 5:00 PM',
  },
  {
    title: 'a company in the west, read in the east',
    now: '2026-11-23T12:00-05:00',
    timeZone: newYork,
    caid: caterer,
    expectedText: 'Submit by Wednesday, 8:00 PM',
  },
  {
    title: 'a company in the east, read in the west',
    now: '2026-11-23T12:00-05:00',
    timeZone: losAngeles,
    caid: bakery,
    expectedText: 'Submit by Wednesday, 2:00 PM',
  },
  {
    title: 'over a weekend',
    now: '2026-11-20T18:00-05:00',
    timeZone: newYork,
    caid: bakery,
    expectedText: 'Submit by Monday, 5:00 PM',
    deadline: '2026-11-23T17:00-05:00',
  },
  {
    title: 'over a weekend with a holiday',
    now: '2027-01-15T18:00-05:00',
    timeZone: newYork,
    caid: bakery,
    expectedText: 'Submit by Tuesday, 5:00 PM',
    deadline: '2027-01-19T17:00-05:00',
  },
  {
    title: 'a day of 25 hours',
    now: '2026-10-31T23:30-04:00',
    timeZone: newYork,
    caid: bakery,
    expectedText: 'Submit tomorrow by 11:45 PM',
    deadline: '2026-11-01T23:45-05:00',
  },
  {
    title: '23 hours, and yet two days',
    now: '2027-03-13T23:30-05:00',
    timeZone: newYork,
    caid: bakery,
    expectedText: 'Submit by Monday, 12:15 AM',
    deadline: '2027-03-15T00:15-04:00',
  },
  {
    title: 'the last minute',
    now: '2026-11-25T16:59-05:00',
    timeZone: newYork,
    caid: bakery,
    expectedText: 'Submit today by 5:00 PM',
    deadline: '2026-11-25T17:00-05:00',
  },
  {
    title: 'too late',
    now: '2026-11-25T17:01-05:00',
    timeZone: newYork,
    caid: bakery,
    expectedText: 'Was due November 25, 2026 at 5:00 PM',
    deadline: '2026-11-25T17:00-05:00',
  },
])(
  'The payroll card shows the deadline in the reader’s own time zone: $title',
  async ({ now, timeZone, caid, expectedText, deadline }) => {
    const { alter } = signInAt(now, timeZone);
    if (deadline)
      alter('payrolltile', ({ content }) =>
        Object.assign(content.payPeriods[0], { submitDateTime: new Date(deadline).toISOString() }),
      );
    const payPeriod = await payrollTileService.current(caid);
    expect(textOf(timingTextOf(payPeriod!)!)).toBe(expectedText);
  },
);

test('A late payroll stays on the card, but bonuses not entered by their check date make way for the next one', async () => {
  const { world } = signInAt('2026-12-24T12:00-05:00', newYork);
  const { payPeriods } = world.book('payroll', bakery);
  const [due, bonuses, next] = payPeriods.filter(
    ({ payPeriodStatusType: { id } }) => id === 'INITIAL',
  );
  const current = () => payrollTileService.current(bakery);
  vi.setSystemTime(new Date(`${bonuses!.checkDate.day}T12:00-05:00`));
  expect(await current()).toMatchObject({
    description: 'Biweekly',
    checkDate: due!.checkDate.day,
  });
  expect(lateKey({ checkDate: due!.checkDate.day })).toBe('payrollCard.missed');
  due!.payPeriodStatusType.id = 'RELEASED';
  expect(await current()).toMatchObject({
    description: 'Bonuses',
    checkDate: bonuses!.checkDate.day,
  });
  expect(lateKey({ checkDate: bonuses!.checkDate.day })).toBe('payrollCard.late');
  vi.setSystemTime(addDays(new Date(), 1));
  expect(await current()).toMatchObject({
    description: 'Biweekly',
    checkDate: next!.checkDate.day,
  });
});

const hold = (type: TileHold['type']) => ({ holds: [{ type, message: '' }] });
const start = 'primary: Start payroll';
const resume = 'primary: Continue payroll';
const details = 'inline: Payroll details';
const paid = 'Your people will be paid on Thursday, December 31.';

test.each<{
  changes: Partial<PayrollTilePayPeriod> | null;
  expectedVariant: string;
  expectedStatus: string | undefined;
  expectedTiming: string | undefined;
  expectedButton: string | undefined;
}>([
  {
    changes: null,
    expectedVariant: 'Monitor',
    expectedStatus: undefined,
    expectedTiming: undefined,
    expectedButton: 'inline: Go to payroll',
  },
  {
    changes: { payPeriodStatusId: 'INITIAL' },
    expectedVariant: 'Action',
    expectedStatus: 'Not started',
    expectedTiming: 'Submit by December 30, 5:00 PM',
    expectedButton: start,
  },
  {
    changes: { payPeriodStatusId: 'ENTRY' },
    expectedVariant: 'Action',
    expectedStatus: 'In progress',
    expectedTiming: 'Submit by December 30, 5:00 PM',
    expectedButton: resume,
  },
  {
    changes: { payPeriodStatusId: 'ENTRY', submitDateTime: '2026-12-22T22:00Z' },
    expectedVariant: 'Danger',
    expectedStatus: 'In progress',
    expectedTiming: 'Was due December 22, 2026 at 5:00 PM',
    expectedButton: resume,
  },
  {
    changes: { payPeriodStatusId: 'ENTRY', submitDateTime: undefined },
    expectedVariant: 'Action',
    expectedStatus: 'In progress',
    expectedTiming: 'Check date Thursday, December 31',
    expectedButton: resume,
  },
  {
    changes: { payPeriodStatusId: 'SUBMITTED' },
    expectedVariant: 'Submitted',
    expectedStatus: 'Submitted',
    expectedTiming: paid,
    expectedButton: undefined,
  },
  {
    changes: { payPeriodStatusId: 'SUBMITTED', hasTimeDelay: true },
    expectedVariant: 'Submitted',
    expectedStatus: 'Submitted',
    expectedTiming: 'Payments start on Thursday, December 31.',
    expectedButton: details,
  },
  {
    changes: { payPeriodStatusId: 'SUBMITTED', ...hold('REVIEW') },
    expectedVariant: 'Monitor',
    expectedStatus: 'On hold',
    expectedTiming: 'Check date Thursday, December 31',
    expectedButton: details,
  },
  {
    changes: { payPeriodStatusId: 'SUBMITTED', ...hold('WIRE') },
    expectedVariant: 'Action',
    expectedStatus: 'On hold',
    expectedTiming: 'Check date Thursday, December 31',
    expectedButton: details,
  },
  {
    changes: { payPeriodStatusId: 'SUBMITTED', ...hold('INVOICE') },
    expectedVariant: 'Danger',
    expectedStatus: 'On hold',
    expectedTiming: 'Check date Thursday, December 31',
    expectedButton: 'inline: Pay the invoice',
  },
  {
    changes: { payPeriodStatusId: 'SUBMITTED', ...hold('RELEASE') },
    expectedVariant: 'Action',
    expectedStatus: 'On hold',
    expectedTiming: 'Check date Thursday, December 31',
    expectedButton: 'inline: Release payroll',
  },
  {
    changes: { payPeriodStatusId: 'RELEASED' },
    expectedVariant: 'Processed',
    expectedStatus: 'Processed',
    expectedTiming: paid,
    expectedButton: 'inline: Payroll reports',
  },
  {
    changes: { payPeriodStatusId: 'RELEASED', checkDate: '2026-12-18' },
    expectedVariant: 'Processed',
    expectedStatus: 'Processed',
    expectedTiming: 'Your people were paid on Friday, December 18.',
    expectedButton: 'inline: Payroll reports',
  },
  {
    changes: { payPeriodStatusId: 'RELEASED', checkDate: '2026-12-23' },
    expectedVariant: 'Processed',
    expectedStatus: 'Processed',
    expectedTiming: 'Your people were paid on Wednesday, December 23.',
    expectedButton: 'inline: Payroll reports',
  },
  {
    changes: { payPeriodStatusId: 'ARCHIVED' as 'RELEASED' },
    expectedVariant: 'Monitor',
    expectedStatus: undefined,
    expectedTiming: 'Check date Thursday, December 31',
    expectedButton: undefined,
  },
])(
  'A payroll with $changes shows the $expectedVariant card with its status, date and button',
  ({ changes, expectedVariant, expectedStatus, expectedTiming, expectedButton }) => {
    signInAt('2026-12-23T12:00-05:00', newYork);
    const usual = {
      payPeriodId: 1,
      description: '',
      startDate: '2026-12-14',
      endDate: '2026-12-27',
      checkDate: '2026-12-31',
    };
    const payPeriod = changes && { ...usual, submitDateTime: '2026-12-30T22:00Z', ...changes };
    const button = callToAction({ payPeriod, canShowHoldCta: true, hasReports: true });
    const shownStatus = payPeriod && statusKey(payPeriod);
    expect(variantOf(payPeriod)).toEqual(expectedVariant);
    expect(shownStatus ? en[shownStatus] : undefined).toEqual(expectedStatus);
    expect(payPeriod ? textOf(timingTextOf(payPeriod)!) : undefined).toEqual(expectedTiming);
    expect(button && `${button.kind}: ${en[button.text]}`).toEqual(expectedButton);
  },
);

test('A payroll with a numeric status ID and a separate status name can be started', async () => {
  const { alter } = signInAt('2026-12-23T12:00-05:00', newYork);
  alter('/payrolltile/', ({ content }) =>
    Object.assign(content.payPeriods[0], { payPeriodStatusId: 1004, payPeriodStatus: 'Initial' }),
  );
  const payPeriod = (await payrollTileService.current(bakery))!;
  expect(callToAction({ payPeriod, canShowHoldCta: true, hasReports: true })?.text).toBe(
    'payrollCard.start',
  );
});

test('A user who can’t resolve holds or has no reports gets no button for them', () => {
  const held = {
    payPeriodId: 1,
    payPeriodStatusId: 'SUBMITTED',
    ...hold('RELEASE'),
  } as PayrollTilePayPeriod;
  expect(
    callToAction({ payPeriod: held, canShowHoldCta: false, hasReports: true }),
  ).toBeUndefined();
  const done = { payPeriodId: 1, payPeriodStatusId: 'RELEASED' } as PayrollTilePayPeriod;
  expect(
    callToAction({ payPeriod: done, canShowHoldCta: true, hasReports: false }),
  ).toBeUndefined();
});
