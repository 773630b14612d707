import { forUser, type Routes, refuse } from '@vandrel/sandbox/area';
import { mapValues, sortBy, sumBy } from 'es-toolkit';
import type { PlanActivity } from '../src/shared/account-records';
import { recordkeeperErrors, rels } from '../src/shared/codes';
import type {
  ApprovedAmendment,
  PlanAssets,
  PlanDistribution,
  PlanFund,
  PlanLoan,
} from '../src/shared/plan-records';
import type { Link } from '../src/shared/records';
import type { Account } from './accounts/account';
import { activityIn, holdingsOn, type PersonEntries } from './accounts/activity';
import { bankingDayOnOrBefore } from './accounts/banking-days';
import { dollarsOf } from './accounts/cents';
import { benchmarkOf, funds, performanceOf } from './accounts/funds';
import { fundSheet, pdfAnswer } from './accounts/papers';
import { distributionsOf, fundLinks, loanRecords } from './accounts/person-answers';
import { amendmentSheet, approveAmendment, electionsOf, planSummaryOf } from './amendment';
import {
  type AreaRequest,
  answer,
  forEditors,
  forPayViewers,
  forStaffAndEditors,
  forViewers,
  refuseWith,
} from './asked';
import { billingOf, changeBillDelivery } from './billing';
import { documentSheet, documentsOf } from './documents';
import { requestedPeriodOf } from './period';
import { reportSheet, reportsOf, revealsPay } from './plan-reports';
import { accessOf, canOpenForms, companyPathOf, link } from './plans';

/** The recordkeeper returns no more transactions than this in one response. */
const maxTransactions = 10_000;
const personEntriesOf = ({ employeeNumber, standing, entries }: Account): PersonEntries => {
  const { firstName, lastName } = standing.details;
  return { employeeNumber, employeeName: [firstName, lastName].filter(Boolean).join(' '), entries };
};

function activity(asked: AreaRequest) {
  const period = requestedPeriodOf(asked);
  const { accounts } = asked.census;
  const personEntries = accounts.allAccounts.map(personEntriesOf);
  if (asked.parameters['forfeitureAccount'] === 'true')
    personEntries.push({ employeeNumber: 0, entries: accounts.forfeitures.entries });
  const content = activityIn(period, personEntries, asked.language);
  const { transactionHistoryList = [] } = content;
  if (transactionHistoryList.length <= maxTransactions) return answer<PlanActivity>(content);
  const errors = [
    {
      code: recordkeeperErrors.TOO_MANY,
      description: `There are more than ${maxTransactions} transactions.`,
    },
  ];
  return answer<PlanActivity>(
    { ...content, transactionHistoryList: transactionHistoryList.slice(0, maxTransactions) },
    { errors },
  );
}

function assets({ census }: AreaRequest) {
  const today = census.today();
  const holdings = census.accounts.allAccounts.flatMap(({ entries }) => holdingsOn(today, entries));
  const byClass: Record<string, number> = {};
  for (const { fund, cents } of holdings)
    byClass[fund.assetClass] = (byClass[fund.assetClass] ?? 0) + cents;
  return answer<PlanAssets>({
    asOfDate: bankingDayOnOrBefore(today),
    totalAssets: dollarsOf(sumBy(holdings, ({ cents }) => cents)),
    assetsByClass: mapValues(byClass, dollarsOf),
  });
}

const employeeOf = ({ employeeNumber, standing }: Account): PlanLoan['employee'] => ({
  uniqueId: `${employeeNumber}`,
  givenName: standing.details.firstName,
  surname: standing.details.lastName,
  payrollEmployeeNumber: standing.details.displayId,
});
const maxRows = 500;
/** Cuts a list off at the maximum size of a response. */
const answerWithMaxRows = <Row>(rows: readonly Row[]) =>
  answer(rows.slice(0, maxRows), { metadata: { maxCountExceeded: rows.length > maxRows } });

const lineup = ({ census }: AreaRequest) =>
  answer(
    funds.map((fund): Omit<PlanFund, 'fundId'> => {
      const { description, publicTickerSymbol, assetClass } = fund;
      const {
        isParticipantPrimary = false,
        isParticipantSecondary = false,
        isPlanDefault = false,
      } = fund;
      return {
        description,
        publicTickerSymbol,
        assetClass,
        performance: performanceOf(fund, census.today()),
        benchmarkPerformance: benchmarkOf(fund, census.today()),
        isParticipantPrimary,
        isParticipantSecondary,
        isPlanDefault,
        links: fundLinks(fund),
      };
    }),
  );

/**
 * Returns the employees whom the employer has to inform that they are eligible. Only pooled plans
 * require that.
 */
function employeesToNotify({ census, employer }: AreaRequest): string[] | undefined {
  if (!employer.isBrume) return undefined;
  return census.accounts.allAccounts
    .filter(({ standing }) => standing.status === 'ELIGIBLE')
    .map((account) => personEntriesOf(account).employeeName ?? '');
}

function document({ parameters, language, employer }: AreaRequest) {
  const key = parameters['key']!;
  const sheet = documentSheet({ key, part: parameters['part'], language, employer });
  return sheet ? pdfAnswer(key, sheet) : refuse(404);
}

const company = '/retirement-rem/companies/:companyId';

export const planRoutes: Routes = {
  [`GET ${company}/activity`]: forViewers(forPayViewers(activity)),
  [`GET ${company}/summary`]: forViewers(({ world, employer }) =>
    answer(planSummaryOf(world, employer)),
  ),
  [`GET ${company}/lineup`]: forViewers(lineup),
  [`GET ${company}/assets`]: forViewers(forPayViewers(assets)),
  [`GET ${company}/loans`]: forViewers(({ census, employer }) => {
    const loans = census.accounts.allAccounts.flatMap((account) => {
      const address = `${companyPathOf(employer.companyId)}/employees/${account.employeeNumber}`;
      const employee = employeeOf(account);
      return loanRecords(account, address).map((loan): PlanLoan => ({ ...loan, employee }));
    });
    return answerWithMaxRows(loans);
  }),
  [`GET ${company}/distributions`]: forViewers(({ census }) => {
    const all = census.accounts.allAccounts.flatMap((one) =>
      distributionsOf(one).map(
        (distribution): Omit<PlanDistribution, 'distributionId'> => ({
          ...distribution,
          employee: employeeOf(one),
        }),
      ),
    );
    return answerWithMaxRows(sortBy(all, ['requestDate']).toReversed());
  }),

  [`GET ${company}/documents`]: forViewers((asked) =>
    answer(
      documentsOf(asked.employer, asked.census.today(), asked.language, employeesToNotify(asked)),
    ),
  ),
  [`GET ${company}/documents/:key`]: forViewers(document),
  // A POST request is used if the page sends more details about the document.
  [`POST ${company}/documents/:key`]: forViewers(document),
  'GET /retirement-rem/library/:key': forUser(({ user, parameters, language }) => {
    const key = parameters['key']!;
    const sheet = accessOf(user) && documentSheet({ key, language });
    return sheet ? pdfAnswer(key, sheet) : refuse(404);
  }),
  'GET /retirement-rem/funds/:fundId/:paper': forUser(({ world, user, parameters }) => {
    const { fundId, paper } = parameters;
    const fund = funds.find((one) => one.fundId === fundId);
    const today = world.now().toISOString().slice(0, 10);
    if (!fund || !accessOf(user) || (paper !== 'fact-sheet' && paper !== 'prospectus'))
      return refuse(404);
    return pdfAnswer(`${fundId}-${paper}`, fundSheet(fund, paper, today));
  }),

  [`GET ${company}/reports`]: forViewers(({ census, employer, language, seesPay }) =>
    answer(
      reportsOf(employer, census.accounts.allAccounts, census.today(), language).filter(
        ({ id }) => seesPay || !revealsPay(id),
      ),
    ),
  ),
  [`GET ${company}/reports/:id`]: forViewers(
    ({ census, employer, parameters, language, seesPay }) => {
      const id = parameters['id']!;
      if (!seesPay && revealsPay(id)) return refuse(403);
      const sheet = reportSheet(id, employer, census.accounts.allAccounts, language);
      return sheet ? pdfAnswer(parameters['id']!, sheet) : refuse(404);
    },
  ),

  [`GET ${company}/billing`]: forStaffAndEditors(({ world, employer }) =>
    answer(billingOf(world, employer)),
  ),
  [`PATCH ${company}/billing`]: forEditors(({ world, employer, body }) => {
    const fault = changeBillDelivery(world, employer, body ?? {});
    return fault ? refuseWith([fault]) : answer(billingOf(world, employer));
  }),

  [`GET ${company}/elections`]: forViewers(({ world, user, employer, language }) => {
    const elections = electionsOf(world, employer, language);
    const address = `${companyPathOf(employer.companyId)}/elections`;
    const links: Link[] = [];
    if (elections.doesPlanHaveAmendment) {
      if (canOpenForms(user)) links.push(link(rels.amendment, `${address}/draft`));
      if (accessOf(user) === 'change')
        links.push(link(rels.amendmentApproval, `${address}/approval`));
    }
    return answer(elections, { links });
  }),
  [`GET ${company}/elections/draft`]: forStaffAndEditors(({ world, employer, language }) => {
    const elections = electionsOf(world, employer, language);
    if (!elections.doesPlanHaveAmendment) return refuse(404);
    return pdfAnswer('draft-adoption-agreement', amendmentSheet(elections, employer));
  }),
  [`POST ${company}/elections/approval`]: forEditors(({ world, employer, body }) => {
    const { retirementPlanId, approverName } = body ?? {};
    if (retirementPlanId !== employer.planId) return refuseWith(['retirementPlanId.Invalid']);
    if (typeof approverName !== 'string' || !approverName.trim())
      return refuseWith(['approverName.NotBlank']);
    const confirmationNumber = approveAmendment(world, employer);
    return confirmationNumber ? answer<ApprovedAmendment>({ confirmationNumber }) : refuse(404);
  }),
};
