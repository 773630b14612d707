import { range } from 'es-toolkit';
import { currency, page, questions, required, section, text } from '../questions';

const bothDays = (key: string, displayName: string, more = {}) =>
  questions(2, [currency(`${key}_BEGIN`, 'On the first day', more), currency(`${key}_END`, 'On the last day', more)], { displayName });
/** Worked out from others, which end alike. */
const totals = (key: string, displayName: string, expression: (day: 'BEGIN' | 'END') => string) =>
  questions(
    2,
    [
      currency(`${key}_BEGIN`, 'On the first day', { calcExpression: `calc:${expression('BEGIN')}` }),
      currency(`${key}_END`, 'On the last day', { calcExpression: `calc:${expression('END')}` }),
    ],
    { displayName },
  );
const sumOf = (keys: readonly string[]) => keys.join(' + ');

const assets = ['CASH', 'RECEIVABLE', 'FUNDS', 'CONTRACTS', 'LOANS'] as const;
const income = ['EMPLOYER_CONTRIBUTIONS', 'PEOPLE_CONTRIBUTIONS', 'ROLLOVERS', 'INTEREST', 'DIVIDENDS', 'GAINS'] as const;
const expenses = ['BENEFITS_PAID', 'CORRECTIONS_PAID', 'FEES_PAID'] as const;

/** The plan’s investments, one by one. */
export const holdings = range(1, 101).map((number) => ({
  number,
  name: `HOLDING_${number}_NAME`,
  cost: `HOLDING_${number}_COST`,
  value: `HOLDING_${number}_VALUE`,
}));

export const financesPage = page(0, 'FINANCES', 'Plan finances', [
  section(40, 'Assets', [
    bothDays('CASH', 'Cash'),
    bothDays('RECEIVABLE', 'Contributions receivable'),
    bothDays('FUNDS', 'Funds and other investments', { validationRules: required }),
    bothDays('CONTRACTS', 'Contracts with insurance carriers'),
    { ...bothDays('LOANS', 'Loans to participants'), divider: true },
    totals('ASSETS', 'All assets', (day) => sumOf(assets.map((key) => `${key}_${day}`))),
  ]),
  section(41, 'Debts', [
    bothDays('BENEFITS_OWED', 'Benefits due'),
    { ...bothDays('OTHER_DEBTS', 'Other debts'), divider: true },
    totals('NET_ASSETS', 'Assets less debts', (day) => `ASSETS_${day} - BENEFITS_OWED_${day} - OTHER_DEBTS_${day}`),
  ]),
  section(42, 'Income', [
    questions(2, [
      currency('EMPLOYER_CONTRIBUTIONS', 'Employer contributions', { validationRules: required }),
      currency('PEOPLE_CONTRIBUTIONS', 'Participant contributions', { validationRules: required }),
      currency('ROLLOVERS', 'Rollovers from other plans'),
      currency('INTEREST', 'Interest'),
      currency('DIVIDENDS', 'Dividends'),
      currency('GAINS', 'Gains (enter losses with a minus sign)'),
      currency('INCOME', 'All income', { calcExpression: `calc:${sumOf(income)}` }),
    ]),
  ]),
  section(43, 'Expenses', [
    questions(2, [
      currency('BENEFITS_PAID', 'Benefits'),
      currency('CORRECTIONS_PAID', 'Refunded contributions'),
      currency('FEES_PAID', 'Fees', { tooltip: 'Everything the plan paid for its administration.' }),
      currency('EXPENSES', 'All expenses', { calcExpression: `calc:${sumOf(expenses)}` }),
    ]),
  ]),
  section(
    44,
    'Result of the year',
    [
      questions(2, [
        currency('RESULT', 'Income less expenses', { calcExpression: 'calc:INCOME - EXPENSES' }),
        currency('EXPECTED_ASSETS', 'Calculated assets on the last day', {
          calcExpression: 'calc:NET_ASSETS_BEGIN + RESULT - ASSETS_MOVED',
        }),
      ]),
    ],
    { summaryType: 'NO_EDIT' },
  ),
  section(
    45,
    'Investments on the last day',
    holdings.map(({ number, name, cost, value }) =>
      questions(3, [text(name, 'Investment'), currency(cost, 'Bought for'), currency(value, 'Worth')], {
        displayName: `Investment ${number}`,
      }),
    ),
    { helpText: 'List each investment the plan held on the last day, with its cost.' },
  ),
  section(
    46,
    'Investments together',
    [questions(1, [currency('HOLDINGS', 'Worth of the list', { calcExpression: `calc:${sumOf(holdings.map(({ value }) => value))}` })])],
    { summaryType: 'NO_EDIT' },
  ),
]);
