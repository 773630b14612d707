import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { TitledTable } from '@vandrel/sandbox/files';
import type {
  AllocationRow,
  ComplianceParams,
  PayrollDetails,
} from '../../src/shared/contribution-records';
import type { Account } from '../accounts/account';
import type { Language } from '../accounts/movement-texts';
import { contributionCodes, contributionKinds, loanKind } from './contribution-kinds';
import type { SharedAmount } from './shares';

const amount = (dollars: number | undefined) => new BigDecimal(dollars ?? 0);

const words = {
  en: {
    payroll: 'Payroll contributions',
    salary: 'Salary',
    hours: 'Hours',
    socSecWages: 'Social Security wages',
    total: 'Total',
    changes: 'Changes of contributions',
    person: 'Participant',
    preTax: 'Pre-tax, percent',
    roth: 'Roth, percent',
    allocation: 'Allocation',
    wages: 'Wages',
    forfeitures: 'From forfeitures',
    funded: 'You fund',
    all: 'They get',
    adpAcp: 'ADP/ACP test',
    topHeavy: 'Top-heavy test',
    percent: 'Percent',
    result: 'Result',
    highlyPaid: 'Highly compensated employees',
    others: 'All others',
    allowed: 'Allowed',
    key: 'Key employees',
    status: 'Status',
  },
  es: {
    payroll: 'Aportes de la nómina',
    salary: 'Salario',
    hours: 'Horas',
    socSecWages: 'Salario del Seguro Social',
    total: 'Total',
    changes: 'Cambios de aportes',
    person: 'Participante',
    preTax: 'Antes de impuestos, %',
    roth: 'Roth, %',
    allocation: 'Asignación',
    wages: 'Salario',
    forfeitures: 'De fondos no adquiridos',
    funded: 'Usted aporta',
    all: 'Reciben',
    adpAcp: 'Prueba ADP/ACP',
    topHeavy: 'Prueba de concentración',
    percent: 'Porcentaje',
    result: 'Resultado',
    highlyPaid: 'Empleados altamente remunerados',
    others: 'Los demás',
    allowed: 'Permitido',
    key: 'Empleados clave',
    status: 'Estado',
  },
} as const;

const nameOf = ({ firstName = '', lastName = '' }: { firstName?: string; lastName?: string }) =>
  [lastName, firstName].filter(Boolean).join(', ');

/**
 * Returns the table of a payroll. If it was sent by hand, there is a row for each employee.
 * Otherwise, there are only totals.
 */
export function payrollSheet(
  details: PayrollDetails,
  checkDate: string,
  language: Language,
): TitledTable {
  const text = words[language];
  const names = contributionCodes.map((code) => contributionKinds[code][language]);
  const columns = [
    text.person,
    text.salary,
    text.hours,
    text.socSecWages,
    ...names,
    loanKind[language],
  ];
  const sumsOf = contributionCodes.map((code) => amount(details[contributionKinds[code].total]));
  const total = [
    amount(details.salaryTotal),
    amount(details.hoursTotal),
    amount(details.socSecWagesTotal),
    ...sumsOf,
  ];
  const people = (details.employees ?? []).map(({ contributions = [], loans = [], ...one }) => [
    nameOf(one),
    amount(one.salary),
    amount(one.hours),
    amount(one.socSecWages),
    ...contributionCodes.map((code) =>
      amount(contributions.find(({ contributionCode }) => contributionCode === code)?.amount),
    ),
    amount(loans.reduce((sum, { loanAmount = 0 }) => sum + loanAmount, 0)),
  ]);
  return {
    title: text.payroll,
    subtitle: checkDate,
    columns,
    rows: [...people, [text.total, ...total, amount(details.loansTotal)]],
  };
}

export function changesSheet(accounts: readonly Account[], language: Language): TitledTable {
  const text = words[language];
  return {
    title: text.changes,
    columns: [text.person, text.preTax, text.roth],
    rows: accounts.map(({ standing, ownRates }) => {
      const rateOf = (source: string) =>
        ownRates.find((one) => one.source === source)?.percent ?? 0;
      return [nameOf(standing.details), rateOf('preTax'), rateOf('roth')];
    }),
  };
}

export function allocationSheet({ rows, period }: SharedAmount, language: Language): TitledTable {
  const text = words[language];
  return {
    title: text.allocation,
    subtitle: period.join(' – '),
    columns: [text.person, text.wages, text.all, text.forfeitures, text.funded],
    rows: rows.map((row: AllocationRow) => [
      nameOf({ firstName: row.empFirstName, lastName: row.empLastName }),
      amount(row.empWages),
      amount(row.empTotalAllocAmt),
      amount(row.empForfAllocAmt),
      amount(row.empAllocAmt),
    ]),
  };
}

export function testSheet(
  test: 'adpAcp' | 'topHeavy',
  params: Omit<ComplianceParams, 'links'>,
  language: Language,
): TitledTable {
  const text = words[language];
  const { adpAcpDetails = {}, topHeavyDetails = {}, clientInfo } = params;
  return {
    title: text[test],
    subtitle: `${clientInfo.planYear}`,
    columns: [text.result, text.percent],
    rows:
      test === 'adpAcp'
        ? [
            [text.highlyPaid, amount(adpAcpDetails.hcePercent)],
            [text.others, amount(adpAcpDetails.nonHcePercent)],
            [text.allowed, amount(adpAcpDetails.allowedPercent)],
          ]
        : [
            [text.key, amount(topHeavyDetails.keyEmployeesPercent)],
            [text.others, amount(topHeavyDetails.nonKeyEmployeesPercent)],
          ],
  };
}
