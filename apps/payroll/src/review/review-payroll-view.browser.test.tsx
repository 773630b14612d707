import { addDays } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { dates } from '@vandrel/framework/kit/dates';
import { Logger } from '@vandrel/framework/logger';
import { button } from '@vandrel/sandbox/screen-for-tests';
import axe from 'axe-core';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { bakery, catering } from '../companies-for-tests';
import { StageActionsContext } from '../steps/stage-actions';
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
afterEach(() => root.unmount());

const show = () =>
  root.render(
    <StageActionsContext value={foot}>
      <Review />
    </StageActionsContext>,
  );

/** A text from each part of the review. */
const partTexts = {
  totals: '$1,960.00',
  missing: '23 people won’t get a check.',
  approvals: '1 bank account change needs approval.',
  payment: 'Same-day direct deposit',
  delivery: 'Checks and reports',
  reports: 'Payroll Journal',
  days: 'business days',
};
test('Each part of the review appears as soon as it has loaded', async () => {
  const { conditions } = await openReview();
  conditions.add({ address: '/changeRequests', delay: 1e9 });
  show();
  const { approvals: _, ...otherTexts } = partTexts;
  for (const text of Object.values(otherTexts))
    await expect.element(page.getByText(text).first()).toBeVisible();
});

test('A payroll without a check date can be reviewed', async () => {
  const { alter, conditions } = await openReview();
  alter('/payrollsubmissions/', ({ data }) => void delete data.payPeriod.checkDate);
  // The bank holidays are loaded before this response arrives.
  conditions.add({ address: '/payrollsubmissions/', delay: 500 });
  show();
  await expect
    .poll(() => document.querySelector('.qel-key-figures')?.textContent)
    .toContain('Check date–');
});

test('A review left open over the weekend updates the number of days until the check date', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() });
  await openReview();
  show();
  const days = page.getByText(/\d business day/);
  const dayCount = async () => {
    const { textContent } = await days.findElement();
    return Number(/\d+(?= business day)/.exec(textContent));
  };
  const countBefore = await dayCount();
  vi.setSystemTime(Date.now() + 4 * 86_400_000);
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(dayCount).toBeLessThan(countBefore);
});

test('The submit dialog shows the current check date if a colleague has changed it', async () => {
  const { payPeriod } = await openReview();
  const newCheckDay = addDays(payPeriod.checkDate.day, 5);
  payPeriod.checkDate = CalendarDate.of(newCheckDay);
  show();
  await expect.element(page.getByText(dates.day(newCheckDay, 'shortWeekday'))).toBeVisible();
  await expect.element(button('Submit payroll')).toBeEnabled();
  await button('Submit payroll').click();
  await expect.element(page.getByText(dates.day(newCheckDay, 'weekday'))).toBeVisible();
});

test.each<{
  address: string;
  failure: string | undefined;
  missing: keyof typeof partTexts | undefined;
  maySubmit: boolean;
}>([
  {
    address: '/loadPayrollTotals',
    failure: 'The totals didn’t load',
    missing: 'totals',
    maySubmit: false,
  },
  {
    address: '/payrollsubmissions',
    failure: 'We can’t tell whether this payroll was submitted',
    missing: undefined,
    maySubmit: false,
  },
  {
    address: '/workerswithoutchecks',
    failure: 'We couldn’t check everything',
    missing: 'missing',
    maySubmit: true,
  },
  {
    address: '/changeRequests',
    failure: 'We couldn’t check everything',
    missing: 'approvals',
    maySubmit: true,
  },
  {
    address: '/payrolloverrides',
    failure: 'The payment methods didn’t load',
    missing: 'payment',
    maySubmit: true,
  },
  {
    address: '/rtpEligibility',
    failure: 'which faster payment methods',
    missing: undefined,
    maySubmit: true,
  },
  {
    address: '/deliverypackages/contents',
    failure: 'The delivery didn’t load',
    missing: 'delivery',
    maySubmit: true,
  },
  {
    address: '/runreport/preprocessdelivery',
    failure: 'We couldn’t get the reports',
    missing: 'reports',
    maySubmit: true,
  },
  { address: '/holidays', failure: undefined, missing: 'days', maySubmit: true },
])(
  'If $address fails, the rest of the review still loads',
  async ({ address, failure, missing, maySubmit }) => {
    const { conditions } = await openReview();
    conditions.add({ address, status: 503 });
    show();
    for (const [name, text] of Object.entries(partTexts))
      if (name !== missing) await expect.element(page.getByText(text).first()).toBeVisible();
    if (failure) await expect.element(page.getByText(failure)).toBeVisible();
    if (missing)
      await expect
        .element(page.getByText(partTexts[missing], { exact: true }))
        .not.toBeInTheDocument();
    const submit = [...foot.querySelectorAll('zrt-button')].find(
      (one) => one.textContent === 'Submit payroll',
    );
    expect(submit !== undefined && !submit.hasAttribute('disabled')).toBe(maySubmit);
  },
);

const alertAddresses = [
  '/workerswithoutchecks',
  '/countByCaid',
  '/unprintedPayPeriods',
  '/checkstubblocks',
];
test.each([
  ['some', alertAddresses.slice(0, 3), 'We found nothing to correct in what we could check.'],
  ['all', alertAddresses, 'We can’t check this payroll for you.'],
])(
  'If the service lacks %s of the requests for alerts, the review claims only what it could check',
  async (_, missingAddresses, alertText) => {
    const { conditions } = await openReview();
    const others = ['/payrolloverrides', '/deliverypackages', '/runreport/preprocessdelivery'];
    for (const address of [...missingAddresses, ...others])
      conditions.add({ address, status: 404 });
    show();
    await expect.element(page.getByText(alertText)).toBeVisible();
    await expect.element(page.getByText('This payroll is paid as usual.')).toBeVisible();
    await expect.element(page.getByText(partTexts.totals).first()).toBeVisible();
    for (const header of ['Reports', 'Delivery of printed checks'])
      await expect.element(page.getByRole('heading', { name: header })).not.toBeInTheDocument();
    await expect.element(button('Try again')).not.toBeInTheDocument();
    await expect.element(button('Submit payroll')).toBeEnabled();
  },
);

test('If reports are listed but can’t be created, no retry is offered', async () => {
  const { conditions } = await openReview();
  conditions.add({ address: 'generate', status: 404 });
  show();
  await button('Create reports').click();
  await expect.element(page.getByText('We couldn’t get the reports')).toBeVisible();
  for (const name of ['Try again', 'Create reports'])
    await expect.element(button(name)).not.toBeInTheDocument();
});

test('Reports created while the user is elsewhere are there on return, and are recreated after pay changes', async () => {
  const { bodiesSentTo, pay } = await openReview();
  const report = button('Payroll Journal, PDF');
  const leaveAndReturn = async () => {
    root.render(null);
    await expect.element(page.getByText('Payroll Journal')).not.toBeInTheDocument();
    show();
    await expect.element(report).toBeVisible();
  };
  show();
  await button('Create reports').click();
  await expect.poll(() => bodiesSentTo('generate').length).toBe(1);
  await leaveAndReturn();
  expect(bodiesSentTo('generate')).toHaveLength(1);
  pay('3');
  await leaveAndReturn();
  expect(bodiesSentTo('generate')).toHaveLength(2);
});

/** Returns the names in an alert, with their reasons. */
function namesInAlert(text: string) {
  const alerts = [...document.querySelectorAll('.payroll-review-alerts > li')];
  const alert = alerts.find(({ textContent }) => textContent.includes(text));
  const names = [...(alert?.querySelectorAll('li') ?? [])];
  return names.map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim());
}

test('Expanding the list of names moves the focus to the first new one', async () => {
  await openReview();
  show();
  await button(/^and \d+ more$/)
    .first()
    .click();
  const names = document.querySelector('.payroll-review-names')!.querySelectorAll('zrt-button');
  const firstNewName = names[5];
  await expect.poll(() => document.activeElement).toBe(firstNewName);
});

test('The review names employees who aren’t paid what they earned, with the reason if it is known', async () => {
  await openReview(bakery, ({ world, alter }) => {
    const company = world.company(bakery.caid)!;
    world.setHeadcount(company, 6);
    Object.assign(company.people[2]!, { status: 'on leave' });
    Object.assign(company.people[3]!.pay, { rate: '' });
    const book = world.book('payroll', company);
    for (const pk of ['1', '5', '6'])
      book.payStandard(book.payPeriods.at(-1)!, book.payees.get(pk)!);
    alter('/payees/', ({ data }) => {
      for (const one of data)
        Object.assign(one, {
          hasOnlyExtraPay: `${one.pk}` === '5',
          isTimeCardChanged: `${one.pk}` === '6',
        });
    });
  });
  show();
  await expect
    .poll(() => namesInAlert('won’t get a check'))
    .toEqual([
      'Bennett, Cole 102',
      'Chowdhury, Anika 103 · On leave',
      'Dubois, Mathieu 104 · No pay rate',
    ]);
  expect(namesInAlert('Check the pay of 2 people')).toEqual([
    'Eriksen, Tove 105 · Salary or hours missing',
    'Farouk, Samir 106 · Time card has changed',
  ]);
  await button('Submit payroll').click();
  await expect.element(button('Not yet')).toBeVisible();
  expect(document.querySelector('.qel-dialog-body')!.textContent).toMatch(
    /3 people won’t get a check.*Check the pay of 2 people/,
  );
});

test('The review also names employees whose check has only a bonus, no pay or unapproved hours', async () => {
  await openReview(bakery, ({ world, alter }, payPeriod) => {
    const book = world.book('payroll', bakery.caid);
    const [salaried, cleared, extra] = ['2', '3', '4'].map((pk) => book.payees.get(pk)!);
    book.payStandard(payPeriod as never, salaried!, { hasWages: false });
    book.storeCheck(
      payPeriod as never,
      cleared!,
      book.newCheck(payPeriod as never, cleared!, 'cleared'),
    );
    const [bonus] = book.payStandard(payPeriod as never, extra!).payComponents;
    Object.assign(bonus!, {
      payRateTypeId: 'AMOUNT',
      reportCode: 'BONUS',
      hours: null,
      amount: 250,
    });
    alter('/payees/', ({ data }) => {
      // Some services don't send this field.
      for (const one of data) delete one.hasOnlyExtraPay;
    });
    alter('GET_TIMECARD_SUMMARY_DATA', ({ Employees }) => {
      for (const one of Employees) one.MgrUnapprovalIn = one.LastName === 'Alvarez';
    });
  });
  show();
  await expect
    .poll(() => namesInAlert('Check the pay of 4 people'))
    .toEqual([
      'Alvarez, Marisol 101 · Time card not approved',
      'Bennett, Cole 102 · Salary or hours missing',
      'Chowdhury, Anika 103 · Salary or hours missing',
      'Dubois, Mathieu 104 · Salary or hours missing',
    ]);
});

test('A payroll held by an unpaid invoice says so before submission and shows the amount due', async () => {
  await openReview(catering);
  vi.spyOn(GlobalStateService.prototype, 'getAvailable').mockReturnValue([{}, {}] as never);
  show();
  await expect.element(page.getByText('This payroll is on hold')).toBeVisible();
  await expect.element(page.getByText(/^Invoice .+: \$486\.20$/)).toBeVisible();
  await expect.element(page.getByText('5 people won’t get a check.')).toBeVisible();
  await expect.element(button('Submit payroll')).toBeEnabled();
  await button('Submit payroll').click();
  const question = page.getByRole('dialog').or(page.getByText('Submit this payroll?'));
  await expect.element(question.first()).toBeVisible();
  const dialogText = document.querySelector('.qel-dialog-body')!.textContent;
  // The company is named, because the user also runs another company's payroll.
  expect(dialogText).toContain('Finch Street Catering');
  expect(dialogText).toMatch(
    /5 people won’t get a check.*This payroll is on hold\. One of our invoices is unpaid/,
  );
});

test('Once its invoice is paid, a payroll on hold links to the page where it can be released', async () => {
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

test('A payroll is submitted once after confirmation, and the result is announced to screen readers', async () => {
  const { bodiesSentTo } = await openReview();
  show();
  await expect.element(button('Submit payroll')).toBeEnabled();
  await button('Submit payroll').dblClick();
  await expect.element(button('Not yet')).toBeVisible();
  await button('Submit payroll').last().dblClick();
  await expect.element(page.getByText('Your payroll is submitted')).toBeVisible();
  expect(bodiesSentTo('/payrollsubmissions')).toHaveLength(1);
  await expect.element(button('Submit payroll')).not.toBeInTheDocument();
  const { violations } = await axe.run(document.body, { rules: { region: { enabled: false } } });
  expect(violations.map(({ id, nodes }) => `${id}: ${nodes[0]!.html}`)).toEqual([]);
});

test('A refused submission shows the reason, even if the user has moved on to another page', async () => {
  const { conditions, holdNextAnswer } = await openReview();
  const submit = async () => {
    conditions.add({
      address: '/payrollsubmissions',
      method: 'POST',
      refusal: 'Not today.',
      times: 1,
    });
    await expect.element(button('Submit payroll')).toBeEnabled();
    await button('Submit payroll').click();
    await button('Submit payroll').last().click();
  };
  show();
  await submit();
  await expect.element(page.getByRole('alert')).toHaveTextContent(/wasn’t submitted.*Not today/);

  const releaseAnswer = holdNextAnswer('/payrollsubmissions');
  await submit();
  await expect.element(page.getByText('Your payroll is being submitted')).toBeVisible();
  root.render(null);
  releaseAnswer();
  await expect
    .element(page.getByText(/^Juniper & Finch Bakery, check date .*: Not today/))
    .toBeVisible();
});

test('Pay that a colleague has added since the review isn’t submitted until the user has seen it', async () => {
  const { pay, bodiesSentTo, alter, conditions, holdNextAnswer } = await openReview();
  let count = 0;
  alter('/loadPayrollTotals', ({ data }) => {
    for (const one of data.checkTotals?.hours ?? []) one.rowId = count += 1;
  });
  const submit = async () => {
    await expect.element(button('Submit payroll')).toBeEnabled();
    await button('Submit payroll').click();
    await button('Submit payroll').last().click();
  };
  show();
  await expect.element(button('Submit payroll')).toBeEnabled();
  // The totals can't be loaded, so it isn't known whether anybody is paid.
  conditions.add({ address: '/loadPayrollTotals', status: 400, times: 1 });
  await submit();
  await expect.element(page.getByRole('alert')).toHaveTextContent(/wasn’t submitted.*Try again/);

  await expect.element(page.getByText(partTexts.totals).first()).toBeVisible();
  // Pays Anika Chowdhury.
  pay('3');
  await submit();
  await expect
    .element(page.getByRole('alert'))
    .toHaveTextContent('Pay has changed since you reviewed it: $1,960.00 is now $4,440.00.');
  expect(bodiesSentTo('/payrollsubmissions')).toEqual([]);

  // Pays Mathieu Dubois while the user who submits is already leaving the page.
  pay('4');
  const releaseAnswer = holdNextAnswer('/loadPayrollTotals');
  await submit();
  root.render(null);
  releaseAnswer();
  await expect.element(page.getByText(/^Juniper & Finch Bakery, check date /)).toBeVisible();
  expect(bodiesSentTo('/payrollsubmissions')).toEqual([]);
  await button('Close').click();

  show();
  await submit();
  await expect.element(page.getByText('Your payroll is submitted')).toBeVisible();
});

test('A payroll that needs an unknown type of wire transfer still says that it waits for the money', async () => {
  const { alter } = await openReview();
  alter('/payrollsubmissions', ({ data }) => {
    data.holds = { payrollHolds: [], wireTransfer: { wireTransferType: { name: 'OTHER' } } };
  });
  show();
  await expect
    .element(page.getByText('We’ll pay everyone as soon as we receive the money.'))
    .toBeVisible();
  await expect.element(page.getByText(partTexts.totals).first()).toBeVisible();
});

test('A response that arrives after the review has closed doesn’t show for another company', async () => {
  const { alter, holdNextAnswer } = await openReview();
  alter('/payrollsubmissions', ({ data }) => {
    data.holds.payrollHolds = [{ id: 1, message: 'Held for a reason.' }];
  });
  const releaseAnswer = holdNextAnswer('/payrollsubmissions');
  show();
  await expect.element(page.getByText(partTexts.totals).first()).toBeVisible();
  root.render(null);
  await openReview(catering);
  show();
  await expect.element(page.getByText('$2,692.31').first()).toBeVisible();
  releaseAnswer();
  await expect.element(button('Submit payroll')).toBeEnabled();
  await expect.element(page.getByText('Held for a reason.')).not.toBeInTheDocument();
});

test('Memo hours are labeled as not paid in the totals', async () => {
  const { alter } = await openReview();
  alter('/loadPayrollTotals', ({ data }) => {
    const { hours } = data.checkTotals;
    hours.push({ ...hours[0], hours: 42, isMemoHours: true });
  });
  show();
  await expect.element(page.getByRole('row', { name: 'Regular (not paid) 42.00' })).toBeVisible();
  await expect.element(page.getByRole('row', { name: /^Regular 80.00/ })).toBeVisible();
});
