import { addDays, type Day, yearOf } from '@vandrel/core/day';
import { sortBy } from 'es-toolkit';
import type { AccountEntry, EntryDetails } from '../../src/shared/account-records';
import type { Account } from './account';
import { bankingDayOnOrBefore } from './banking-days';
import { dollarsOf } from './cents';
import { fundWith } from './funds';
import type { Language } from './movement-texts';

const names = {
  RD: { en: 'Distribution requested', es: 'Distribución solicitada' },
  RI: { en: 'Rollover requested', es: 'Traspaso solicitado' },
  ED: { en: 'Distribution paid electronically', es: 'Distribución pagada electrónicamente' },
  DE: { en: 'Enrollment declined', es: 'Inscripción rechazada' },
  DM: { en: 'Delivery method changed', es: 'Cambio del método de entrega' },
  CA: { en: 'Address changed', es: 'Cambio de dirección' },
  CB: { en: 'Bank account changed', es: 'Cambio de cuenta bancaria' },
  AR: { en: 'Automatic rebalance changed', es: 'Cambio del reajuste automático' },
  AI: { en: 'Automatic increase changed', es: 'Cambio del aumento automático' },
  EF: {
    en: 'Investments of future contributions chosen',
    es: 'Inversiones de futuros aportes elegidas',
  },
  SD: { en: 'Contribution changed', es: 'Cambio del aporte' },
  LP: { en: 'Loan payment', es: 'Pago de préstamo' },
  LI: { en: 'Loan taken', es: 'Préstamo recibido' },
  FT: { en: 'Money moved between funds', es: 'Dinero transferido entre fondos' },
} as const satisfies Record<string, Record<Language, string>>;
type Code = keyof typeof names;

const bankAccount = {
  bankName: 'Scioto Valley Bank',
  accountType: 'checking',
  lastFourDigits: '4200',
} as const;

/**
 * Returns the history of changes to an account, by the employee or by others. The latest comes
 * first.
 */
export function logOf(
  account: Account,
  address: EntryDetails['address'],
  language: Language,
): AccountEntry[] {
  const {
    employeeNumber,
    standing,
    story,
    loans,
    distributions,
    entries,
    election,
    ownRates,
    environment,
  } = account;
  const events: [day: Day, code: Code, details?: EntryDetails][] = [];
  const { status, eligibleFrom } = standing;
  if (status === 'OPTED_OUT' && eligibleFrom)
    events.push([
      addDays(eligibleFrom, -10),
      'DE',
      { enrollmentDeadline: addDays(eligibleFrom, 30) },
    ]);

  const [first] = entries;
  if (first) {
    const began = addDays(first.day, -7);
    const chosen = election.map(({ fund, percent }) => ({
      fundName: fund.description,
      balancePercent: percent,
    }));
    events.push(
      [began, 'EF', { fundElections: chosen }],
      [
        began,
        'SD',
        {
          contributions: ownRates.map(({ source, percent }) => ({ source, amount: percent })),
          amountType: 'percentage',
          frequency: environment.paydays.isWeekly ? 'weekly' : 'biweekly',
          annualCompensation: dollarsOf(
            account.payPerPaydayIn(yearOf(first.day)) * environment.paydays.paydaysPerYear,
          ),
        },
      ],
    );
  }
  for (const { terms, paidInstallments } of loans) {
    const loanNumber = terms.order;
    events.push([terms.issued, 'LI', { loanNumber, loanAmount: dollarsOf(terms.borrowed) }]);
    if (terms.account)
      for (const { dueDate, amount } of paidInstallments)
        events.push([dueDate, 'LP', { loanNumber, loanPayment: dollarsOf(amount) }]);
  }
  for (const { type, requested, paid, cents, isByCheck } of distributions) {
    if (type !== 'rolloverIn') events.push([requested, type === 'rollover' ? 'RI' : 'RD']);
    if (paid && type !== 'rolloverIn' && type !== 'rollover' && !isByCheck)
      events.push([paid, 'ED', { distributionAmount: dollarsOf(cents), bankAccount }]);
  }
  const { exchange } = story;
  if (exchange) {
    const from = {
      fundName: fundWith(exchange.from).description,
      balancePercent: exchange.part * 100,
    };
    const to = { fundName: fundWith(exchange.to).description, balancePercent: 100 };
    events.push([
      bankingDayOnOrBefore(addDays(environment.worldStart, -exchange.daysAgo)),
      'FT',
      { fundTransfer: { sourceFunds: [from], destinationFunds: [to] } },
    ]);
  }
  // Some employees change the settings of their account regularly.
  if (first && employeeNumber % 5 === 0)
    events.push(...changesOf(account, address, addDays(environment.worldStart, -120)));

  return sortBy(events, [([day]) => day])
    .map(([day, code, transactionDetails], index) => ({
      transactionId: `${employeeNumber}-${index + 1}`,
      transactionCode: code,
      transactionDescription: names[code][language],
      confirmationCode: `${code}${employeeNumber}${index + 1}`,
      createdDate: `${day}T14:${10 + (index % 50)}:00`,
      transactionDetails,
    }))
    .toReversed();
}

function changesOf(
  account: Account,
  address: EntryDetails['address'],
  day: Day,
): [Day, Code, EntryDetails][] {
  const { election, ownRates, environment, growsYearly } = account;
  const newYear = `${yearOf(environment.today) + 1}-01-01`;
  const funds = election.map(({ fund, percent }) => ({
    fundName: fund.description,
    balancePercent: percent,
  }));
  return [
    // For this entry, the service has no details.
    [addDays(day, -30), 'CA', { hasError: true }],
    [day, 'CA', { address }],
    [addDays(day, 1), 'CB', { bankAccount }],
    [addDays(day, 2), 'DM', { deliveryMethod: 'electronic' }],
    [
      addDays(day, 9),
      'AR',
      { autoRebalanceEnabled: true, autoRebalanceFrequency: 'quarterly', nextAutoDate: newYear },
    ],
    [
      addDays(day, 9),
      'AI',
      {
        autoIncreaseEnabled: growsYearly,
        ...(growsYearly && {
          autoIncreaseActivity: {
            contribList: ownRates.map(({ source }) => ({
              type: source === 'roth' ? 'ROT' : 'PRE',
              contribAmount: 1,
              amountType: 'P',
              nextAutoDate: `${newYear}T00:00:00`,
            })),
          },
        }),
      },
    ],
    [
      addDays(day, 20),
      'FT',
      { fundTransfer: { sourceFunds: [{ balancePercent: 100 }], destinationFunds: funds } },
    ],
  ];
}
