import { type Routes, refuse } from '@vandrel/sandbox/area';
import { rels } from '../src/shared/codes';
import type { Link } from '../src/shared/records';
import type { Account } from './accounts/account';
import { activityIn } from './accounts/activity';
import { logOf } from './accounts/log';
import { pdfAnswer, quarterIn, statementSheet } from './accounts/papers';
import {
  accountRecordOf,
  distributionsOf,
  downtimeError,
  loansOf,
  overviewOf,
  statementsOf,
} from './accounts/person-answers';
import { termsOf } from './accounts/terms';
import { type AreaRequest, aboutMember, answer, forPayViewers, forViewers } from './asked';
import type { Member } from './member';
import { requestedPeriodOf } from './period';
import { accessOf, companyPathOf, type Employer, link } from './plans';

const addressOfPerson = ({ companyId }: Employer, employeeNumber: number) =>
  `${companyPathOf(companyId)}/employees/${employeeNumber}`;

const parts = {
  [rels.overview]: 'overview',
  [rels.activity]: 'log',
  [rels.participantActivity]: 'activity',
  [rels.statements]: 'statements',
  [rels.account]: 'account',
  [rels.employeeLoans]: 'loans',
  [rels.employeeDistributions]: 'distributions',
} as const;
/**
 * Returns the links to the parts of an employee's account. If the plan allows no loans, there is no
 * link to loans.
 */
export function accountLinks(employer: Employer, employeeNumber: number): Link[] {
  const hasLoans = termsOf(employer.planId).maxLoans > 0;
  const address = addressOfPerson(employer, employeeNumber);
  return Object.entries(parts).flatMap(([rel, part]) =>
    rel === rels.employeeLoans && !hasLoans ? [] : [link(rel, `${address}/${part}`)],
  );
}

const about = (work: (asked: AreaRequest, account: Account, member: Member) => unknown) =>
  forViewers(
    aboutMember((asked, member) => work(asked, asked.census.accounts.accountOf(member), member)),
  );

/** For responses whose amounts reveal an employee's pay. Only users who may see pay get them. */
const aboutPay = (work: Parameters<typeof about>[0]) =>
  about((asked, account, member) => forPayViewers(() => work(asked, account, member))(asked));

const person = '/retirement-rem/companies/:companyId/employees/:employeeNumber';

export const accountRoutes: Routes = {
  [`GET ${person}/overview`]: about(({ user }, account) =>
    overviewOf(account, accessOf(user) === 'look'),
  ),
  [`GET ${person}/log`]: about(({ language }, account, { details }) => {
    const {
      addressLine1: street,
      addressLine2: secondaryStreet,
      city,
      state: stateAbbrv,
      postalCode: zipCode,
    } = details;
    return answer(logOf(account, { street, secondaryStreet, city, stateAbbrv, zipCode }, language));
  }),
  [`GET ${person}/activity`]: aboutPay((asked, { story, employeeNumber, entries }) => {
    const period = requestedPeriodOf(asked);
    if (story.isDown) return { errors: [downtimeError(story.isDown)] };
    return answer(activityIn(period, [{ employeeNumber, entries }], asked.language));
  }),
  [`GET ${person}/account`]: about((_, account) => answer(accountRecordOf(account))),
  [`GET ${person}/loans`]: about(({ employer }, account) =>
    answer(loansOf(account, addressOfPerson(employer, account.employeeNumber))),
  ),
  [`GET ${person}/loans/:order/schedule`]: about(({ parameters }, { loans }) => {
    const loan = loans.find(({ terms }) => `${terms.order}` === parameters['order']);
    return loan ? answer(loan.payments) : refuse(404);
  }),
  [`GET ${person}/distributions`]: about((_, account) => answer(distributionsOf(account))),
  [`GET ${person}/statements`]: aboutPay(({ employer }, account) =>
    answer(statementsOf(account, addressOfPerson(employer, account.employeeNumber))),
  ),
  [`GET ${person}/statements/:quarter`]: aboutPay(({ parameters, language, employer }, account) => {
    const quarter = quarterIn(parameters['quarter']);
    const address = addressOfPerson(employer, account.employeeNumber);
    const statement = statementsOf(account, address).find(({ id }) => id === parameters['quarter']);
    if (!quarter || !statement) return refuse(404);
    return pdfAnswer(`statement-${statement.id}`, statementSheet(account, quarter, language));
  }),
};
