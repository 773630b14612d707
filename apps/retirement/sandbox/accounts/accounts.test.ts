import { addDays, type Day } from '@vandrel/core/day';
import { groupBy, round, sumBy } from 'es-toolkit';
import { expect, test } from 'vitest';
import type {
  AccountEntry,
  Distribution,
  EmployeeLoans,
  EmployeeOverview,
  LoanPayment,
  PlanActivity,
  RetirementAccount,
  Statement,
} from '../../src/shared/account-records';
import { activities, recordkeeperErrors, rels } from '../../src/shared/codes';
import type {
  ClientReport,
  PlanAssets,
  PlanDocuments,
  PlanLoan,
} from '../../src/shared/plan-records';
import type { Linked, RetirementWorker } from '../../src/shared/records';
import { buildersName, marketsCompanyName, sandboxClientFor } from '../for-tests';

const mill = 'Finch Hollow Mill';
const cents = (amount = 0) => Math.round(amount * 100);
const valueIn = ({ summary = [] }: PlanActivity, name: string) =>
  cents(summary.find(({ activity }) => activity === name)?.value);
const isBalance = (name: string) =>
  name === activities.STARTING_BALANCE || name === activities.ENDING_BALANCE;

function begin(username?: string) {
  const visitor = sandboxClientFor(username);
  const { read, people } = visitor;
  const today = visitor.today();
  const person = async (lastName: string, name?: string): Promise<RetirementWorker> =>
    (await people(name)).find((one) => one.lastName === lastName)!;
  const activity = (of: Linked, from: Day, { to = today, more = '' } = {}) =>
    read<PlanActivity>(
      of,
      'employeeNumber' in of ? rels.participantActivity : rels.planActivity,
      `?startDate=${from}&endDate=${to}${more}`,
    );
  return { ...visitor, today, person, activity };
}

test('Each employee’s activity adds up to the balance, and all balances to the plan’s assets', async () => {
  const { findCompany, people, read, activity, today } = begin();
  let whole = 0;
  for (const person of await people()) {
    const account = await read<RetirementAccount>(person, rels.account);
    const balance = cents(account.contributionsSummary!.totalAmount);
    whole += balance;
    expect(
      sumBy(account.contributionsSummary!.contributionsByFundSource!, ({ balanceAmount }) =>
        cents(balanceAmount),
      ),
    ).toBe(balance);
    expect(sumBy(account.funds!, ({ currentBalance }) => cents(currentBalance))).toBe(balance);
    for (const { ownedShares, sharePrice, currentBalance } of account.funds!)
      expect(cents(currentBalance)).toBe(Math.round(round(ownedShares! * cents(sharePrice), 4)));
    if (balance === 0 || person.lastName === 'Haas' || person.lastName === 'Pellegrini') continue;

    const all = await activity(person, '2010-01-01');
    expect(valueIn(all, activities.STARTING_BALANCE)).toBe(0);
    expect(valueIn(all, activities.ENDING_BALANCE)).toEqual(balance);
    const held = groupBy(all.transactionHistoryList!, ({ fund }) => fund!);
    for (const { description, ownedShares } of account.funds!)
      expect(sumBy(held[description!] ?? [], ({ shares }) => shares!)).toBeCloseTo(ownedShares!, 3);
    // Each kind of movement has its own row. The remaining difference is gains and losses.
    const listed = groupBy(all.transactionHistoryList!, (row) => row.activity!);
    for (const { activity: name, value } of all.summary!)
      if (!isBalance(name) && name !== activities.GAINS_LOSSES)
        expect(sumBy(listed[name]!, ({ amount }) => cents(amount))).toBe(cents(value));
  }
  const assets = await read<PlanAssets>(await findCompany(), rels.assets);
  const plan = await activity(await findCompany(), today);
  expect(cents(assets.totalAssets)).toEqual(whole);
  expect(sumBy(Object.values(assets.assetsByClass!), cents)).toEqual(whole);
  expect(valueIn(plan, activities.ENDING_BALANCE)).toEqual(whole);
});

test('Each period starts with the last ending balance, and its activity adds up to the next one', async () => {
  const { findCompany, person, activity, today } = begin();
  const lastSummer = addDays(today, -170);
  for (const of of [await findCompany(), await person('Alvarez')])
    for (const more of 'companyId' in of ? ['', '&forfeitureAccount=true'] : ['']) {
      const cuts = [
        '2010-01-01',
        '2021-02-14',
        '2024-06-30',
        lastSummer,
        addDays(today, -14),
        addDays(today, 1),
      ];
      let previousEndingBalance = 0;
      for (const [at, from] of cuts.slice(0, -1).entries()) {
        const period = await activity(of, from, { to: addDays(cuts[at + 1]!, -1), more });
        const between = period.summary!.filter((one) => !isBalance(one.activity));
        expect(valueIn(period, activities.STARTING_BALANCE)).toBe(previousEndingBalance);
        previousEndingBalance = valueIn(period, activities.ENDING_BALANCE);
        expect(
          valueIn(period, activities.STARTING_BALANCE) +
            sumBy(between, ({ value }) => cents(value)),
        ).toBe(previousEndingBalance);
        const { loan: _loan, ...sources } = period.contributionsByFundSource!;
        expect(sumBy(Object.values(sources), cents)).toBe(
          valueIn(period, activities.CONTRIBUTIONS),
        );
      }
      expect(previousEndingBalance).toBeGreaterThan(0);
    }
  const future = await activity(await findCompany(), addDays(today, 30), {
    to: addDays(today, 60),
  });
  expect(future.transactionHistoryList).toEqual([]);
  expect(valueIn(future, activities.STARTING_BALANCE)).toBe(
    valueIn(future, activities.ENDING_BALANCE),
  );
});

test('The deposit of each payday appears in the activity of the employee and of the plan', async () => {
  const { findCompany, person, activity, read, today } = begin();
  const alvarez = await person('Alvarez');
  const { mostRecentContribution } = await read<RetirementAccount>(alvarez, rels.account);
  const since = addDays(today, -60);
  const own = (await activity(alvarez, since)).transactionHistoryList!.filter(({ transactionId }) =>
    transactionId.includes('-contribution'),
  );
  const last = own.filter(({ date }) => date === mostRecentContribution!.date);
  expect(sumBy(last, ({ amount }) => cents(amount))).toBe(cents(mostRecentContribution!.amount));
  expect(new Set(own.map(({ date }) => date)).size).toBeGreaterThanOrEqual(4);
  const all = (await activity(await findCompany(), since)).transactionHistoryList!;
  expect(all).toEqual(
    expect.arrayContaining(
      own.map(({ transactionId, date, amount }) =>
        expect.objectContaining({ transactionId, date, amount, employeeName: 'Marisol Alvarez' }),
      ),
    ),
  );
});

test('A loan is repaid to the cent, and its payments match the account’s activity', async () => {
  const { person, read, activity } = begin();
  const lent: [string, string | undefined, boolean][] = [];
  for (const lastName of ['Alvarez', 'Bennett', 'Jankowski', "O'Keeffe", 'Quispe']) {
    const borrower = await person(lastName);
    const { pastLoans, eligibility } = await read<EmployeeLoans>(borrower, rels.employeeLoans);
    const all = await activity(borrower, '2010-01-01');
    let borrowed = 0;
    let repaid = 0;
    for (const loan of pastLoans!) {
      const payments = await read<LoanPayment[]>(loan, rels.schedule);
      let owed = cents(loan.originalBalance);
      for (const { amount, principal, interest, balance } of payments) {
        owed -= cents(principal);
        expect(cents(principal) + cents(interest)).toEqual(cents(amount));
        expect(cents(balance)).toEqual(owed);
      }
      if (loan.status !== 'defaulted') expect(owed).toBe(0);
      const paid = payments.filter(({ status }) => status === 'paid');
      expect(paid).toHaveLength(loan.totalPayments! - loan.paymentsLeft!);
      expect(payments.filter(({ status }) => status === 'late')).toHaveLength(
        loan.numberOfPaymentsInArrears ?? 0,
      );
      borrowed += cents(loan.originalBalance);
      repaid += sumBy(paid, ({ amount }) => cents(amount));
      lent.push([lastName, loan.status, Boolean(loan.numberOfPaymentsInArrears)]);
    }
    expect(-valueIn(all, activities.LOANS)).toEqual(borrowed);
    expect(valueIn(all, activities.LOAN_REPAYMENTS)).toEqual(repaid);
    if (lastName === 'Alvarez')
      expect(eligibility!.ineligibleReasons).toEqual(['maxLoans', 'lateLoan']);
  }
  expect(lent).toEqual([
    ['Alvarez', 'repayment', false],
    ['Alvarez', 'repayment', true],
    ['Bennett', 'paidOff', false],
    ['Jankowski', 'defaulted', false],
    ["O'Keeffe", 'repayment', false],
    ['Quispe', 'repayment', false],
  ]);
  const wished = await read<EmployeeLoans>(await person('Nwosu'), rels.employeeLoans);
  expect(wished.pastLoans).toEqual([
    { order: 1, status: 'requested', originalBalance: 1500, links: [] },
  ]);
});

test('Withdrawals exist in every status, and a former employee has taken out all vested money', async () => {
  const { person, read, activity, findCompany } = begin();
  const of = async (lastName: string) =>
    read<Distribution[]>(await person(lastName), rels.employeeDistributions);
  const states = (await Promise.all(['Alvarez', 'Bennett'].map(of)))
    .flat()
    .map(({ type, status }) => `${type} ${status}`);
  expect(states).toEqual([
    'rolloverIn paid',
    'hardship paid',
    'withdrawal declined',
    'withdrawal inReview',
    'withdrawal requested',
  ]);

  const novak = await activity(await person('Novák'), '2010-01-01');
  const [rollover] = await of('Novák');
  const lost = -valueIn(novak, activities.FORFEITURES);
  expect(-valueIn(novak, activities.ROLLOVERS)).toEqual(cents(rollover!.amount));
  expect(valueIn(novak, activities.ENDING_BALANCE)).toBe(0);
  expect(lost).toBeGreaterThan(0);
  const without = await activity(await findCompany(), '2010-01-01');
  const withForfeitures = await activity(await findCompany(), '2010-01-01', {
    more: '&forfeitureAccount=true',
  });
  expect(valueIn(without, activities.FORFEITURES)).toEqual(-lost);
  expect(valueIn(withForfeitures, activities.FORFEITURES)).toBe(0);
  // The amount has earned interest since then.
  const differenceIn = (name: string) => valueIn(withForfeitures, name) - valueIn(without, name);
  expect(differenceIn(activities.ENDING_BALANCE)).toBe(
    lost + differenceIn(activities.GAINS_LOSSES_2),
  );
});

test('New transactions are added later, and earlier ones don’t change', async () => {
  const { sandbox, person, activity, today } = begin();
  const before = (await activity(await person('Alvarez'), '2010-01-01')).transactionHistoryList!;
  sandbox.world.setClock(`${addDays(today, 40)}T17:00:00Z`);
  const after = (await activity(await person('Alvarez'), '2010-01-01', { to: addDays(today, 40) }))
    .transactionHistoryList!;
  expect(after.length).toBeGreaterThan(before.length);
  const amounts = before.map(({ transactionId, amount }) => [transactionId, amount]);
  expect(
    after.slice(-before.length).map(({ transactionId, amount }) => [transactionId, amount]),
  ).toEqual(amounts);
});

test('If the recordkeeper is down, only its own figures are missing', async () => {
  const { person, follow, today } = begin();
  for (const [lastName, code] of [
    ['Pellegrini', recordkeeperErrors.DOWN],
    ['Haas', recordkeeperErrors.DOWN_UNPLANNED],
  ] as const) {
    const overview = await (await follow(await person(lastName), rels.overview)).json();
    expect(overview).toMatchObject({
      errors: [{ code }],
      content: { yearToDatePerformancePercent: expect.any(Number) },
    });
    expect(overview.content).not.toHaveProperty('recordKeeperYearToDatePerformancePercent');
    const activity = await (
      await follow(
        await person(lastName),
        rels.participantActivity,
        `?startDate=${today}&endDate=${today}`,
      )
    ).json();
    expect(activity).toEqual({ errors: [expect.objectContaining({ code })] });
  }
});

test('Activity with too many transactions contains the latest ones and an error', async () => {
  const { findCompany, follow, read, today, activity } = begin('group');
  const larkspur = await findCompany(marketsCompanyName);
  const year = (await activity(larkspur, addDays(today, -364))).transactionHistoryList!;
  expect(year.length).toBeGreaterThan(4000);
  expect(year.length).toBeLessThan(10_000);
  const years = await (
    await follow(larkspur, rels.planActivity, `?startDate=2010-01-01&endDate=${today}`)
  ).json();
  expect(years.errors).toEqual([expect.objectContaining({ code: recordkeeperErrors.TOO_MANY })]);
  expect(years.content.transactionHistoryList).toHaveLength(10_000);
  expect(valueIn(years.content, activities.STARTING_BALANCE)).toBe(0);

  const loans = await read<PlanLoan[]>(larkspur, rels.loans);
  expect(loans.find(({ employee }) => employee!.surname === 'Unnumbered')).toMatchObject({
    numberOfPaymentsInArrears: expect.any(Number),
  });
  expect(
    loans.find(({ employee }) => employee!.surname === 'Unnumbered')!.employee,
  ).not.toHaveProperty('payrollEmployeeNumber');
  expect((await findCompany(buildersName)).links!.some(({ rel }) => rel === rels.loans)).toBe(
    false,
  );
});

test('Every statement, document, fund and report can be downloaded, except the one that is missing', async () => {
  const { findCompany, person, read, ask, follow, today } = begin();
  const plan = await findCompany();
  const alvarez = await person('Alvarez');
  const statements = await read<Statement[]>(alvarez, rels.statements);
  const reports = await read<ClientReport[]>(plan, rels.reports);
  const funds = (await read<RetirementAccount>(alvarez, rels.account)).funds!;
  const { documents, forms } = await read<PlanDocuments>(plan, rels.documents);
  const contents = [...documents!, ...forms!].flatMap(({ content }) => content!);
  const offered = [
    statements[0]!,
    statements.at(-1)!,
    ...reports.slice(0, 3),
    reports.at(-1)!,
    ...funds.slice(0, 2),
  ].flatMap(({ links }) => links!);
  const failed: string[] = [];
  for (const { link, body } of [
    ...offered.map((link) => ({ link, body: undefined })),
    ...contents,
  ]) {
    const { pathname, search } = new URL(link.href);
    const response = await ask(
      `${body ? 'POST' : 'GET'} ${pathname}${search}`,
      body as object | undefined,
    );
    if (!response.ok) failed.push(pathname);
    else expect(new TextDecoder().decode(await response.arrayBuffer()).slice(0, 5)).toBe('%PDF-');
  }
  expect(failed).toEqual([expect.stringContaining('/documents/loan-form')]);
  // Only quarters that are over have a statement.
  const running = `${today.slice(0, 4)}-${Math.ceil(Number(today.slice(5, 7)) / 3)}`;
  expect(statements.map(({ id }) => id)).not.toContain(running);
  expect((await follow(alvarez, rels.statements, `/${running}`)).status).toBe(404);
  expect(await read(await findCompany(mill), rels.reports)).toEqual([]);
});

test('A plan amendment is approved only once, and changes the plan', async () => {
  const { sandbox, findCompany, follow, read } = begin();
  const elections = async () => (await follow(await findCompany(), rels.elections)).json();
  const draft = await elections();
  const approve = async (sent: object) => {
    const response = await follow(draft, rels.amendmentApproval, '', sent);
    return [response.status, await response.json()];
  };
  const { retirementPlanId, effectiveDate } = draft.content;
  expect((await follow(draft, rels.amendment)).headers.get('content-type')).toBe('application/pdf');
  expect(await approve({ retirementPlanId, approverName: ' ' })).toEqual([
    422,
    { errors: [{ code: 'approverName.NotBlank' }] },
  ]);
  expect(await approve({ retirementPlanId: '415220', approverName: 'Nora Okafor' })).toEqual([
    422,
    { errors: [{ code: 'retirementPlanId.Invalid' }] },
  ]);
  expect((await elections()).content.doesPlanHaveAmendment).toBe(true);

  const first = await approve({ retirementPlanId, approverName: 'Nora Okafor' });
  const second = await approve({ retirementPlanId, approverName: 'Nora Okafor' });
  expect(first).toEqual([200, { content: { confirmationNumber: expect.any(String) } }]);
  expect(second).toEqual(first);
  expect(await elections()).toEqual({ content: { doesPlanHaveAmendment: false }, links: [] });
  expect(await read(await findCompany(), rels.planSummary)).toMatchObject({
    futurePlanChangeEffectiveDate: effectiveDate,
    withdrawals: { numberOfWithdrawalsPerYear: 1 },
  });
  sandbox.world.setClock(`${effectiveDate}T17:00:00Z`);
  const changed = await read(await findCompany(), rels.planSummary);
  expect(changed).toMatchObject({ withdrawals: { numberOfWithdrawalsPerYear: 2 } });
  expect(changed).not.toHaveProperty('futurePlanChangeEffectiveDate');
});

test('A change of the bill delivery takes a while, and another one is refused until then', async () => {
  const { sandbox, findCompany, follow, read } = begin();
  const plan = await findCompany();
  const send = async (billDelivery: string) => {
    const response = await follow(plan, rels.billing, '', { billDelivery }, 'PATCH');
    const { content, errors } = await response.json();
    return content ?? errors[0].code;
  };
  const changing = { billDelivery: 'EMAIL', billingStatementDeliveryIsProcessing: true };
  expect(await send('PIGEON')).toBe('billDelivery.EnumConstraint');
  expect(await send('EMAIL')).toEqual(changing);
  expect(await send('EMAIL')).toEqual(changing);
  expect(await send('ONLINE')).toBe('billDelivery.InProcess');
  sandbox.world.advanceClock(60_000);
  expect(await read(plan, rels.billing)).toEqual({
    ...changing,
    billingStatementDeliveryIsProcessing: false,
  });
});

test('Users with read-only access can’t change accounts or see the tax IDs of beneficiaries', async () => {
  const admin = begin();
  const alvarez = await admin.person('Alvarez');
  const overview = await admin.read<EmployeeOverview>(alvarez, rels.overview);
  const levels = Object.values(overview.beneficiaries!).map(({ allocations }) =>
    allocations!.map(({ level }) => level).join(),
  );
  expect(levels).toEqual(['primary', 'primary,secondary', 'secondary', 'secondary']);
  expect(
    (await admin.read<AccountEntry[]>(alvarez, rels.activity)).map(
      ({ transactionCode }) => transactionCode,
    ),
  ).toEqual(expect.arrayContaining(['LI', 'RD', 'ED', 'SD', 'AI']));

  const advisor = begin('advisor');
  const seen = await advisor.person('Alvarez');
  const hidden = await advisor.read<EmployeeOverview>(seen, rels.overview);
  expect(hidden.beneficiaries).toHaveLength(4);
  expect(JSON.stringify(hidden)).not.toMatch(/"ssn"|dateOfBirth/);
  const plan = await admin.findCompany();
  const lookers = await advisor.findCompany();
  expect(
    plan
      .links!.map(({ rel }) => rel)
      .filter((rel) => !lookers.links!.some((one) => one.rel === rel)),
  ).toEqual([rels.billing, rels.census, rels.makeContribution, rels.import, rels.correctTotals]);

  const pathOf = ({ links }: Linked, name: string) =>
    new URL(links!.find(({ rel }) => rel === name)!.href).pathname;
  const approval = `POST ${pathOf(plan, rels.elections)}/approval`;
  const billing = `PATCH ${pathOf(plan, rels.billing)}`;
  const account = `GET ${pathOf(alvarez, rels.account)}`;
  const refused: [string, string, object?][] = [
    ['staff', approval, { retirementPlanId: '411871', approverName: 'Theo' }],
    ['staff', billing, { billDelivery: 'EMAIL' }],
    ['advisor', approval, { retirementPlanId: '411871', approverName: 'Priya' }],
    ['advisor', billing.replace('PATCH', 'GET')],
    ['limited', account],
    ['limited', `GET ${pathOf(plan, rels.documents)}`],
    ['group', account],
    ['employee', account],
  ];
  for (const [username, address, sent] of refused) {
    const answer = await sandboxClientFor(username).ask(address, sent);
    expect(answer.status, `${username} ${address}`).toBe(403);
  }
  // The employee number belongs to another company, so it isn't found here.
  expect((await admin.ask(account.replace(`${alvarez.employeeNumber}`, '1031004'))).status).toBe(
    404,
  );
});
