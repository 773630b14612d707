import { type Day, dayOf } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { SpreadsheetCell } from '@vandrel/framework/spreadsheet';
import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import { type Company, type Person, worksFor } from '@vandrel/sandbox/world';
import { compact, groupBy, isNil, sortBy } from 'es-toolkit';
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
type Seen = (company: Company) => ReadonlySet<string>;
interface Part extends Row {
  company: Company;
  /** Missing if the row is a total of several payrolls. */
  when?: PayPeriod | Day;
}
const companyTitle: BilingualText = ['Company', 'Empresa'];
/** Returns the title of the first column. */
function titleOf({ columns }: Subject, options: ReportSubmission): BilingualText {
  const [of] = (options['reportTotals'] ?? []) as readonly string[];
  if (of === 'COMPANY') return companyTitle;
  return options['includeDetail'] === false ? departmentColumn.text : columns[0]!.text;
}

interface Extra {
  text: BilingualText;
  cell(part: Part): SpreadsheetCell | undefined;
}

const dayIn = (instant: number | undefined): Day | undefined =>
  instant === undefined ? undefined : dayOf(instant, 'UTC');

/** Returns the content of the file for a run with options. */
export function sheetWith(
  asked: Asked,
  report: Report,
  options: ReportSubmission,
  seen: Seen,
): ReportSheet {
  const companies = companiesOf(asked, report, options);
  const subject: Subject = subjects[report.subject];
  const parts = companies.flatMap((company) => {
    const { whens, ...range } = rangeOf(asked, subject, company, options, seen);
    return whens.flatMap((when) =>
      subject.rows({ ...range, when }).map((row): Part => ({ ...row, company, when })),
    );
  });
  const rows = arranged(asked, summed(parts, options), options);
  const isOfPeople = rows.some(({ person }) => person);
  const [before, after] = extrasOf(asked, subject, rows, options);
  const cellsOf = (extras: readonly Extra[], row: Part) =>
    extras.map(({ cell }) => cell(row) ?? '');
  const totals = parts.length > 1 ? totalsOf(inLanguage(asked, ['Total', 'Total']), parts) : [];
  const none = (extras: readonly Extra[]) => extras.map(() => '');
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
      ...before,
      { text: titleOf(subject, options) },
      ...subject.columns.slice(1),
      ...after,
    ].map(({ text }) => inLanguage(asked, text)),
    rows: rows.map((row) => [...cellsOf(before, row), ...row.cells, ...cellsOf(after, row)]),
    ...(totals.some(isFigure) && { totals: [...none(before), ...totals, ...none(after)] }),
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
  seen: Seen,
) {
  const { places } = world.book('company', company);
  const isChosen = (name: string, value: string | undefined) => {
    const list = options[name] as readonly string[] | undefined;
    return !list || list[0] === allEntriesId || value === undefined || list.includes(value);
  };
  const isMeant = (person: Person) =>
    seen(company).has(person.weid) &&
    isChosen('employees', person.weid) &&
    isChosen('employeeStatus', statusOf(person)) &&
    isChosen('employeeTypes', person.pay.type === 'contractor' ? 'OV_ICS' : 'OV_EMPS') &&
    isChosen('orgUnits', `${person.unit.id}`) &&
    isChosen('positions', places.positionOf(person).primaryId.entityKey) &&
    isChosen('locations', places.locationOf(person)?.primaryId.entityKey);
  const { dateRangeType, dateType } = options;
  const [first = '', last = '9999'] = [dayIn(options.startDateMs), dayIn(options.endDateMs)];
  const { today } = company;
  const payrolls = () => {
    const { submitted } = world.book('payroll', company);
    if (!dateType) return submitted.slice(0, 1);
    const dayOfPayroll = ({ checkDate, endDate }: PayPeriod) =>
      (dateType === 'PERIOD_END' ? endDate : checkDate).day;
    return submitted.filter(
      (payroll) => first <= dayOfPayroll(payroll) && dayOfPayroll(payroll) <= last,
    );
  };
  const dayMeant = (dateRangeType ? dayIn(options.endDateMs) : dayIn(options.startDateMs)) ?? today;
  return {
    world,
    company,
    isMeant,
    whens: about === 'payroll' ? payrolls() : [dayMeant],
    withFormer:
      (options['employeeStatus'] as readonly string[] | undefined)?.includes('OV_TERM') ?? false,
  };
}

const isFigure = (cell: SpreadsheetCell | undefined): cell is number | BigDecimal =>
  typeof cell === 'number' || cell instanceof BigDecimal;
const total = (cells: readonly (SpreadsheetCell | undefined)[]): SpreadsheetCell =>
  cells.every(isFigure)
    ? sumOf(cells.map((cell) => (typeof cell === 'number' ? new BigDecimal(cell) : cell)))
    : '';
const totalsOf = (title: string, parts: readonly Part[]): SpreadsheetCell[] => [
  title,
  ...parts[0]!.cells.slice(1).map((_, index) => total(parts.map(({ cells }) => cells[index + 1]))),
];

/** The id of the standard report "Earnings by employee". */
const byEmployee = 'ODESRT';
/**
 * Returns totals for each employee, department or company if the options ask for them. Otherwise it
 * returns the single payments.
 */
function summed(parts: readonly Part[], options: ReportSubmission): readonly Part[] {
  const [of, depth] = (options['reportTotals'] ?? []) as readonly string[];
  const ofPayments = [
    depth === 'SUMMARY',
    ...['eachPayrollProcessed', 'reportDetailsTotals'].map(
      (name) => options[name] === 'showTotals',
    ),
    options.renditionId === byEmployee,
  ];
  const sum = (keyOf: (part: Part) => string, isOfPerson = false) =>
    Object.values(groupBy(parts, (part) => `${part.company.caid} ${keyOf(part)}`)).map(
      (same): Part => {
        const { person, company, cells } = same[0]!;
        return {
          company,
          ...(isOfPerson && { person }),
          cells: totalsOf(isOfPerson ? `${cells[0]}` : keyOf(same[0]!), same),
        };
      },
    );
  if (of === 'COMPANY') return sum(({ company }) => company.name);
  if (options['includeDetail'] === false) return sum(({ person }) => person?.unit.name ?? '');
  return ofPayments.includes(true) ? sum(({ person }) => person?.weid ?? '', true) : parts;
}

const isGrouped = ({ groupBy: groups }: ReportSubmission) =>
  ((groups as readonly string[] | undefined) ?? []).length > 0;

function arranged(
  asked: Asked,
  parts: readonly Part[],
  options: ReportSubmission,
): readonly Part[] {
  const order = options['sortBy'] ?? options['sortWithinEmployees'];
  const taxIdOf = taxIdReader(asked);
  const keyOf = ({ person, company, cells }: Part): string => {
    if (person && order === 'OV_EMP_SSN') return taxIdOf(company, person, true) ?? '';
    return person && order && order !== 'OV_EMP_NM' ? identifierOf(person, options) : `${cells[0]}`;
  };
  const sorted = order ? sortBy(parts, [keyOf]) : parts;
  if (!isGrouped(options)) return sorted;
  const groups = Object.entries(groupBy(sorted, ({ person }) => person?.unit.name ?? ''));
  const withTotals = (options['groupBy'] as readonly string[]).includes('OV_INC_TTLS');
  return sortBy(groups, [([name]) => name]).flatMap(([name, some]) => {
    const { company } = some[0]!;
    const title = `${inLanguage(asked, ['Total', 'Total'])}: ${name}`;
    return withTotals ? [...some, { company, cells: totalsOf(title, some) }] : some;
  });
}

/** Returns the employee's number, or their number at the time clock if the options ask for that. */
const identifierOf = (
  { weid, employeeNumber }: Person,
  { employeeIdentifier }: ReportSubmission,
) => (employeeIdentifier === 'OV_CLK_ID' ? weid.slice(1) : employeeNumber);

/** Returns the columns that the options add before and after those of the report. */
function extrasOf(
  asked: Asked,
  { about, columns }: Subject,
  rows: readonly Part[],
  options: ReportSubmission,
): [Extra[], Extra[]] {
  const { maskSsn, employeeIdentifier, layoutId } = options;
  const taxIdOf = taxIdReader(asked);
  const several = (of: (part: Part) => unknown) =>
    new Set(rows.flatMap((row) => of(row) ?? [])).size > 1;
  const ofPerson = (
    column: { text: BilingualText },
    cell: (person: Person, part: Part) => SpreadsheetCell | undefined,
  ): Extra => ({
    text: column.text,
    cell: (part) => part.person && cell(part.person, part),
  });
  const isOfPeople = rows.some(({ person }) => person);
  const isDetailed = layoutId === 'DETAILED';
  const payday: Extra = {
    text: ['Check date', 'Fecha de pago'],
    cell: ({ when }) => (typeof when === 'object' ? when.checkDate.day : when),
  };
  return [
    compact([
      several((part) => part.company) && {
        text: companyTitle,
        cell: (part: Part) => part.company.name,
      },
      isOfPeople &&
        (isGrouped(options) || isDetailed) &&
        !columns.includes(departmentColumn) &&
        ofPerson(departmentColumn, ({ unit }) => unit.name),
      about === 'payroll' && several(({ when }) => when) && payday,
    ] as (Extra | false)[]),
    isOfPeople
      ? compact([
          isDetailed && !columns.includes(jobColumn) && ofPerson(jobColumn, (person) => person.job),
          (employeeIdentifier || layoutId === 'NUMBERED') &&
            ofPerson({ text: valueTexts[`${employeeIdentifier ?? 'OV_EMP_ID'}`]! }, (person) =>
              identifierOf(person, options),
            ),
          maskSsn &&
            maskSsn !== 'OV_SUPPRESS' &&
            ofPerson({ text: ['SSN', 'SSN'] }, (person, { company }) =>
              taxIdOf(company, person, maskSsn === 'OV_UNMASK'),
            ),
        ] as (Extra | false)[])
      : [],
  ];
}

const namesIn = (choices: readonly UnitChoice[]): [id: string, name: string][] =>
  choices.flatMap(({ id, displayName, children = [] }) => [
    [id, displayName],
    ...namesIn(children),
  ]);
const longest = 100;
const linesOf = (text: string) =>
  text.match(new RegExp(`.{1,${longest}}(\\s|$)|.{${longest}}`, 'g'))?.map((line) => line.trim()) ??
  [];

/** Returns lines with the options that the table itself doesn't show. */
function headOf(
  asked: Asked,
  companies: readonly Company[],
  options: ReportSubmission,
  isOfPeople: boolean,
): string[] {
  const { renditionId } = options;
  const shown = [
    'renditionId',
    'reportName',
    'clients',
    'startDateMs',
    'endDateMs',
    'dateRangeType',
    'subtitle',
    'outputFormat',
  ];
  if (isOfPeople) shown.push('employeeIdentifier', 'maskSsn', 'groupBy', 'sortBy');
  const lines = Object.entries(options).flatMap(([name, value]) => {
    if (
      shown.includes(name) ||
      isNil(value) ||
      value === 'RANGE' ||
      (Array.isArray(value) && value.length === 0)
    )
      return [];
    const from = runRequestRulesByReport[renditionId]?.options[name]?.from;
    const names = new Map(from ? namesIn(choicesOf(asked, from, companies)) : []);
    const texts = [value].flat().map((code) => {
      const text = valueTexts[`${name}.${code}`] ?? valueTexts[`${code}`];
      return names.get(`${code}`) ?? (text ? inLanguage(asked, text) : `${code}`);
    });
    const some = texts.slice(0, 5);
    const more = texts.length - 5;
    return `${inLanguage(asked, optionTexts[name]!)}: ${some.join(', ')}${more > 0 ? ` + ${more}` : ''}`;
  });
  const missing = missingDataTexts[renditionId];
  return compact([
    options['subtitle'] as string | undefined,
    companies.length > 1 && companies.map(({ name }) => name).join(', '),
    ...lines,
    missing && inLanguage(asked, missing),
  ]).flatMap(linesOf);
}
