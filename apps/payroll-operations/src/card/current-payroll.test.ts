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

test.each<[what: string, now: string, zone: string, caid: string, text: string, deadline?: string]>(
  [
    [
      'before Thanksgiving, a Thursday',
      '2026-11-23T12:00-05:00',
      newYork,
      bakery,
      'Submit by Wednesday, 5:00 PM',
    ],
    [
      'the day before it is due',
      '2026-11-24T20:00-05:00',
      newYork,
      bakery,
      'Submit tomorrow by 5:00 PM',
    ],
    [
      'payday would be New Year’s Day',
      '2026-12-23T12:00-05:00',
      newYork,
      bakery,
      'Submit by December 30, 5:00 PM',
    ],
    [
      'clocks go back before it',
      '2026-10-28T12:00-04:00',
      newYork,
      bakery,
      'Submit by November 5, 5:00 PM',
    ],
    [
      'clocks go forward before it',
      '2027-03-10T12:00-05:00',
      newYork,
      bakery,
      'Submit by March 18, 5:00 PM',
    ],
    [
      'a company in the west, read in the east',
      '2026-11-23T12:00-05:00',
      newYork,
      caterer,
      'Submit by Wednesday, 8:00 PM',
    ],
    [
      'a company in the east, read in the west',
      '2026-11-23T12:00-05:00',
      losAngeles,
      bakery,
      'Submit by Wednesday, 2:00 PM',
    ],
    [
      'over a weekend',
      '2026-11-20T18:00-05:00',
      newYork,
      bakery,
      'Submit by Monday, 5:00 PM',
      '2026-11-23T17:00-05:00',
    ],
    [
      'over a weekend with a holiday',
      '2027-01-15T18:00-05:00',
      newYork,
      bakery,
      'Submit by Tuesday, 5:00 PM',
      '2027-01-19T17:00-05:00',
    ],
    [
      'a day of 25 hours',
      '2026-10-31T23:30-04:00',
      newYork,
      bakery,
      'Submit tomorrow by 11:45 PM',
      '2026-11-01T23:45-05:00',
    ],
    [
      '23 hours, and yet two days',
      '2027-03-13T23:30-05:00',
      newYork,
      bakery,
      'Submit by Monday, 12:15 AM',
      '2027-03-15T00:15-04:00',
    ],
    [
      'the last minute',
      '2026-11-25T16:59-05:00',
      newYork,
      bakery,
      'Submit today by 5:00 PM',
      '2026-11-25T17:00-05:00',
    ],
    [
      'too late',
      '2026-11-25T17:01-05:00',
      newYork,
      bakery,
      'Was due November 25, 2026 at 5:00 PM',
      '2026-11-25T17:00-05:00',
    ],
  ],
)(
  'The payroll card shows the deadline in the reader’s own time zone: %s',
  async (_what, now, zone, caid, expected, deadline) => {
    const { alter } = signInAt(now, zone);
    if (deadline)
      alter('payrolltile', ({ content }) =>
        Object.assign(content.payPeriods[0], { submitDateTime: new Date(deadline).toISOString() }),
      );
    const payPeriod = await payrollTileService.current(caid);
    expect(textOf(timingTextOf(payPeriod!)!)).toBe(expected);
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

test.each<
  [
    payPeriod: Partial<PayrollTilePayPeriod> | null,
    variant: string,
    status: string | undefined,
    timing: string | undefined,
    button: string | undefined,
  ]
>([
  [null, 'Monitor', undefined, undefined, 'inline: Go to payroll'],
  [
    { payPeriodStatusId: 'INITIAL' },
    'Action',
    'Not started',
    'Submit by December 30, 5:00 PM',
    start,
  ],
  [
    { payPeriodStatusId: 'ENTRY' },
    'Action',
    'In progress',
    'Submit by December 30, 5:00 PM',
    resume,
  ],
  [
    { payPeriodStatusId: 'ENTRY', submitDateTime: '2026-12-22T22:00Z' },
    'Danger',
    'In progress',
    'Was due December 22, 2026 at 5:00 PM',
    resume,
  ],
  [
    { payPeriodStatusId: 'ENTRY', submitDateTime: undefined },
    'Action',
    'In progress',
    'Check date Thursday, December 31',
    resume,
  ],
  [{ payPeriodStatusId: 'SUBMITTED' }, 'Submitted', 'Submitted', paid, undefined],
  [
    { payPeriodStatusId: 'SUBMITTED', hasTimeDelay: true },
    'Submitted',
    'Submitted',
    'Payments start on Thursday, December 31.',
    details,
  ],
  [
    { payPeriodStatusId: 'SUBMITTED', ...hold('REVIEW') },
    'Monitor',
    'On hold',
    'Check date Thursday, December 31',
    details,
  ],
  [
    { payPeriodStatusId: 'SUBMITTED', ...hold('WIRE') },
    'Action',
    'On hold',
    'Check date Thursday, December 31',
    details,
  ],
  [
    { payPeriodStatusId: 'SUBMITTED', ...hold('INVOICE') },
    'Danger',
    'On hold',
    'Check date Thursday, December 31',
    'inline: Pay the invoice',
  ],
  [
    { payPeriodStatusId: 'SUBMITTED', ...hold('RELEASE') },
    'Action',
    'On hold',
    'Check date Thursday, December 31',
    'inline: Release payroll',
  ],
  [{ payPeriodStatusId: 'RELEASED' }, 'Processed', 'Processed', paid, 'inline: Payroll reports'],
  [
    { payPeriodStatusId: 'RELEASED', checkDate: '2026-12-18' },
    'Processed',
    'Processed',
    'Your people were paid on Friday, December 18.',
    'inline: Payroll reports',
  ],
  [
    { payPeriodStatusId: 'RELEASED', checkDate: '2026-12-23' },
    'Processed',
    'Processed',
    'Your people were paid on Wednesday, December 23.',
    'inline: Payroll reports',
  ],
  [
    { payPeriodStatusId: 'ARCHIVED' as 'RELEASED' },
    'Monitor',
    undefined,
    'Check date Thursday, December 31',
    undefined,
  ],
])(
  'A payroll with %j shows the %s card with its status, date and button',
  (given, variant, status, timing, expectedButton) => {
    signInAt('2026-12-23T12:00-05:00', newYork);
    const usual = {
      payPeriodId: 1,
      description: '',
      startDate: '2026-12-14',
      endDate: '2026-12-27',
      checkDate: '2026-12-31',
    };
    const payPeriod = given && { ...usual, submitDateTime: '2026-12-30T22:00Z', ...given };
    const button = callToAction({ payPeriod, canShowHoldCta: true, hasReports: true });
    const shownStatus = payPeriod && statusKey(payPeriod);
    expect(variantOf(payPeriod)).toEqual(variant);
    expect(shownStatus ? en[shownStatus] : undefined).toEqual(status);
    expect(payPeriod ? textOf(timingTextOf(payPeriod)!) : undefined).toEqual(timing);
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
