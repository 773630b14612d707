import { type Day, dayOf } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { SpreadsheetCell } from '@vandrel/framework/spreadsheet';
import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import { type Company, type Person, worksFor } from '@vandrel/sandbox/world';
import { compact, groupBy, isNil, range, sortBy } from 'es-toolkit';
import { allEntriesId } from '../src/data/codes';
import type { ReportSubmission, UnitChoice } from '../src/data/records';
import { childrenIn, choicesOf, taxIdReader } from './choices';
import type { ReportSheet } from './file-types';
import { type Report, reportsOf } from './library';
import { missingDataTexts, optionTexts, valueTexts } from './option-texts';
import {
  type BilingualText,
  departmentColumn,
  inLanguage,
  jobColumn,
  type PayPeriod,
  type Row,
  type Subject,
  subjects,
  sumOf,
} from './subjects';
import { runRequestRulesByReport } from './submission-rules';

type Asked = Pick<SandboxUserRequest, 'world' | 'user' | 'language'>;
/** Returns the ids of the employees whom the user may see in a company. */
type VisibleWeids = (company: Company) => ReadonlySet<string>;
interface CompanyRow extends Row {
  company: Company;
  /** Missing if the row is a total of several payrolls. */
  when?: PayPeriod | Day;
}
const companyTitle: BilingualText = ['Company', 'Empresa'];
/** Returns the title of the first column. */
function titleOf({ columns }: Subject, options: ReportSubmission): BilingualText {
  const [totalsBy] = (options['reportTotals'] ?? []) as readonly string[];
  if (totalsBy === 'COMPANY') return companyTitle;
  return options['includeDetail'] === false ? departmentColumn.text : columns[0]!.text;
}

/** A column that the options add. */
interface ExtraColumn {
  text: BilingualText;
  cell(row: CompanyRow): SpreadsheetCell | undefined;
}

const dayIn = (instant: number | undefined): Day | undefined =>
  instant === undefined ? undefined : dayOf(instant, 'UTC');

/** Returns the content of the file for a run with options. */
export function sheetWith(
  asked: Asked,
  report: Report,
  options: ReportSubmission,
  visibleWeids: VisibleWeids,
): ReportSheet {
  const companies = companiesOf(asked, report, options);
  const subject: Subject = subjects[report.subject];
  const payments = companies.flatMap((company) => {
    const { whens, ...subjectRange } = rangeOf(asked, subject, company, options, visibleWeids);
    return whens.flatMap((when) =>
      subject.rows({ ...subjectRange, when }).map((row): CompanyRow => ({ ...row, company, when })),
    );
  });
  const rows = sortAndGroup(asked, withTotalsOnly(payments, options), options);
  const isOfPeople = rows.some(({ person }) => person);
  const columnsAtStart = columnsBefore(subject, rows, options);
  const columnsAtEnd = isOfPeople ? columnsAfter(asked, subject, options) : [];
  const cellsOf = (extraColumns: readonly ExtraColumn[], row: CompanyRow) =>
    extraColumns.map(({ cell }) => cell(row) ?? '');
  const totals =
    payments.length > 1 ? totalsOf(inLanguage(asked, ['Total', 'Total']), payments) : [];
  const emptyCells = (extraColumns: readonly ExtraColumn[]) => extraColumns.map(() => '');
  const days = compact([
    dayIn(options.startDateMs),
    options.dateRangeType && dayIn(options.endDateMs),
  ]);
  return {
    title: options.reportName.trim() || inLanguage(asked, report.text),
    subtitle: compact([
      companies.length === 1 && companies[0]!.name,
      [...new Set(days)].join(' – '),
    ]).join(' · '),
    head: headOf(asked, companies, options, isOfPeople),
    columns: [
      ...columnsAtStart,
      { text: titleOf(subject, options) },
      ...subject.columns.slice(1),
      ...columnsAtEnd,
    ].map(({ text }) => inLanguage(asked, text)),
    rows: rows.map((row) => [
      ...cellsOf(columnsAtStart, row),
      ...row.cells,
      ...cellsOf(columnsAtEnd, row),
    ]),
    ...(totals.some(isFigure) && {
      totals: [...emptyCells(columnsAtStart), ...totals, ...emptyCells(columnsAtEnd)],
    }),
  };
}

function companiesOf(
  { world, user }: Asked,
  { id }: Report,
  { clients, includeChildCompanies }: ReportSubmission,
): Company[] {
  const chosen = clients.flatMap(({ caid }) => world.company(caid) ?? []);
  const children = includeChildCompanies
    ? chosen.flatMap((company) => childrenIn(world.companies, company))
    : [];
  return [...chosen, ...children].filter(
    (company) =>
      worksFor(user, company.caid) &&
      reportsOf({ world, user }, company).some((one) => one.id === id),
  );
}

const statusOf = ({ status }: Person) => {
  if (status === 'left' || status === 'moved') return 'OV_TERM';
  return status === 'on leave' || status === 'on family leave' ? 'OV_INACTIVE' : 'OV_ACTIVE';
};

/**
 * Returns the employees and the days of a report: either all payrolls between two dates, or a
 * single day.
 */
function rangeOf(
  { world }: Asked,
  { about }: Subject,
  company: Company,
  options: ReportSubmission,
  visibleWeids: VisibleWeids,
) {
  const { places } = world.book('company', company);
  const isChosen = (name: string, value: string | undefined) => {
    const list = options[name] as readonly string[] | undefined;
    return !list || list[0] === allEntriesId || value === undefined || list.includes(value);
  };
  const isIncluded = (person: Person) =>
    visibleWeids(company).has(person.weid) &&
    isChosen('employees', person.weid) &&
    isChosen('employeeStatus', statusOf(person)) &&
    isChosen('employeeTypes', person.pay.type === 'contractor' ? 'OV_ICS' : 'OV_EMPS') &&
    isChosen('orgUnits', `${person.unit.id}`) &&
    isChosen('positions', places.positionOf(person).primaryId.entityKey) &&
    isChosen('locations', places.locationOf(person)?.primaryId.entityKey);
  const { dateRangeType, dateType } = options;
  const startDay = dayIn(options.startDateMs);
  const endDay = dayIn(options.endDateMs);
  const { today } = company;
  const payrolls = () => {
    const { submittedPayPeriods } = world.book('payroll', company);
    if (!dateType) return submittedPayPeriods.slice(0, 1);
    return submittedPayPeriods.filter(({ checkDate, endDate }) => {
      const { day } = dateType === 'PERIOD_END' ? endDate : checkDate;
      return (startDay ?? '') <= day && day <= (endDay ?? '9999');
    });
  };
  const singleDay = (dateRangeType ? endDay : startDay) ?? today;
  return {
    world,
    company,
    isIncluded,
    whens: about === 'payroll' ? payrolls() : [singleDay],
    includesFormer:
      (options['employeeStatus'] as readonly string[] | undefined)?.includes('OV_TERM') ?? false,
  };
}

const isFigure = (cell: SpreadsheetCell | undefined): cell is number | BigDecimal =>
  typeof cell === 'number' || cell instanceof BigDecimal;
/** Returns the sum of cells, or an empty text if they aren't all figures. */
function totalOf(cells: readonly (SpreadsheetCell | undefined)[]): SpreadsheetCell {
  if (!cells.every(isFigure)) return '';
  return sumOf(cells.map((cell) => (typeof cell === 'number' ? new BigDecimal(cell) : cell)));
}
/** Returns a row with a title and the total of each other column. */
function totalsOf(title: string, rows: readonly CompanyRow[]): SpreadsheetCell[] {
  const columnCount = rows[0]!.cells.length;
  const totals = range(1, columnCount).map((column) =>
    totalOf(rows.map(({ cells }) => cells[column])),
  );
  return [title, ...totals];
}

/** The id of the standard report "Earnings by employee". */
const byEmployee = 'ODESRT';
/**
 * Returns totals for each employee, department or company if the options ask for them. Otherwise it
 * returns the single payments.
 */
function withTotalsOnly(
  payments: readonly CompanyRow[],
  options: ReportSubmission,
): readonly CompanyRow[] {
  const [totalsBy, depth] = (options['reportTotals'] ?? []) as readonly string[];
  if (totalsBy === 'COMPANY') return sumBy(payments, ({ company }) => company.name);
  if (options['includeDetail'] === false)
    return sumBy(payments, ({ person }) => person?.unit.name ?? '');
  const isByEmployee =
    depth === 'SUMMARY' ||
    options['eachPayrollProcessed'] === 'showTotals' ||
    options['reportDetailsTotals'] === 'showTotals' ||
    options.renditionId === byEmployee;
  return isByEmployee ? sumByPerson(payments) : payments;
}

const groupInCompany = (rows: readonly CompanyRow[], keyOf: (row: CompanyRow) => string) =>
  Object.values(groupBy(rows, (row) => `${row.company.caid} ${keyOf(row)}`));

/** Returns one row for each company and title. */
const sumBy = (rows: readonly CompanyRow[], titleOfRow: (row: CompanyRow) => string) =>
  groupInCompany(rows, titleOfRow).map((group): CompanyRow => {
    const [first] = group;
    return { company: first!.company, cells: totalsOf(titleOfRow(first!), group) };
  });

const sumByPerson = (rows: readonly CompanyRow[]) =>
  groupInCompany(rows, ({ person }) => person?.weid ?? '').map((group): CompanyRow => {
    const { person, company, cells } = group[0]!;
    return { person, company, cells: totalsOf(`${cells[0]}`, group) };
  });

const isGrouped = ({ groupBy: groups }: ReportSubmission) =>
  ((groups as readonly string[] | undefined) ?? []).length > 0;

function sortAndGroup(
  asked: Asked,
  rows: readonly CompanyRow[],
  options: ReportSubmission,
): readonly CompanyRow[] {
  const order = options['sortBy'] ?? options['sortWithinEmployees'];
  const taxIdOf = taxIdReader(asked);
  const keyOf = ({ person, company, cells }: CompanyRow): string => {
    if (!person || order === 'OV_EMP_NM') return `${cells[0]}`;
    if (order === 'OV_EMP_SSN') return taxIdOf(company, person, { inFull: true }) ?? '';
    return identifierOf(person, options);
  };
  const sorted = order ? sortBy(rows, [keyOf]) : rows;
  if (!isGrouped(options)) return sorted;
  const departments = Object.entries(groupBy(sorted, ({ person }) => person?.unit.name ?? ''));
  const hasTotals = (options['groupBy'] as readonly string[]).includes('OV_INC_TTLS');
  return sortBy(departments, [([name]) => name]).flatMap(([name, rowsOfDepartment]) => {
    if (!hasTotals) return rowsOfDepartment;
    const { company } = rowsOfDepartment[0]!;
    const title = `${inLanguage(asked, ['Total', 'Total'])}: ${name}`;
    return [...rowsOfDepartment, { company, cells: totalsOf(title, rowsOfDepartment) }];
  });
}

/** Returns the employee's number, or their number at the time clock if the options ask for that. */
const identifierOf = (
  { weid, employeeNumber }: Person,
  { employeeIdentifier }: ReportSubmission,
) => (employeeIdentifier === 'OV_CLK_ID' ? weid.slice(1) : employeeNumber);

const personColumn = (
  { text }: { text: BilingualText },
  cell: (person: Person, company: Company) => SpreadsheetCell | undefined,
): ExtraColumn => ({
  text,
  cell: ({ person, company }) => person && cell(person, company),
});
const companyColumn: ExtraColumn = { text: companyTitle, cell: ({ company }) => company.name };
const checkDateColumn: ExtraColumn = {
  text: ['Check date', 'Fecha de pago'],
  cell: ({ when }) => (typeof when === 'object' ? when.checkDate.day : when),
};

/** Returns the columns that the options add before those of the report. */
function columnsBefore(
  { about, columns }: Subject,
  rows: readonly CompanyRow[],
  options: ReportSubmission,
): ExtraColumn[] {
  const isOfPeople = rows.some(({ person }) => person);
  const showsDepartment = isGrouped(options) || options['layoutId'] === 'DETAILED';
  const companies = new Set(rows.map(({ company }) => company));
  const dates = new Set(rows.flatMap(({ when }) => when ?? []));
  const added: ExtraColumn[] = [];
  if (companies.size > 1) added.push(companyColumn);
  if (isOfPeople && showsDepartment && !columns.includes(departmentColumn))
    added.push(personColumn(departmentColumn, ({ unit }) => unit.name));
  if (about === 'payroll' && dates.size > 1) added.push(checkDateColumn);
  return added;
}

/** Returns the columns that the options add after those of a report about people. */
function columnsAfter(
  asked: Asked,
  { columns }: Subject,
  options: ReportSubmission,
): ExtraColumn[] {
  const { maskSsn, employeeIdentifier, layoutId } = options;
  const taxIdOf = taxIdReader(asked);
  const extraColumns: ExtraColumn[] = [];
  if (layoutId === 'DETAILED' && !columns.includes(jobColumn))
    extraColumns.push(personColumn(jobColumn, ({ job }) => job));
  if (employeeIdentifier || layoutId === 'NUMBERED') {
    const text = valueTexts[`${employeeIdentifier ?? 'OV_EMP_ID'}`]!;
    extraColumns.push(personColumn({ text }, (person) => identifierOf(person, options)));
  }
  if (maskSsn && maskSsn !== 'OV_SUPPRESS') {
    const inFull = maskSsn === 'OV_UNMASK';
    extraColumns.push(
      personColumn({ text: ['SSN', 'SSN'] }, (person, company) =>
        taxIdOf(company, person, { inFull }),
      ),
    );
  }
  return extraColumns;
}

const namesIn = (choices: readonly UnitChoice[]): [id: string, name: string][] =>
  choices.flatMap(({ id, displayName, children = [] }) => [
    [id, displayName],
    ...namesIn(children),
  ]);
const maxLineLength = 100;
/** Breaks a text into lines, between words if possible. */
const linesOf = (text: string) => {
  const line = new RegExp(`.{1,${maxLineLength}}(\\s|$)|.{${maxLineLength}}`, 'g');
  return (text.match(line) ?? []).map((one) => one.trim());
};

/** How many values of an option are listed by name. */
const maxValues = 5;

/** Returns lines with the options that the table itself doesn't show. */
function headOf(
  asked: Asked,
  companies: readonly Company[],
  options: ReportSubmission,
  isOfPeople: boolean,
): string[] {
  const { renditionId } = options;
  const shownElsewhere = [
    'renditionId',
    'reportName',
    'clients',
    'startDateMs',
    'endDateMs',
    'dateRangeType',
    'subtitle',
    'outputFormat',
  ];
  if (isOfPeople) shownElsewhere.push('employeeIdentifier', 'maskSsn', 'groupBy', 'sortBy');
  const lines = Object.entries(options).flatMap(([name, value]) => {
    const isEmpty = isNil(value) || (Array.isArray(value) && value.length === 0);
    if (shownElsewhere.includes(name) || isEmpty || value === 'RANGE') return [];
    const from = runRequestRulesByReport[renditionId]?.options[name]?.from;
    const names = new Map(from ? namesIn(choicesOf(asked, from, companies)) : []);
    const texts = [value].flat().map((code) => {
      const text = valueTexts[`${name}.${code}`] ?? valueTexts[`${code}`];
      return names.get(`${code}`) ?? (text ? inLanguage(asked, text) : `${code}`);
    });
    const firstTexts = texts.slice(0, maxValues).join(', ');
    const moreCount = texts.length - maxValues;
    const more = moreCount > 0 ? ` + ${moreCount}` : '';
    return `${inLanguage(asked, optionTexts[name]!)}: ${firstTexts}${more}`;
  });
  const missing = missingDataTexts[renditionId];
  return compact([
    options['subtitle'] as string | undefined,
    companies.length > 1 && companies.map(({ name }) => name).join(', '),
    ...lines,
    missing && inLanguage(asked, missing),
  ]).flatMap(linesOf);
}
