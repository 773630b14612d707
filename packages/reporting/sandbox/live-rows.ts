import { addDays, type Day } from '@vandrel/core/day';
import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import type { SandboxRequest, SandboxUserRequest } from '@vandrel/sandbox/area';
import type { Company, Person } from '@vandrel/sandbox/world';
import { orderBy, pick, pickBy, sortBy } from 'es-toolkit';
import { liveReportTemplates, reportTypes } from '../src/codes/codes';
import type { LiveReportRow, LiveReportRows, ReportType } from '../src/records/records';

declare module '@vandrel/sandbox/world' {
  interface Books {
    /** The live reports of a company. */
    reporting: Template[];
  }
}

type Text = readonly [en: string, es: string];
type Cells = LiveReportRow['cells'];
interface PersonFacts {
  person: Person;
  today: Day;
  hireDate?: Day;
  lastDay?: Day;
}
interface Template {
  id: string;
  templateId: string;
  reportType: ReportType;
  text: Text;
  /** The username of the user who has saved the view. Only they can see it. */
  owner?: string;
  columns: Readonly<Record<string, readonly [...Text, dataType: 'TEXT' | 'DATE' | 'NUMBER']>>;
  /** Returns the people whom the report shows, in their order. */
  select(everybody: readonly PersonFacts[]): readonly PersonFacts[];
}

const columns = {
  name: ['Name', 'Nombre', 'TEXT'],
  number: ['Number', 'Número', 'TEXT'],
  job: ['Job', 'Puesto', 'TEXT'],
  department: ['Department', 'Departamento', 'TEXT'],
  type: ['Worker type', 'Tipo de trabajador', 'TEXT'],
  hired: ['Hired', 'Contratación', 'DATE'],
  left: ['Last day', 'Último día', 'DATE'],
  due: ['Assessments', 'Evaluaciones', 'NUMBER'],
  done: ['Completed', 'Completadas', 'NUMBER'],
} as const;

const workerTypeTexts: Readonly<Record<Person['pay']['type'], Text>> = {
  hourly: ['Employee, hourly', 'Empleado por hora'],
  salary: ['Employee, salaried', 'Empleado asalariado'],
  contractor: ['Contractor', 'Contratista'],
};

const isEmployed = ({ lastDay, hireDate = '', today }: PersonFacts) =>
  lastDay === undefined && hireDate <= today;
const currentEmployees = (everybody: readonly PersonFacts[]) => everybody.filter(isEmployed);
const nameOf = ({ firstName, lastName, companyName }: Person) =>
  companyName ?? `${lastName}, ${firstName}`;
/** Returns the people who were hired or have left within this number of days, the latest first. */
const hiredOrLeftWithin = (days: number) => (everybody: readonly PersonFacts[]) => {
  const found = everybody.filter(({ today, hireDate, lastDay }) => {
    const isRecent = (day = '') => addDays(today, -days) < day && day <= today;
    return isRecent(hireDate) || isRecent(lastDay);
  });
  return orderBy(found, [({ hireDate = '', lastDay = hireDate }) => lastDay], ['desc']);
};

const { name, number, job, department, type, hired, left, due, done } = columns;
const { hiringAndTurnover, employees, performance } = reportTypes;
const turnoverReport = (days: number): Pick<Template, 'reportType' | 'columns' | 'select'> => ({
  reportType: hiringAndTurnover,
  columns: { name, job, department, hired, left },
  select: hiredOrLeftWithin(days),
});
/** The standard views of each live report. */
export const sampleTemplates: readonly Template[] = [
  {
    id: '4100',
    templateId: liveReportTemplates.recentTurnover,
    text: ['Hiring and turnover, last 30 days', 'Contratación y rotación, últimos 30 días'],
    ...turnoverReport(30),
  },
  {
    id: '4101',
    templateId: liveReportTemplates.yearOfTurnover,
    text: ['Hiring and turnover, last 12 months', 'Contratación y rotación, últimos 12 meses'],
    ...turnoverReport(365),
  },
  {
    id: '4102',
    templateId: liveReportTemplates.employees,
    reportType: employees,
    text: ['Employee list', 'Lista de empleados'],
    columns: { name, number, job, department, hired },
    select: currentEmployees,
  },
  {
    id: '4103',
    templateId: liveReportTemplates.employeesByType,
    reportType: employees,
    text: ['Employees by worker type', 'Empleados por tipo de trabajador'],
    columns: { type, name, job, department },
    select: (everybody) => sortBy(currentEmployees(everybody), [({ person }) => person.pay.type]),
  },
  {
    id: '4104',
    templateId: 'HRC_PerfManagement',
    reportType: performance,
    text: ['Performance', 'Desempeño'],
    columns: { name, job, due, done },
    select: (everybody) =>
      currentEmployees(everybody).filter(({ person }) => person.pay.type !== 'contractor'),
  },
];

export const sampleTemplatesOf = ({ products }: Company): Template[] =>
  products.includes('ONLINE_REPORTS') ? [...sampleTemplates, savedView()] : [];

/** A view that the administrator has saved. */
const savedView = (): Template => ({
  id: '4105',
  templateId: 'USER_4105',
  reportType: employees,
  owner: 'admin',
  text: ['Newest colleagues first', 'Newest colleagues first'],
  columns: { name, hired, job },
  select: (everybody) =>
    orderBy(currentEmployees(everybody), [({ hireDate = '' }) => hireDate], ['desc']),
});

export const visibleTemplatesOf = (
  { world, user }: Pick<SandboxUserRequest, 'world' | 'user'>,
  company: Company,
): Template[] =>
  world
    .book('reporting', company)
    .filter(({ owner }) => owner === undefined || owner === user.username);

export const inLanguage = ({ language }: Pick<SandboxRequest, 'language'>, [en, es]: Text) =>
  language === 'es' ? es : en;

export function liveReportRowsOf(asked: SandboxRequest, template: Template): LiveReportRows {
  const { world, company, user } = asked;
  const { factsOf, today } = world.book('people', company);
  const everybody = company.everybody
    .filter((person) => isInAccessGroup(user, company, person))
    .map((person): PersonFacts => ({ ...factsOf(person), person, today }));
  const assessments = template.reportType === performance ? countsOf(asked) : undefined;
  const cellsOf = ({ person, hireDate, lastDay }: PersonFacts): Cells => {
    const allCells: Record<keyof typeof columns, string | number | undefined> = {
      name: nameOf(person),
      number: person.employeeNumber,
      job: person.job,
      department: person.unit.name,
      type: inLanguage(asked, workerTypeTexts[person.pay.type]),
      hired: hireDate,
      left: lastDay,
      due: assessments?.get(person)?.due ?? 0,
      done: assessments?.get(person)?.done ?? 0,
    };
    const visibleCells = pick(allCells, Object.keys(template.columns) as (keyof typeof columns)[]);
    return pickBy(visibleCells, (value) => value !== undefined && value !== '') as Cells;
  };
  return {
    name: inLanguage(asked, template.text),
    columns: Object.entries(template.columns).map(([id, [en, es, dataType]]) => ({
      id,
      name: inLanguage(asked, [en, es]),
      dataType,
    })),
    rows: template
      .select(everybody)
      .map((facts) => ({ weid: facts.person.weid, cells: cellsOf(facts) })),
  };
}

/** Returns how many assessments each person has in total, and how many are finished. */
function countsOf({ world, company }: SandboxRequest): Map<Person, { due: number; done: number }> {
  const counts = new Map<Person, { due: number; done: number }>();
  const { reviews } = world.book('performance reviews', company);
  for (const { reviewee, status } of reviews.flatMap((review) => review.assessments)) {
    const { due, done } = counts.get(reviewee) ?? { due: 0, done: 0 };
    const isDone = status === 'completed' || status === 'migrated';
    counts.set(reviewee, { due: due + 1, done: isDone ? done + 1 : done });
  }
  return counts;
}
