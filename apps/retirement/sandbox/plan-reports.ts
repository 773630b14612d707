import { addDays, type Day, quarterOf } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { TitledTable } from '@vandrel/sandbox/files';
import { sortBy, sumBy } from 'es-toolkit';
import type { ClientReport } from '../src/shared/plan-records';
import { type Account, quarterEndsBetween } from './accounts/account';
import { activityIn, balanceOn } from './accounts/activity';
import type { Language } from './accounts/movement-texts';
import { quarterIn } from './accounts/papers';
import { companyPathOf, type Employer, link } from './plans';

const kinds = {
  balances: {
    name: { en: 'Account balances', es: 'Saldos de las cuentas' },
    description: {
      en: 'What each participant has at the end of the quarter',
      es: 'Lo que tiene cada participante al final del trimestre',
    },
  },
  contributions: {
    name: { en: 'Contributions', es: 'Aportes' },
    description: {
      en: 'What came in for each participant',
      es: 'Lo que entró para cada participante',
    },
  },
  loans: {
    name: { en: 'Loans', es: 'Préstamos' },
    description: { en: 'What was still owed', es: 'Lo que aún se debía' },
  },
} as const satisfies Record<string, Record<'name' | 'description', Record<Language, string>>>;
type Kind = keyof typeof kinds;
const isKind = (name = ''): name is Kind => Object.hasOwn(kinds, name);

/** True if a report reveals pay. All reports except the one about loans do. */
export const revealsPay = (id: string): boolean => !id.startsWith('loans');

const firstDayOf = (accounts: readonly Account[]): Day | undefined =>
  sortBy(
    accounts.flatMap(({ entries }) => entries.slice(0, 1)),
    ['day'],
  )[0]?.day;

/** Returns the reports. They are created automatically on the morning after each quarter. */
export function reportsOf(
  { companyId }: Employer,
  accounts: readonly Account[],
  today: Day,
  language: Language,
): ClientReport[] {
  const first = firstDayOf(accounts);
  const quarters = first ? quarterEndsBetween(first, addDays(today, -1)).toReversed() : [];
  return quarters.flatMap((day) =>
    (Object.keys(kinds) as Kind[]).map((kind, index) => {
      const quarter = `${day.slice(0, 4)}-${quarterOf(day)}`;
      const id = `${kind}-${quarter}`;
      return {
        id,
        name: `${kinds[kind].name[language]} ${quarter.replace('-', ' Q')}`,
        description: kinds[kind].description[language],
        runDate: `${addDays(day, 1)}T0${6 + index}:30:00`,
        links: [link('clientReport', `${companyPathOf(companyId)}/reports/${id}`)],
      };
    }),
  );
}

const amount = (cents: number) => new BigDecimal(cents / 100);
export function reportSheet(
  id: string,
  { companyName }: Employer,
  accounts: readonly Account[],
  language: Language,
): TitledTable | undefined {
  const [kind, ...rest] = id.split('-');
  const quarter = quarterIn(rest.join('-'));
  if (!isKind(kind) || !quarter) return undefined;
  const [from, to] = quarter;
  const nameOf = ({ standing: { details } }: Account) =>
    `${details.lastName ?? ''}, ${details.firstName ?? ''}`;
  const head = { title: kinds[kind].name[language], subtitle: `${companyName} · ${from} – ${to}` };
  if (kind === 'loans')
    return {
      ...head,
      columns: ['Participant', 'Loan', 'Owed'],
      rows: accounts.flatMap((one) =>
        one.loans
          .filter(({ terms }) => terms.issued <= to)
          .map((loan) => [nameOf(one), loan.terms.order, amount(loan.owedOn(to))]),
      ),
    };
  const open = accounts.filter(({ isOpen }) => isOpen);
  const worthOf = ({ entries, employeeNumber }: Account) => {
    if (kind === 'balances') return balanceOn(to, entries);
    const { summary = [] } = activityIn(quarter, [{ employeeNumber, entries }], language);
    return sumBy(summary, ({ activity, value = 0 }) =>
      activity === 'CONTRIBUTIONS' ? value * 100 : 0,
    );
  };
  const rows = open.map((one) => [nameOf(one), amount(Math.round(worthOf(one)))]);
  return { ...head, columns: ['Participant', kinds[kind].name[language]], rows };
}
