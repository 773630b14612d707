import '@vandrel/zarnet/styles/base.css';
import { addDays, today } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { Logger } from '@vandrel/framework/logger';
import type { PayPeriod } from '@vandrel/payroll/records';
import axe from 'axe-core';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { bakery, catering } from '../companies-for-tests';
import { PayrollState } from '../state/payroll-state';
import { ActionsPlace } from '../steps/stage-actions';
import type { visit } from '../visit-for-tests';
import { openReview, Review } from './review-for-tests';

for (const name of [
  'review',
  'review.payment',
  'review.reports',
  'review.deadlines',
  'drawer.wireThreshold.wireThresholdDrawerMessageHelper',
])
  Logger.get(`vandrel.app.payroll.${name}`).level = 'OFF';

let root: Root;
let foot: HTMLElement;
beforeEach(() => {
  foot = document.body.appendChild(document.createElement('header'));
  root = createRoot(document.body.appendChild(document.createElement('main')));
});
afterEach(() => {
  root.unmount();
  vi.restoreAllMocks();
});

const show = () =>
  root.render(
    <ActionsPlace value={foot}>
      <Review />
    </ActionsPlace>,
  );
const button = (name: string) => page.getByRole('button', { name, exact: true });

const parts = {
  totals: '$1,960.00',
  missing: '21 people won’t get a check.',
  approvals: '1 bank account change needs approval.',
  payment: 'Same-day direct deposit',
  delivery: 'Checks and reports',
  reports: 'Payroll Journal',
  days: 'business days',
};
test('what is found first shows first, however long the rest takes', async () => {
  const { conditions } = await openReview();
  conditions.add({ address: '/changeRequests', delay: 1e9 });
  show();
  for (const [name, text] of Object.entries(parts))
    if (name !== 'approvals') await expect.element(page.getByText(text).first()).toBeVisible();
});

test('a payroll without a check date can be reviewed', async () => {
  const { alter, conditions } = await openReview();
  alter('/payrollsubmissions/', ({ data }) => void delete data.payPeriod.checkDate);
  // The bank holidays are known by then.
  conditions.add({ address: '/payrollsubmissions/', delay: 500 });
  show();
  await expect.poll(() => document.querySelector('.qel-key-figures')?.textContent).toContain('Check date–');
});

test('a review that stays open over the weekend counts the days to the check date anew', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() });
  await openReview();
  show();
  const days = page.getByText(/\d business day/);
  const left = async () => Number(/\d+(?= business day)/.exec((await days.findElement()).textContent));
  const before = await left();
  vi.setSystemTime(Date.now() + 4 * 86_400_000);
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(left).toBeLessThan(before);
});

test('whoever submits after the deadline has passed over the open page reads what that means before they agree', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() });
  const { payPeriod, world } = await openReview();
  show();
  await expect.element(button('Submit payroll')).toBeEnabled();
  expect(page.getByText('This payroll is late').query()).toBeNull();
  const late = new Date(Date.parse(payPeriod.submitDateTime!) + 60_000);
  vi.setSystemTime(late);
  world.setClock(late);
  await button('Submit payroll').click();
  await expect.poll(() => document.querySelector('zrt-dialog')?.textContent).toContain('This payroll is late');
});

test('whoever submits agrees to the present check date, which a colleague has moved since the payroll was opened', async () => {
  const { payPeriod } = await openReview();
  const moved = addDays(payPeriod.checkDate!.day, 5);
  payPeriod.checkDate = CalendarDate.of(moved);
  show();
  await expect.element(page.getByText(dates.day(moved, 'shortWeekday'))).toBeVisible();
  await expect.element(button('Submit payroll')).toBeEnabled();
  await button('Submit payroll').click();
  await expect.element(page.getByText(dates.day(moved, 'weekday'))).toBeVisible();
});

test.each<[string, string | undefined, keyof typeof parts | undefined, maySubmit: boolean]>([
  ['/loadPayrollTotals', 'The totals didn’t load', 'totals', false],
  ['/payrollsubmissions', 'We can’t tell whether this payroll was submitted', undefined, false],
  ['/workerswithoutchecks', 'We couldn’t check everything', 'missing', true],
  ['/changeRequests', 'We couldn’t check everything', 'approvals', true],
  ['/payrolloverrides', 'The payment methods didn’t load', 'payment', true],
  ['/rtpEligibility', 'which faster payment methods', undefined, true],
  ['/deliverypackages/contents', 'The delivery didn’t load', 'delivery', true],
  ['/runreport/preprocessdelivery', 'We couldn’t get the reports', 'reports', true],
  ['/holidays', undefined, 'days', true],
])('when %s fails, the rest of the page is there', async (address, failure, missing, maySubmit) => {
  const { conditions } = await openReview();
  conditions.add({ address, status: 503 });
  show();
  for (const [name, text] of Object.entries(parts)) if (name !== missing) await expect.element(page.getByText(text).first()).toBeVisible();
  if (failure) await expect.element(page.getByText(failure)).toBeVisible();
  if (missing) await expect.element(page.getByText(parts[missing], { exact: true })).not.toBeInTheDocument();
  const submit = [...foot.querySelectorAll('zrt-button')].find((one) => one.textContent === 'Submit payroll');
  expect(submit !== undefined && !submit.hasAttribute('disabled')).toBe(maySubmit);
});

function payVendors({ world }: ReturnType<typeof visit>, payPeriod: PayPeriod, ids: readonly string[]) {
  const book = world.book('payroll', world.company(bakery.caid)!);
  for (const vendor of ids.map((id) => book.payees.get(id)!))
    book.keep(payPeriod as never, vendor, { ...book.newCheck(payPeriod as never, vendor, vendor.pk), amount: 95, grossAmount: 95 });
}
const checks = ['/workerswithoutchecks', '/countByCaid', '/unprintedPayPeriods', '/checkstubblocks'];
test.each([
  ['some of its checks', checks.slice(0, 3), 'We found nothing to correct in what we could check.'],
  ['any check', checks, 'We can’t check this payroll for you.'],
])('a firm without %s is not told that all is well, nor to try again', async (_, missing, said) => {
  const { conditions } = await openReview(bakery, (visitor, payPeriod) => {
    payPeriod.endDate = CalendarDate.of(addDays(today(), -1));
    payVendors(visitor, payPeriod, ['V1', 'V2', 'V3']);
  });
  const others = ['/payrolloverrides', '/deliverypackages', '/runreport/preprocessdelivery'];
  for (const address of [...missing, ...others]) conditions.add({ address, status: 404 });
  show();
  await expect.element(page.getByText(said)).toBeVisible();
  await expect.element(page.getByText('This payroll is paid as usual.')).toBeVisible();
  await expect.element(page.getByText(parts.totals).first()).toBeVisible();
  for (const header of ['Reports', 'Delivery of printed checks'])
    await expect.element(page.getByRole('heading', { name: header })).not.toBeInTheDocument();
  await expect.element(button('Try again')).not.toBeInTheDocument();
  await expect.element(button('Submit payroll')).toBeEnabled();
});

test('where reports are listed, but cannot be made, nobody is asked to try it again', async () => {
  const { conditions } = await openReview();
  conditions.add({ address: 'generate', status: 404 });
  show();
  await button('Create reports').click();
  await expect.element(page.getByText('We couldn’t get the reports')).toBeVisible();
  for (const name of ['Try again', 'Create reports']) await expect.element(button(name)).not.toBeInTheDocument();
});

test('whoever is elsewhere while reports are made finds them there, and made anew once pay has changed', async () => {
  const { sent, pay } = await openReview();
  const report = button('Payroll Journal, PDF');
  const leaveAndReturn = async () => {
    root.render(null);
    await expect.element(page.getByText('Payroll Journal')).not.toBeInTheDocument();
    show();
    await expect.element(report).toBeVisible();
    return sent('generate').length;
  };
  show();
  await button('Create reports').click();
  await expect.poll(() => sent('generate').length).toBe(1);
  expect(await leaveAndReturn()).toBe(1);
  pay('3');
  expect(await leaveAndReturn()).toBe(2);
});

/** With the reason beside each name. */
function namedAbout(what: string) {
  const alert = [...document.querySelectorAll('.payroll-review-alerts > li')].find((one) => one.textContent.includes(what));
  return [...(alert?.querySelectorAll('li') ?? [])].map((one) => one.textContent.replace(/\s+/g, ' ').trim());
}

test('beside everybody who gets no check stands why', async () => {
  await openReview(bakery, ({ world, alter }) => {
    // Both have worked, but only the hours of Grant are approved, who is on leave by now.
    alter('GET_TIMECARD_SUMMARY_DATA', ({ Employees }) => {
      for (const one of Employees) one.MgrUnapprovalIn = { Bennett: true, Grant: false }[one.LastName as string] ?? null;
    });
    // The last payroll has paid no contractor.
    alter('/payees/', ({ data }) => {
      for (const one of data) if (one.workerPayType === 'OTHER') one.totals = { checkCount: 0 };
    });
    const company = world.company(bakery.caid)!;
    world.grow(company, 7);
    Object.assign(company.people[1]!.pay, { type: 'hourly' });
    Object.assign(company.people[2]!, { status: 'on leave' });
    Object.assign(company.people[3]!.pay, { rate: '' });
    Object.assign(company.people[4]!.pay, { type: 'hourly' });
    Object.assign(company.people[5]!.pay, { type: 'contractor' });
    Object.assign(company.people[6]!, { status: 'on leave' }).pay.type = 'hourly';
    const book = world.book('payroll', company);
    book.payStandard(book.payPeriods.at(-1)!, book.payees.get('1')!);
  });
  show();
  await expect
    .poll(() => namedAbout('won’t get a check'))
    .toEqual([
      'Bennett, Cole 102 · Time card not approved',
      'Dubois, Mathieu 104 · No pay rate',
      'Eriksen, Tove 105 · No hours entered',
      'Grant, Imani 107 · Approved hours not filled in yet',
    ]);
  // Nothing is wrong with that.
  expect(namedAbout('2 other people won’t get a check')).toEqual(['Chowdhury, Anika 103 · On leave', 'Farouk, Samir 106 · No pay entered']);
});

test('time off that nobody has decided on is named before the payroll of its days goes out', async () => {
  const { alter } = await openReview();
  alter('GET_PENDING_TIMEOFF_REQUESTS_INSIGHTS', (answer) => {
    answer.PendingRequests = [{ UserID: 1, TimeOffRequestID: 5 }];
  });
  show();
  await expect.element(page.getByText('1 request for time off in this pay period is still undecided.')).toBeVisible();
});

test('who unfolds the names goes on at the first new one', async () => {
  await openReview();
  show();
  await page
    .getByRole('button', { name: /^and \d+ more$/ })
    .first()
    .click();
  const names = document.querySelector('.payroll-review-names')!.querySelectorAll('zrt-button');
  await expect.poll(() => document.activeElement).toBe(names[5]);
});

test('whose check may pay the wrong hours is named, as their time cards stand by now', async () => {
  const { alter } = await openReview(bakery, ({ world }, payPeriod) => {
    const company = world.company(bakery.caid)!;
    const book = world.book('payroll', company);
    const [, bennett, chowdhury, dubois] = company.people;
    Object.assign(bennett!, { firstDay: payPeriod.endDate!.day });
    for (const { workerId } of [bennett!, chowdhury!, dubois!]) book.payStandard(payPeriod as never, book.payees.get(workerId)!);
  });
  alter('GET_TIMECARD_SUMMARY_DATA', ({ Employees }) => {
    for (const one of Employees) one.MgrUnapprovalIn = one.LastName === 'Alvarez';
  });
  alter('/payees/', ({ data }) => {
    for (const one of data) {
      const name = one.worker?.demographics.partyName?.lastName;
      one.isTimeCardChanged = name === 'Chowdhury';
      one.lateHours = { Chowdhury: 80, Dubois: 3, Haas: -8.5, Moreno: 0 }[name as string];
      one.isLastTimeCardOpen = name === 'Grant';
    }
  });
  show();
  await expect.element(page.getByText('Check the pay of 3 people.')).toBeVisible();
  expect(namedAbout('Check the pay')).toEqual([
    'Chowdhury, Anika 103 · Time card has changed',
    'Alvarez, Marisol 101 · Time card not approved',
    'Bennett, Cole 102 · New this pay period',
  ]);
  expect(namedAbout('may not match 5 time cards')).toEqual([
    'Chowdhury, Anika 103 · Gets 80.00 h, but is owed for two pay periods',
    'Haas, Luca 108 · 8.50 h overpaid',
    'Dubois, Mathieu 104 · 3.00 h not paid yet',
    'Grant, Imani 107 · Last time card not approved',
    'Moreno, Mateo 113 · Different rate or pay adjustment',
  ]);
  await button('Submit payroll').click();
  await expect.element(button('Not yet')).toBeVisible();
  expect(document.querySelector('.qel-dialog-body')!.textContent).toContain('Check the pay of 3 people.');
});

test('whose rate has changed within the pay period is named while all is paid at one rate', async () => {
  const { alter } = await openReview(bakery, ({ world }, payPeriod) => {
    const book = world.book('payroll', world.company(bakery.caid)!);
    const open = payPeriod as never;
    const [alvarez, bennett, usmani] = ['1', '2', '21'].map((id) => book.payees.get(id)!);
    for (const payee of [bennett!, usmani!]) book.payStandard(open, payee);
    // Hers has been corrected by hand.
    const [check] = book.ownChecksOf(open, alvarez!);
    check!.payComponents.push({ ...check!.payComponents[0]!, id: 'former', hours: '24', overrideRate: '20.00' });
  });
  alter('/payees/', ({ data }) => {
    for (const { pk, worker } of data)
      if (worker) worker.defaultSplitPayRate = { payRateTypeId: `${pk}` === '2' ? 'AMOUNT' : 'HOUR', rate: '20.00' };
  });
  show();
  await expect
    .poll(() => namedAbout('Check the pay'))
    .toEqual([
      'Bennett, Cole 102 · Rate changed this pay period, all paid at one rate',
      'Usmani, Noor 121 · Rate changed this pay period, all paid at one rate',
    ]);
});

test('who gets only a bonus is named with what is missing, also before the question whether to submit', async () => {
  const { alter, pay, sent } = await openReview(bakery);
  pay('2');
  pay('3');
  alter('/payees/', ({ data }) => {
    for (const one of data) one.hasOnlyExtraPay = ['1', '2'].includes(`${one.pk}`);
  });
  show();
  await expect
    .poll(() => namedAbout('only extra pay'))
    .toEqual(['Alvarez, Marisol 101 · No hours entered', 'Bennett, Cole 102 · No salary entered']);
  expect(sent('/checks')).toEqual([]);
  await button('Submit payroll').click();
  await expect.element(button('Not yet')).toBeVisible();
  expect(document.querySelector('.qel-dialog-body')!.textContent).toContain('2 people get only extra pay, such as a bonus.');
});

test('who gets an empty check is named, a vendor too, but not who has one voided', async () => {
  await openReview(bakery, ({ world }, payPeriod) => {
    const book = world.book('payroll', world.company(bakery.caid)!);
    const open = payPeriod as never;
    const [chowdhury, farouk, vendor] = ['3', '6', 'V1'].map((id) => book.payees.get(id)!);
    for (const payee of [farouk!, vendor!]) book.keep(open, payee, book.newCheck(open, payee, 'emptied'));
    book.voidCheck(open, chowdhury!, book.checksOf(book.processed[0]!, chowdhury!)[0]!);
    book.payStandard(open, chowdhury!);
  });
  show();
  await expect
    .poll(() => namedAbout('Check the pay'))
    .toEqual(['Farouk, Samir 106 · No pay entered', 'State Disbursement Office No pay entered']);
});

test('vendors whom the last payroll has paid are named where they get nothing, as for child support', async () => {
  await openReview(bakery, (visitor, payPeriod) => payVendors(visitor, payPeriod, ['V2']));
  show();
  await expect.poll(() => namedAbout('vendors won’t be paid')).toEqual(['State Disbursement Office', 'Harbor Savings']);
});

test('outside the schedule whoever gets wages is named, and who gets a bonus only if it may lack its point', async () => {
  await openReview(bakery, ({ world }, payPeriod) => {
    delete payPeriod.frequencyType;
    const book = world.book('payroll', world.company(bakery.caid)!);
    for (const id of ['1', '2', '3', '4']) book.payStandard(payPeriod as never, book.payees.get(id)!);
    const bonus = { payRateTypeId: 'AMOUNT', reportCode: 'BONUS' };
    const [usual, mistyped] = ['3', '4'].map((id) => book.ownChecksOf(payPeriod as never, book.payees.get(id)!)[0]!.payComponents[0]!);
    Object.assign(usual!, bonus);
    Object.assign(mistyped!, bonus, { amount: 50_000 });
  });
  show();
  await expect
    .poll(() => namedAbout('Check the pay'))
    .toEqual([
      'Dubois, Mathieu 104 · Over 5 times their standard pay',
      'Alvarez, Marisol 101 · Gets wages outside the regular payroll',
      'Bennett, Cole 102 · Gets wages outside the regular payroll',
    ]);
  // Beside them a bank account. That all others get nothing is as it should be.
  await expect.poll(() => document.querySelector('.qel-key-figures')?.textContent).toContain('Before you submit2');
});

test.each([
  ['who gets only a bonus', ['hasOnlyExtraPay']],
  ['what anybody gets', ['hasOnlyExtraPay', 'totals']],
])('where the service doesn’t say %s, their checks do, but not of who has one voided', async (_, missing) => {
  await openReview(bakery, ({ world, alter }, payPeriod) => {
    alter('/payees/', ({ data }) => {
      for (const one of data) for (const name of missing) delete one[name];
    });
    const book = world.book('payroll', world.company(bakery.caid)!);
    const [, bennett, chowdhury, dubois] = world.company(bakery.caid)!.people.map(({ workerId }) => book.payees.get(workerId)!);
    const open = payPeriod as never;
    book.voidCheck(open, chowdhury!, book.checksOf(book.processed[0]!, chowdhury!)[0]!);
    book.payStandard(open, chowdhury!);
    book.payStandard(open, dubois!, false);
    book.payStandard(open, bennett!, false);
  });
  show();
  await expect.poll(() => namedAbout('only extra pay')).toEqual(['Dubois, Mathieu 104 · No hours entered']);
  expect(namedAbout('Check the pay')).toContain('Bennett, Cole 102 · Less than their salary');
});

test('a check date that has passed is named, until there is another one', async () => {
  const { payPeriod } = await openReview(bakery, (_, { checkDate }) => {
    vi.useFakeTimers({ toFake: ['Date'], now: checkDate!.getDate().getTime() + 36 * 3_600_000 });
  });
  show();
  await expect.element(page.getByText(/^The check date, .*, has passed\./)).toBeVisible();
  const moved = CalendarDate.of(addDays(payPeriod.checkDate.day, 7));
  inject(PayrollState).takePayPeriod({ ...payPeriod, checkDate: moved });
  await expect.element(page.getByText(/^The check date, .*, has passed\./)).not.toBeInTheDocument();
  vi.useRealTimers();
});

test('a payroll that an unpaid invoice holds says so before it is submitted, with what there is to pay', async () => {
  await openReview(catering);
  vi.spyOn(GlobalStateService.prototype, 'getAvailable').mockReturnValue([{}, {}] as never);
  show();
  await expect.element(page.getByText('This payroll is on hold')).toBeVisible();
  await expect.element(page.getByText(/^Invoice .+: \$486\.20$/)).toBeVisible();
  await expect.element(page.getByText('5 people won’t get a check.')).toBeVisible();
  await expect.element(page.getByText(/^The pay period runs through .* Today’s hours and later ones/)).toBeVisible();
  await expect.element(button('Submit payroll')).toBeEnabled();
  await button('Submit payroll').click();
  const question = page.getByRole('dialog').or(page.getByText('Submit this payroll?'));
  await expect.element(question.first()).toBeVisible();
  const said = document.querySelector('.qel-dialog-body')!.textContent;
  // Its reader runs another company's payroll, too.
  expect(said).toContain('Finch Street Catering');
  expect(said).toMatch(/5 people won’t get a check.*This payroll is on hold\. One of our invoices is unpaid/);
});

test('once the invoice is paid, a payroll that waits for it leads to where it is released', async () => {
  vi.spyOn(GlobalStateService.prototype, 'isAppAvailable').mockReturnValue(true);
  const { book, world } = await openReview(catering);
  show();
  await expect.element(button('Submit payroll')).toBeEnabled();
  await button('Submit payroll').click();
  await button('Submit payroll').last().click();
  await expect.element(page.getByText('Your payroll is submitted')).toBeVisible();
  book.health.invoice!.paidAt = new Date(world.now().getTime() + 1000).toISOString();
  root.render(null);
  show();
  await expect.element(button('Go to dashboard')).toBeVisible();
  await expect.element(button('Pay the invoice')).not.toBeInTheDocument();
});

test('a payroll is confirmed, sent once and then said to be submitted, for a screen reader too', async () => {
  const { sent, book, payPeriod } = await openReview();
  show();
  await expect.element(button('Submit payroll')).toBeEnabled();
  await button('Submit payroll').dblClick();
  await expect.element(button('Not yet')).toBeVisible();
  await button('Submit payroll').last().dblClick();
  await expect.element(page.getByText('Your payroll is submitted')).toBeVisible();
  expect(sent('/payrollsubmissions')).toMatchObject([{ payrollVersion: book.versionOf(payPeriod) }]);
  await expect.element(button('Submit payroll')).not.toBeInTheDocument();
  const { violations } = await axe.run(document.body, { rules: { region: { enabled: false } } });
  expect(violations.map(({ id, nodes }) => `${id}: ${nodes[0]!.html}`)).toEqual([]);
});

test('a refusal says why, with what has changed since; whoever has gone on to something else is told there', async () => {
  const { pay, holdNextAnswer } = await openReview();
  const submit = async () => {
    await expect.element(button('Submit payroll')).toBeEnabled();
    await button('Submit payroll').click();
    await button('Submit payroll').last().click();
  };
  show();
  await expect.element(page.getByText(parts.totals).first()).toBeVisible();
  // Anika Chowdhury.
  pay('3');
  await submit();
  await expect.element(page.getByRole('alert')).toHaveTextContent(/wasn’t submitted.*Someone has changed this/);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Pay has changed since you reviewed it: $1,960.00 is now $4,440.00.');

  // Mathieu Dubois.
  pay('4');
  await expect.element(button('Submit payroll')).toBeEnabled();
  await button('Submit payroll').click();
  const answer = holdNextAnswer('/payrollsubmissions');
  await button('Submit payroll').last().click();
  await expect.element(page.getByText('Your payroll is being submitted')).toBeVisible();
  root.render(null);
  answer();
  await expect.element(page.getByText(/^Juniper & Finch Bakery, check date .*: Someone has changed this payroll/)).toBeVisible();
});

test('money has to come by wire, though nobody here knows this kind of wire yet', async () => {
  const { alter } = await openReview();
  alter('/payrollsubmissions', ({ data }) => {
    data.holds = { payrollHolds: [], wireTransfer: { wireTransferType: { name: 'OTHER' } } };
  });
  show();
  await expect.element(page.getByText('We’ll pay everyone as soon as we receive the money.')).toBeVisible();
  await expect.element(page.getByText(parts.totals).first()).toBeVisible();
});

test('an answer that comes after the page has gone shows on no other', async () => {
  const { alter, holdNextAnswer } = await openReview();
  alter('/payrollsubmissions', ({ data }) => {
    data.holds.payrollHolds = [{ id: 1, message: 'Held for a reason.' }];
  });
  const answer = holdNextAnswer('/payrollsubmissions');
  show();
  await expect.element(page.getByText(parts.totals).first()).toBeVisible();
  root.render(null);
  await openReview(catering);
  show();
  await expect.element(page.getByText('$2,692.31').first()).toBeVisible();
  answer();
  await expect.element(button('Submit payroll')).toBeEnabled();
  await expect.element(page.getByText('Held for a reason.')).not.toBeInTheDocument();
});

test('hours that are only noted can be told from those that are paid', async () => {
  const { alter } = await openReview();
  alter('/loadPayrollTotals', ({ data }) => {
    const { hours } = data.checkTotals;
    hours.push({ ...hours[0], hours: 42, isMemoHours: true });
  });
  show();
  await expect.element(page.getByRole('row', { name: 'Regular (not paid) 42.00' })).toBeVisible();
  await expect.element(page.getByRole('row', { name: /^Regular 80.00/ })).toBeVisible();
});
