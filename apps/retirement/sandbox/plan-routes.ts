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
import { reportSheet, reportsOf, tellsPay } from './plan-reports';
import { accessOf, companyPathOf, link } from './plans';

/** The recordkeeper returns no more transactions than this in one response. */
const mostTransactions = 10_000;
const bookedOf = ({ employeeNumber, standing, entries }: Account): PersonEntries => {
  const { firstName, lastName } = standing.details;
  return { employeeNumber, employeeName: [firstName, lastName].filter(Boolean).join(' '), entries };
};

function activity(asked: AreaRequest) {
  const period = requestedPeriodOf(asked);
  const { accounts } = asked.census;
  const forfeited =
    asked.parameters['forfeitureAccount'] === 'true'
      ? [{ employeeNumber: 0, entries: accounts.forfeitures.entries }]
      : [];
  const content = activityIn(
    period,
    [...accounts.allAccounts.map(bookedOf), ...forfeited],
    asked.language,
  );
  const { transactionHistoryList = [] } = content;
  if (transactionHistoryList.length <= mostTransactions) return answer<PlanActivity>(content);
  const errors = [
    {
      code: recordkeeperErrors.TOO_MANY,
      description: `There are more than ${mostTransactions} transactions.`,
    },
  ];
  return answer<PlanActivity>(
    { ...content, transactionHistoryList: transactionHistoryList.slice(0, mostTransactions) },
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
const mostRows = 500;
/** Cuts a list off at the maximum size of a response. */
const limited = <Row>(rows: readonly Row[]) =>
  answer(rows.slice(0, mostRows), { metadata: { maxCountExceeded: rows.length > mostRows } });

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
const toTell = ({ census, employer }: AreaRequest) =>
  employer.isBrume
    ? census.accounts.allAccounts.flatMap((one) =>
        one.standing.status === 'ELIGIBLE' ? [bookedOf(one).employeeName ?? ''] : [],
      )
    : undefined;

function document({ parameters, language, employer }: AreaRequest) {
  const sheet = documentSheet(parameters['key']!, parameters['part'], language, false, employer);
  return sheet ? pdfAnswer(parameters['key']!, sheet) : refuse(404);
}

const company = '/retirement-rem/companies/:companyId';

export const planRoutes: Routes = {
  [`GET ${company}/activity`]: forViewers(forPayViewers(activity)),
  [`GET ${company}/summary`]: forViewers(({ world, employer }) =>
    answer(planSummaryOf(world, employer)),
  ),
  [`GET ${company}/lineup`]: forViewers(lineup),
  [`GET ${company}/assets`]: forViewers(forPayViewers(assets)),
  [`GET ${company}/loans`]: forViewers(({ census, employer }) =>
    limited(
      census.accounts.allAccounts.flatMap((one) =>
        loanRecords(
          one,
          `${companyPathOf(employer.companyId)}/employees/${one.employeeNumber}`,
        ).map((loan): PlanLoan => ({ ...loan, employee: employeeOf(one) })),
      ),
    ),
  ),
  [`GET ${company}/distributions`]: forViewers(({ census }) => {
    const all = census.accounts.allAccounts.flatMap((one) =>
      distributionsOf(one).map(
        (distribution): Omit<PlanDistribution, 'distributionId'> => ({
          ...distribution,
          employee: employeeOf(one),
        }),
      ),
    );
    return limited(sortBy(all, ['requestDate']).toReversed());
  }),

  [`GET ${company}/documents`]: forViewers((asked) =>
    answer(documentsOf(asked.employer, asked.census.today(), asked.language, toTell(asked))),
  ),
  [`GET ${company}/documents/:key`]: forViewers(document),
  // A POST request is used if the page sends more details about the document.
  [`POST ${company}/documents/:key`]: forViewers(document),
  'GET /retirement-rem/library/:key': forUser(({ user, parameters, language }) => {
    const sheet = accessOf(user) && documentSheet(parameters['key']!, undefined, language, true);
    return sheet ? pdfAnswer(parameters['key']!, sheet) : refuse(404);
  }),
  'GET /retirement-rem/funds/:fundId/:paper': forUser(({ world, user, parameters }) => {
    const fund = funds.find(({ fundId }) => fundId === parameters['fundId']);
    const today = world.now().toISOString().slice(0, 10);
    if (!fund || !accessOf(user) || !['fact-sheet', 'prospectus'].includes(parameters['paper']!))
      return refuse(404);
    return pdfAnswer(
      `${fund.fundId}-${parameters['paper']}`,
      fundSheet(fund, today, parameters['paper'] === 'prospectus'),
    );
  }),

  [`GET ${company}/reports`]: forViewers(({ census, employer, language, seesPay }) =>
    answer(
      reportsOf(employer, census.accounts.allAccounts, census.today(), language).filter(
        ({ id }) => seesPay || !tellsPay(id),
      ),
    ),
  ),
  [`GET ${company}/reports/:id`]: forViewers(
    ({ census, employer, parameters, language, seesPay }) => {
      const id = parameters['id']!;
      if (!seesPay && tellsPay(id)) return refuse(403);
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
    const access = elections.doesPlanHaveAmendment ? accessOf(user) : undefined;
    const address = `${companyPathOf(employer.companyId)}/elections`;
    return answer(elections, {
      links: [
        ...(access === 'open' || access === 'change'
          ? [link(rels.amendment, `${address}/draft`)]
          : []),
        ...(access === 'change' ? [link(rels.amendmentApproval, `${address}/approval`)] : []),
      ],
    });
  }),
  [`GET ${company}/elections/draft`]: forStaffAndEditors(({ world, employer, language }) => {
    const elections = electionsOf(world, employer, language);
    return elections.doesPlanHaveAmendment
      ? pdfAnswer('draft-adoption-agreement', amendmentSheet(elections, employer))
      : refuse(404);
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
