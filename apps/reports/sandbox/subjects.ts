import type { Day } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { SpreadsheetCell } from '@vandrel/framework/spreadsheet';
import type { CheckRecord, NumberOrText } from '@vandrel/payroll/records';
import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import type { Books, Company, Person, World } from '@vandrel/sandbox/world';
import { groupBy } from 'es-toolkit';
import type { QuickAnswerName } from '../src/data/records';

export type PayPeriod = Books['payroll']['payPeriods'][number];

export interface Range {
  world: World;
  company: Company;
  /** The pay period, or the day for a report about employees. */
  when: PayPeriod | Day;
  isIncluded(person: Person): boolean;
  includesFormer?: boolean;
}
/** A row of a report. `person` is missing if the row is a total of several people. */
export interface Row {
  cells: SpreadsheetCell[];
  person?: Person;
}

export type BilingualText = readonly [en: string, es: string];
export const inLanguage = (
  { language }: Pick<SandboxUserRequest, 'language'>,
  [en, es]: BilingualText,
) => (language === 'es' ? es : en);

export interface Column {
  text: BilingualText;
  /** The key figure that shows the total of this column. */
  total?: QuickAnswerName;
}
/** The content of a report, either about payrolls or about the employees of a company. */
export interface Subject {
  about: 'payroll' | 'people';
  columns: readonly Column[];
  rows(range: Range): Row[];
}

const figure = (value: NumberOrText | null | undefined) => new BigDecimal(value ?? 0);
export const sumOf = (figures: readonly BigDecimal[]) =>
  figures.reduce((total, one) => total.plus(one), BigDecimal.ZERO);

export const nameColumn: Column = { text: ['Name', 'Nombre'] };
export const jobColumn: Column = { text: ['Job', 'Puesto'] };
export const departmentColumn: Column = { text: ['Department', 'Departamento'] };
const hoursColumn: Column = { text: ['Hours', 'Horas'], total: 'TOTAL_HOURS' };
const grossColumn: Column = { text: ['Gross pay', 'Pago bruto'], total: 'TOTAL_GROSS' };
const taxesColumn: Column = { text: ['Taxes', 'Impuestos'], total: 'TOTAL_TAXES' };
const deductionsColumn: Column = { text: ['Deductions', 'Deducciones'], total: 'TOTAL_DEDUCTIONS' };
const netColumn: Column = { text: ['Net pay', 'Pago neto'], total: 'TOTAL_NET' };

export const nameOf = ({ firstName, lastName, companyName }: Person) =>
  companyName ?? `${lastName}, ${firstName}`;

interface Paid {
  person: Person;
  checks: readonly CheckRecord[];
  hours: BigDecimal;
  gross: BigDecimal;
}
/** Returns everybody who was paid in a payroll. Reversed checks are subtracted. */
function paidIn({ world, company, when, isIncluded }: Range): Paid[] {
  const book = world.book('payroll', company);
  const payPeriod = when as PayPeriod;
  return book.payeesOf(payPeriod).flatMap((payee) => {
    const { person } = payee;
    const checks = person && isIncluded(person) ? book.checksOf(payPeriod, payee) : [];
    if (!person || checks.length === 0) return [];
    const totals = book.totalsOf(payPeriod, [payee]);
    return [{ person, checks, hours: figure(totals.hours), gross: figure(totals.amount) }];
  });
}
const sumIn = (
  checks: readonly CheckRecord[],
  part: 'taxAmount' | 'deductionAmount' | 'netPayAmount',
) => sumOf(checks.map((check) => figure(check[part])));
const earningsOf = (checks: readonly CheckRecord[]) =>
  checks
    .flatMap((check) => check.payComponents)
    .filter((line) => line.kind === 'earning' && !line.deleted && !line.blocked && !line.memoOnly);
const overtimeIn = (checks: readonly CheckRecord[]) =>
  sumOf(
    earningsOf(checks).flatMap((line) =>
      Number(line.overtimeFactor) > 1 ? figure(line.hours) : [],
    ),
  );

function employedOn({ world, company, when, isIncluded, includesFormer = false }: Range) {
  const book = world.book('people', company);
  const day = when as Day;
  return company.everybody.flatMap((person) => {
    const { hireDate, lastDay } = book.factsOf(person);
    const isHired = !hireDate || hireDate <= day;
    const isStillThere = includesFormer || !lastDay || day <= lastDay;
    const isShown = isHired && isStillThere && isIncluded(person);
    return isShown ? { person, hireDate: hireDate ?? '' } : [];
  });
}

export const subjects = {
  register: {
    about: 'payroll',
    columns: [nameColumn, hoursColumn, grossColumn, taxesColumn, deductionsColumn, netColumn],
    rows: (range) =>
      paidIn(range).map(({ person, checks, ...paid }) => ({
        person,
        cells: [
          nameOf(person),
          paid.hours,
          paid.gross,
          sumIn(checks, 'taxAmount'),
          sumIn(checks, 'deductionAmount'),
          sumIn(checks, 'netPayAmount'),
        ],
      })),
  },
  overtime: {
    about: 'payroll',
    columns: [
      nameColumn,
      departmentColumn,
      hoursColumn,
      { text: ['Overtime', 'Horas extra'], total: 'OVERTIME_HOURS' },
      grossColumn,
    ],
    rows: (range) =>
      paidIn(range).map(({ person, checks, ...paid }) => ({
        person,
        cells: [nameOf(person), person.unit.name, paid.hours, overtimeIn(checks), paid.gross],
      })),
  },
  departments: {
    about: 'payroll',
    columns: [
      departmentColumn,
      { text: ['People', 'Personas'], total: 'EMPLOYEE_COUNT' },
      hoursColumn,
      grossColumn,
    ],
    rows: (range) =>
      Object.entries(groupBy(paidIn(range), ({ person }) => person.unit.name)).map(
        ([unit, paid]) => ({
          cells: [
            unit,
            paid.length,
            sumOf(paid.map((one) => one.hours)),
            sumOf(paid.map((one) => one.gross)),
          ],
        }),
      ),
  },
  deductions: {
    about: 'payroll',
    columns: [
      nameColumn,
      { text: ['Deduction', 'Deducción'] },
      { text: ['Amount', 'Importe'], total: 'TOTAL_DEDUCTIONS' },
    ],
    rows(range) {
      const book = range.world.book('payroll', range.company);
      return paidIn(range).flatMap(({ person, checks }) =>
        checks
          .flatMap((check) => [...book.deductionsOf(check)])
          .filter(([{ blocked }]) => !blocked)
          .map(([{ name }, taken]) => ({ person, cells: [nameOf(person), name, taken] })),
      );
    },
  },
  taxes: {
    about: 'payroll',
    columns: [{ text: ['Tax', 'Impuesto'] }, { text: ['Amount', 'Importe'], total: 'TOTAL_TAXES' }],
    rows: (range) => {
      const withheld = paidIn(range).flatMap(({ checks }) =>
        checks.flatMap((check) => Object.values(check.checkWithholdings ?? {}).flat()),
      );
      return Object.entries(groupBy(withheld, (tax) => tax.name)).map(([tax, some]) => ({
        cells: [tax, sumOf(some.map((one) => figure(one.taxAmount)))],
      }));
    },
  },
  checks: {
    about: 'payroll',
    columns: [nameColumn, { text: ['Check number', 'Número de cheque'] }, netColumn],
    rows: (range) =>
      paidIn(range).flatMap(({ person, checks }) =>
        checks.map((check) => ({
          person,
          cells: [
            nameOf(person),
            check.checkNumber ?? check.originalCheckNumber ?? '',
            figure(check.netPayAmount),
          ],
        })),
      ),
  },
  roster: {
    about: 'people',
    columns: [
      nameColumn,
      { text: ['Number', 'Número'] },
      jobColumn,
      departmentColumn,
      { text: ['Hired', 'Contratación'] },
    ],
    rows: (range) =>
      employedOn(range).map(({ person, hireDate }) => ({
        person,
        cells: [nameOf(person), person.employeeNumber, person.job, person.unit.name, hireDate],
      })),
  },
  contacts: {
    about: 'people',
    columns: [nameColumn, jobColumn, { text: ['Email', 'Correo electrónico'] }],
    rows: (range) =>
      employedOn(range).map(({ person }) => ({
        person,
        cells: [nameOf(person), person.job, person.email],
      })),
  },
} as const satisfies Record<string, Subject>;
export type SubjectName = keyof typeof subjects;
