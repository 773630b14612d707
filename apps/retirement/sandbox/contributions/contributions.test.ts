import { addDays, type Day, dayOf, weekStart } from '@vandrel/core/day';
import { xlsx } from '@vandrel/framework/spreadsheet';
import { sumBy } from 'es-toolkit';
import { expect, test } from 'vitest';
import type { EmployeeLoans, PlanActivity } from '../../src/shared/account-records';
import { rels } from '../../src/shared/codes';
import type {
  Allocation,
  AllocationOrder,
  Compliance,
  ComplianceParams,
  ContributionDetails,
  CorrectionOffer,
  EmployerContribution,
  ImportReview,
  ImportStatus,
  PayrollDetails,
  PayrollSubmission,
  SelectableEmployee,
  YearTotals,
} from '../../src/shared/contribution-records';
import { bankingDayOnOrBefore } from '../accounts/banking-days';
import {
  bakeryName,
  buildersName,
  marketsCompanyName,
  payrollFile,
  sandboxClientFor,
} from '../for-tests';

const caterer = 'Finch Street Catering';
const mill = 'Finch Hollow Mill';
const year = Number(dayOf(Date.now(), 'America/New_York').slice(0, 4));
const cents = (amount = 0) => Math.round(amount * 100);

function begin(username?: string, sandbox?: Parameters<typeof sandboxClientFor>[1]) {
  const visitor = sandboxClientFor(username, sandbox);
  const { world } = visitor.sandbox;
  const { findCompany, follow, read, people } = visitor;
  /** Sends a request about the bakery's imports. Their responses have no envelope. */
  const askImports = async <T>(suffix: string, sent?: object, method?: string): Promise<T> =>
    (await follow(await findCompany(), rels.import, suffix, sent, method)).json();
  return {
    ...visitor,
    askImports,
    wait: (seconds: number) => world.advanceClock(seconds * 1000),
    setDay: (day: Day) => world.setClock(`${day}T17:00:00Z`),
    /** Returns the amount that an employee's account received in a period, in cents. */
    async receivedBy(lastName: string, since: Day, until: Day, name?: string) {
      const person = (await people(name)).find((one) => one.lastName === lastName)!;
      const { transactionHistoryList = [] } = await read<PlanActivity>(
        person,
        rels.participantActivity,
        `?startDate=${since}&endDate=${until}`,
      );
      const amountOf = (part: string) =>
        sumBy(transactionHistoryList, (one) =>
          one.transactionId.includes(part) ? cents(one.amount) : 0,
        );
      return {
        own: amountOf('-contribution-'),
        match: amountOf('-match-'),
        loans: amountOf('-repayment'),
        person,
      };
    },
    async upload(file: File, checkDate: Day, name?: string) {
      const form = new FormData();
      form.append('importFile', file);
      form.append('checkDate', checkDate);
      return follow(await findCompany(name), rels.import, '', form);
    },
  };
}

test('A payroll file reaches the employee’s account after a missing loan number is entered', async () => {
  const { upload, askImports, findCompany, follow, read, wait, receivedBy, today } = begin();
  const day = today();
  const receivedBefore = await receivedBy('Alvarez', addDays(day, -7), day);
  const loansOf = async () =>
    (await read<EmployeeLoans>(receivedBefore.person, rels.employeeLoans)).pastLoans!;
  const lateLoan = (await loansOf())[1]!;

  const { id } = await (await upload(payrollFile(), day)).json();
  const states: string[] = [];
  for (const seconds of [0, 1, 10]) {
    wait(seconds);
    states.push((await askImports<ImportStatus>(`/${id}/status`)).importState);
  }
  expect(states).toEqual(['UPLOADED', 'PROCESSING', 'NEEDS_INFORMATION']);
  const { employees, validations } = await askImports<ImportStatus>(`/${id}/status`);
  expect(employees!.map(({ lastName, impactedColumns }) => [lastName, impactedColumns])).toEqual([
    ['Alvarez', ['LOAN_NUMBER_1']],
    ['Chowdhury', []],
  ]);
  expect(validations).toContainEqual(
    expect.objectContaining({
      apiCode: 'peopleUnknown',
      description: expect.stringContaining(': 4.'),
    }),
  );
  const company = await findCompany();
  expect((await follow(company, rels.import, `/${id}/submission`, {})).status).toBe(422);

  const [alvarez] = employees!;
  const loans = [{ loanColumn: 'A', loanNumber: 2, loanAmount: lateLoan.paymentAmount }];
  const corrected = await askImports<ImportStatus>(
    `/${id}/employees/${alvarez!.employeeNumber}`,
    { loans },
    'PATCH',
  );
  expect(corrected.importState).toBe('VALIDATED');
  const review = await askImports<ImportReview>(`/review/${id}`);
  const total = 117_60 + 58_80 + cents(lateLoan.paymentAmount) + 100_10 + 50_00 + 75_00;
  expect(cents(review.total)).toEqual(total);
  expect(sumBy(review.contributionAmounts!, ({ amount }) => cents(amount))).toEqual(total);

  const submission = await askImports<object>(`/${id}/submission`, {});
  const history = await read<PayrollSubmission[]>(company, rels.payrolls);
  const sentPayrolls = history.filter(
    ({ confirmationNumber }) =>
      confirmationNumber === (submission as PayrollSubmission).confirmationNumber,
  );
  expect(sentPayrolls).toEqual([
    expect.objectContaining({ checkDate: day, totalAmount: total / 100 }),
  ]);
  expect(
    await read<PayrollDetails>(
      company,
      rels.payrolls,
      `/submissions/${sentPayrolls[0]!.confirmationNumber}`,
    ),
  ).toMatchObject({
    totalWithdrawal: total / 100,
    salaryTotal: 4460,
    preTaxTotal: 217.7,
    rothTotal: 50,
    loansTotal: lateLoan.paymentAmount,
    employees: [{ lastName: 'Alvarez' }, { lastName: 'Chowdhury' }],
  });

  const receivedAfter = await receivedBy('Alvarez', addDays(day, -7), day);
  expect(receivedAfter.own - receivedBefore.own).toBe(117_60);
  expect(receivedAfter.match - receivedBefore.match).toBe(58_80);
  expect(receivedAfter.loans - receivedBefore.loans).toEqual(cents(lateLoan.paymentAmount));
  expect((await loansOf())[1]!.numberOfPaymentsInArrears).toBe(
    lateLoan.numberOfPaymentsInArrears! - 1,
  );
});

test('If contributions for a payday are sent ahead, no other payroll is sent on that day', async () => {
  const { askImports, findCompany, read, wait, setDay, receivedBy } = begin();
  const [latest] = await read<PayrollSubmission[]>(await findCompany(), rels.payrolls);
  // Before a holiday, the company pays earlier in the week.
  const payday = bankingDayOnOrBefore(addDays(weekStart(latest!.checkDate!, 1), 14 + 4));
  const all = await askImports<SelectableEmployee[]>('/employees');
  expect(all.find(({ lastName }) => lastName === 'Novák')).toMatchObject({
    employeeStatus: 'T',
    selected: false,
  });
  // She is on leave, so she has no deductions.
  expect(all.find(({ lastName }) => lastName === 'Grant')).toMatchObject({
    employeeStatus: 'A',
    selected: false,
  });
  const chosenNumbers = all
    .filter(({ lastName }) => lastName === 'Alvarez' || lastName === 'Bennett')
    .map(({ employeeNumber }) => employeeNumber);
  const { id } = await askImports<{ id: string }>(`/employees?checkDate=${payday}`, {
    employeeNumbers: chosenNumbers,
  });
  wait(10);
  const status = await askImports<ImportStatus>(`/${id}/status`);
  const [alvarez, bennett] = status.employees!;
  const lateLoan = alvarez!.loans!.find(({ loanAmount }) => loanAmount === undefined)!;
  expect(status.importState).toBe('NEEDS_INFORMATION');
  expect(lateLoan.loanAmountDefault!).toBeGreaterThan(0);
  expect(bennett!.impactedColumns).toEqual([]);
  const loans = [{ ...lateLoan, loanAmount: 0 }];
  await askImports(`/${id}/employees/${alvarez!.employeeNumber}`, { salary: 1000, loans }, 'PATCH');
  await askImports(`/${id}/submission`, {});

  setDay(addDays(payday, 1));
  const own = sumBy(alvarez!.contributions!, ({ contributionCode, amount }) =>
    contributionCode === 'MAT' ? 0 : cents(amount),
  );
  expect(await receivedBy('Alvarez', payday, payday)).toMatchObject({ own });
  expect(await receivedBy('Chowdhury', payday, payday)).toMatchObject({ own: 0 });
  const payrollsOnPayday = (
    await read<PayrollSubmission[]>(await findCompany(), rels.payrolls)
  ).filter(({ checkDate }) => checkDate === payday);
  expect(payrollsOnPayday).toHaveLength(1);
});

test('An unusable payroll file is refused with a reason, and a file with a virus isn’t accepted', async () => {
  const { upload, askImports, wait, today, findCompany, follow, read } = begin();
  const day = today();
  const statusOf = async (file: File, seconds = 10, checkDate = day) => {
    const { id } = await (await upload(file, checkDate)).json();
    wait(seconds);
    const { importState, validations = [] } = await askImports<ImportStatus>(`/${id}/status`);
    return [importState, ...validations.map(({ apiCode }) => apiCode)];
  };
  const workbook = (columns: string[], ...rows: string[][]) =>
    new File([xlsx({ columns, rows })], 'payroll.xlsx');
  const columns = ['Social Security number', 'Salary', 'Hours', 'Social Security wages', 'Pre-tax'];
  // The row has no employee ID, and the payroll for this payday was already sent.
  const [latest] = await read<PayrollSubmission[]>(await findCompany(), rels.payrolls);
  const withoutId = workbook(columns, ['987-65-2300', '100', '8', '100', '5']);
  expect(await statusOf(withoutId, 10, latest!.checkDate)).toEqual(['VALIDATED', 'sentBefore']);
  expect(await statusOf(new File(['\u0000\u0001'], 'payroll.xlsx'))).toEqual([
    'REJECTED',
    'unreadable',
  ]);
  expect(await statusOf(workbook(['Name']))).toEqual(['REJECTED', 'columnsMissing']);
  expect(await statusOf(payrollFile('payroll.csv', ['999,,Nobody,1,1,1,,,,,']))).toEqual([
    'REJECTED',
    'peopleUnknown',
    'nobody',
  ]);
  const many = payrollFile(
    'many.csv',
    Array.from({ length: 1000 }, (_, index) => `${index + 5000},,Nobody,1,1,1,,,,,`),
  );
  expect(await statusOf(many, 100)).toEqual(['PROCESSING']);
  expect((await statusOf(many, 160))[0]).toBe('REJECTED');

  for (const file of [
    payrollFile('infected.csv'),
    new File(['EICAR-STANDARD-ANTIVIRUS-TEST-FILE'], 'payroll.csv'),
  ])
    expect((await upload(file, day)).headers.get('x-virus-id')).toBeTruthy();
  expect((await upload(payrollFile(), addDays(day, 400))).status).toBe(422);

  const rows = ['103,,Chowdhury,2500,80,2500,100,,,,'];
  const { id } = await (await upload(payrollFile('one.csv', rows), day)).json();
  const { id: ofColleague } = await (
    await upload(payrollFile('other.csv', ['103,,Chowdhury,2500,80,2500,120,,,,']), day)
  ).json();
  wait(10);
  const codesShownToColleague = async () =>
    (await askImports<ImportStatus>(`/${ofColleague}/status`)).validations!.map(
      ({ apiCode }) => apiCode,
    );
  expect(await codesShownToColleague()).toEqual([]);
  await askImports(`/${id}/submission`, {});
  expect(await codesShownToColleague()).toEqual(['sentBefore']);
  // The bank account of this company is unknown.
  const millCompany = await findCompany(mill);
  const millEmployees: SelectableEmployee[] = await (
    await follow(millCompany, rels.import, '/employees')
  ).json();
  const millImport = await (
    await follow(millCompany, rels.import, `/employees?checkDate=${day}`, {
      employeeNumbers: [millEmployees[0]!.employeeNumber],
    })
  ).json();
  wait(10);
  const review = await follow(millCompany, rels.import, `/review/${millImport.id}`);
  expect(review.status).toBe(422);
});

const sumOf = ({ employeeData }: Allocation) =>
  sumBy(employeeData!, ({ empTotalAllocAmt }) => cents(empTotalAllocAmt));

test('A number with a decimal comma has to be corrected, and isn’t read as a hundred times as much', async () => {
  const { upload, askImports, today, wait } = begin();
  const { id } = await (
    await upload(
      payrollFile('comma.csv', ['103,,Chowdhury,"2,500.00","80,5",2500,"117,60",,,,']),
      today(),
    )
  ).json();
  wait(60);
  const { employees } = await askImports<ImportStatus>(`/${id}/status`);
  expect(employees).toMatchObject([{ salary: 2500, impactedColumns: ['HOURS', 'CONTRIBUTIONS'] }]);
});

test('Correcting a failed compliance test pays money into the accounts and updates the result', async () => {
  const { findCompany, read, follow, wait, setDay, receivedBy, today } = begin();
  setDay(`${year + 1}-02-01`);
  const lastYear = async (name = bakeryName): Promise<ComplianceParams> =>
    (await read<Compliance>(await findCompany(name), rels.compliance))
      .previousYearComplianceParams!;
  const correct = async (
    name: string,
    rel: string,
    correctionMethod: string,
    more: object = {},
  ) => {
    const params = await lastYear(name);
    const offer = await read<CorrectionOffer>(params, rel);
    const { options, adpAllocationId, acpAllocationId } = offer;
    const option = options!.find((one) => one.correctionMethod === correctionMethod)!;
    const order = {
      requestId: 'a',
      planYear: params.clientInfo.planYear,
      correctionMethod,
      adpAllocationId,
      acpAllocationId,
      ...more,
    };
    expect((await follow(params, rel, '', order)).status).toBe(200);
    return { offer, option };
  };

  expect(await lastYear()).toMatchObject({
    adpAcpStatus: 'QNEC_TO_BE_FUNDED',
    topHeavyStatus: 'FAILED',
  });
  const qnec = await correct(bakeryName, rels.correctAdpAcp, 'qnec');
  expect(qnec.offer.isQnecToBeFunded).toBe(true);
  expect(cents(qnec.option.amount)).toEqual(sumOf(qnec.option.allocation!));
  expect(await lastYear()).toMatchObject({
    adpAcpStatus: 'CORRECTION_IN_PROGRESS',
    topHeavyStatus: 'FAILED',
  });
  // Forfeitures that are used for one correction can't be used for another, even before the money
  // arrives.
  const nextOffer = await read<CorrectionOffer>(await lastYear(), rels.correctTopHeavy);
  expect(Number(qnec.offer.forfeitureAmount)).toBeGreaterThan(0);
  expect(Number(nextOffer.forfeitureAmount)).toBe(0);
  wait(30);
  const correctedYear = await lastYear();
  expect(correctedYear.adpAcpStatus).toBe('CORRECTED');
  expect(
    correctedYear.adpAcpDetails!.hcePercent! <= correctedYear.adpAcpDetails!.allowedPercent!,
  ).toBe(true);
  const { person } = await receivedBy('Chowdhury', today(), today());
  const { transactionHistoryList } = await read<PlanActivity>(
    person,
    rels.participantActivity,
    `?startDate=${addDays(today(), -4)}&endDate=${today()}`,
  );
  const share = qnec.option.allocation!.employeeData!.find(
    ({ empLastName }) => empLastName === 'Chowdhury',
  )!;
  expect(transactionHistoryList).toContainEqual(
    expect.objectContaining({
      description: 'Qualified nonelective contribution',
      amount: share.empTotalAllocAmt,
    }),
  );

  await correct(bakeryName, rels.correctTopHeavy, 'profit_share', { profitSharingPercent: 3.5 });
  wait(30);
  expect(await lastYear()).toMatchObject({
    adpAcpStatus: 'CORRECTED',
    topHeavyStatus: 'CORRECTED',
  });

  const refund = await correct(caterer, rels.correctAdpAcp, 'refund');
  expect(refund.offer.options!.map(({ correctionMethod }) => correctionMethod)).toEqual([
    'qnec',
    'refund',
  ]);
  wait(30);
  expect((await lastYear(caterer)).adpAcpStatus).toBe('CORRECTED');
});

test('Compliance tests run again after an employee’s data has changed, except in safe harbor plans', async () => {
  const { findCompany, follow, people, read, wait } = begin();
  // In its first days, a year has no data to test.
  const areRunning = async () =>
    (await read<Compliance>(await findCompany(), rels.compliance)).previousYearComplianceParams!
      .testsRunning;
  const wereRunningBefore = await areRunning();
  const ishii = (await people()).find(({ lastName }) => lastName === 'Ishii')!;
  const { companyId } = await findCompany();
  const jsonPatch = [{ op: 'replace', path: '/dateOfBirth', value: '1999-08-07' }];
  await follow(
    await findCompany(),
    rels.census,
    '/employees',
    { clientId: companyId, workerId: ishii.employeeNumber, jsonPatch },
    'PATCH',
  );
  const changed = await areRunning();
  wait(9);
  expect(wereRunningBefore).toBe(false);
  expect(changed).toBe(true);
  expect(await areRunning()).toBe(false);
  for (const name of [marketsCompanyName, buildersName]) {
    const group = begin('group');
    const { currentYearComplianceParams } = await group.read<Compliance>(
      await group.findCompany(name),
      rels.compliance,
    );
    expect(currentYearComplianceParams).toMatchObject({
      adpAcpStatus: 'NO_TEST_REQUIRED',
      topHeavyStatus: 'NO_TEST_REQUIRED',
    });
  }
});

test('Profit sharing is divided to the cent, uses forfeitures first, and is paid on its date', async () => {
  const { findCompany, people, read, follow, wait, setDay, today } = begin();
  const company = await findCompany();
  // Employees who have left did so before the end of the year.
  await people();
  const order: AllocationOrder = {
    type: 'profit_share',
    inputType: 'Dollar',
    inputAmount: 10_000.01,
    inputPeriod: `${year}`,
    allocationFrequency: 'annual',
  };
  const share = async (more: Partial<AllocationOrder> = {}) => {
    const response = await follow(company, rels.makeContribution, '', { ...order, ...more });
    return response.ok
      ? (await response.json()).content
      : [response.status, (await response.json()).errors[0].code];
  };
  setDay(`${year + 1}-02-01`);
  const begun: Allocation = await share();
  expect(begun).toMatchObject({ isCreated: false });
  expect(begun).not.toHaveProperty('employeeData');
  wait(5);
  const ready = await read<Allocation>(begun, rels.allocation);
  const outOfForfeitures = sumBy(ready.employeeData!, ({ empForfAllocAmt }) =>
    cents(empForfAllocAmt),
  );
  expect(sumOf(ready)).toBe(10_000_01);
  expect(cents(ready.totalAmount)).toBe(10_000_01);
  expect(outOfForfeitures).toEqual(cents(ready.forfeitureAmount));
  expect(outOfForfeitures).toBeGreaterThan(0);
  expect(ready.employeesWithMissingData!.map(({ lastName }) => lastName)).toEqual([
    'Ishii',
    'Quispe',
    'Santos',
    'Whitlock',
  ]);
  expect(
    ready.employeeData!.some(
      ({ empLastName }) => empLastName === 'Ishii' || empLastName === 'Novák',
    ),
  ).toBe(false);

  // The service limits each employee's amount, even if the user enters more.
  const much: Allocation = await share({ inputAmount: 5_000_000 });
  wait(5);
  const limited = await read<Allocation>(much, rels.allocation);
  expect(Math.min(...limited.employeeData!.map(({ contrLimit415Rem }) => contrLimit415Rem!))).toBe(
    0,
  );
  expect(cents(limited.totalAmount) + cents(limited.unallocatedAmount)).toBe(5_000_000_00);

  const submit = () =>
    read<{ confirmationNumber: string }>(ready, rels.submitAllocation, '', { requestId: 'a' });
  const sent = await submit();
  expect(await submit()).toEqual(sent);
  expect(await share({ inputAmount: -1 })).toEqual([422, 'inputAmount.Invalid']);

  const found = async () => {
    const all = await read<EmployerContribution[]>(company, rels.contributions);
    return all.find(({ links }) =>
      links?.some(({ href }) => href.includes(`/${sent.confirmationNumber}/`)),
    )!;
  };
  expect(await found()).toMatchObject({
    status: 'processing',
    total: 10_000.01,
    isCancelAllowed: true,
  });
  // February has no holiday on a Friday.
  const friday = addDays(weekStart(`${year + 1}-02-15`, 1), -3);
  const change = async (more: object) =>
    (await follow(await found(), rels.changeContribution, '', more, 'PATCH')).status;
  expect(await change({ achDate: addDays(friday, 1) })).toBe(422);
  expect(await change({ achDate: friday })).toBe(200);
  const assets = async () => {
    const { summary } = await read<PlanActivity>(
      company,
      rels.planActivity,
      `?startDate=${friday}&endDate=${today()}`,
    );
    return cents(summary!.find(({ activity }) => activity === 'CONTRIBUTIONS')?.value);
  };
  setDay(addDays(friday, 1));
  expect(await found()).toMatchObject({ status: 'complete', isCancelAllowed: false });
  expect(await assets()).toBeGreaterThanOrEqual(10_000_01);
  const details = await read<ContributionDetails>(await found(), rels.contributionAllocation);
  expect(sumOf(details)).toBe(10_000_01);
  // The contribution replaces the automatic one.
  setDay(`${year + 1}-04-01`);
  const ofYear = (await read<EmployerContribution[]>(company, rels.contributions)).filter(
    ({ type, endDate }) => type === 'profit_share' && endDate === `${year}-12-31`,
  );
  expect(ofYear).toHaveLength(1);
});

test('A canceled contribution can be sent again from an open page, but not by a late retry', async () => {
  const { findCompany, read, follow, wait, setDay } = begin();
  setDay(`${year + 1}-02-01`);
  const company = await findCompany();
  const period = { inputPeriod: `${year}`, allocationFrequency: 'annual' } as const;
  const order: AllocationOrder = {
    ...period,
    type: 'profit_share',
    inputType: 'Dollar',
    inputAmount: 1000,
  };
  const begun = await read<Allocation>(company, rels.makeContribution, '', order);
  wait(5);
  const open = await read<Allocation>(begun, rels.allocation);
  const submit = async (requestId: string) =>
    (await read<{ confirmationNumber: string }>(open, rels.submitAllocation, '', { requestId }))
      .confirmationNumber;
  const first = await submit('a');
  const isOf = (id: string) => (one: EmployerContribution) =>
    one.links?.some(({ href }) => href.includes(`/${id}/`));
  const contributions = () => read<EmployerContribution[]>(company, rels.contributions);
  await follow(
    (await contributions()).find(isOf(first))!,
    rels.changeContribution,
    '',
    { isCancelled: true },
    'PATCH',
  );
  expect(await submit('a')).toBe(first);
  const second = await submit('b');
  const all = await contributions();
  expect(all.find(isOf(first))?.status).toBe('cancelled');
  expect(all.find(isOf(second))?.status).toBe('processing');
});

test('The totals of a year match its payrolls, and can be corrected until mid-March', async () => {
  const { findCompany, read, follow, setDay } = begin();
  const company = await findCompany();
  const totalsOf = async (planYear: number) =>
    (await read<YearTotals[]>(company, rels.payrolls, `/totals?planYear=${planYear}`)).find(
      ({ lastName }) => lastName === 'Alvarez',
    )!;
  const { employeeNumber } = await totalsOf(year);
  const corrected = { salary: 50_000.5, hours: 2000, socSecWages: 49_000 };
  const correct = async (planYear: number) =>
    (
      await follow(
        company,
        rels.correctTotals,
        `/${employeeNumber}`,
        { planYear, ...corrected },
        'PATCH',
      )
    ).status;
  setDay(`${year + 1}-03-15`);
  expect(await correct(year)).toBe(200);
  expect(await correct(year - 1)).toBe(422);
  expect(await totalsOf(year)).toMatchObject(corrected);
  setDay(`${year + 1}-03-16`);
  expect(await correct(year)).toBe(422);
});

test('Staff can open payrolls but not submit them, and automatic payrolls can’t be sent by hand', async () => {
  const admin = begin();
  const staff = begin('staff', admin.sandbox);
  const company = await staff.findCompany();
  const { id } = await (
    await staff.upload(
      payrollFile('one.csv', ['103,,Chowdhury,2500,80,2500,100,,,,']),
      staff.today(),
    )
  ).json();
  staff.wait(10);
  const submission = await staff.follow(company, rels.import, `/${id}/submission`, {});
  const correction = await staff.follow(company, rels.correctTotals, '/1001000', {}, 'PATCH');
  const status = await staff.follow(company, rels.import, `/${id}/status`);
  expect(submission.status).toBe(403);
  expect(correction.status).toBe(403);
  expect(status.status).toBe(200);

  const group = begin('group');
  const larkspur = await group.findCompany(marketsCompanyName);
  const offered = larkspur.links!.map(({ rel }) => rel);
  expect(offered).toContain(rels.payrolls);
  expect(offered).not.toContain(rels.import);
  expect(offered).not.toContain(rels.correctTotals);
  const history = await group.read<PayrollSubmission[]>(larkspur, rels.payrolls);
  for (const { confirmationNumber, totalAmount } of history.slice(0, 8)) {
    const details = await group.read<PayrollDetails>(
      larkspur,
      rels.payrolls,
      `/submissions/${confirmationNumber}`,
    );
    const {
      totalWithdrawal,
      preTaxTotal,
      rothTotal,
      catchUpTotal,
      employerMatchTotal,
      loansTotal,
    } = details;
    const parts = [preTaxTotal, rothTotal, catchUpTotal, employerMatchTotal, loansTotal];
    expect(cents(totalWithdrawal)).toEqual(cents(totalAmount));
    expect(sumBy(parts, cents)).toEqual(cents(totalAmount));
  }
});
