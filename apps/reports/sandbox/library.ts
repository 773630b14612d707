import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import { entitlementsByCompany } from '@vandrel/sandbox/services/landing';
import { pathTo } from '@vandrel/sandbox/units';
import type { Company, Person } from '@vandrel/sandbox/world';
import type { FileFormat } from '../src/data/records';
import { type BilingualText, type SubjectName, subjects } from './subjects';

/** A part of a company's employees. Its name is part of the names of reports about them. */
export interface Group {
  name: string;
  has(person: Person): boolean;
}
export interface Report {
  /** The id of the report type, and also of the form in which it runs. */
  id: string;
  text: BilingualText;
  keywords: string[];
  subject: SubjectName;
  formats: readonly FileFormat[];
  /** Missing for the firm's own reports, which include all employees. */
  group?: Group;
  /** True if the report only runs when a user requests it. */
  isOnDemand?: true;
}

/** Returns the id of the form in which users choose the content of a standard report. */
export const customRenditionOf = (id: string) => `${id}-OWN`;

type Row = [
  id: string,
  en: string,
  es: string,
  subject: SubjectName,
  formats: string,
  keywords: string,
];
const rows: readonly Row[] = [
  [
    'ODPR13',
    'Payroll register',
    'Registro de nómina',
    'register',
    'PDF XLSX CSV',
    'wages gross net salario',
  ],
  ['ODOVTM', 'Overtime', 'Horas extra', 'overtime', 'PDF XLSX', 'hours premium horas'],
  [
    'ODGPPS',
    'Payroll cost by department',
    'Costo de nómina por departamento',
    'departments',
    'PDF XLSX',
    'summary labor costo',
  ],
  [
    'RETPD',
    'Deductions by employee',
    'Deducciones por empleado',
    'deductions',
    'PDF XLSX',
    'medical retirement union plan',
  ],
  [
    'ODTAXW',
    'Payroll taxes',
    'Impuestos de nómina',
    'taxes',
    'PDF',
    'withholding federal state retención',
  ],
  [
    'ODNTPD',
    'Net pay by check',
    'Pago neto por cheque',
    'checks',
    'PDF CSV',
    'paycheck deposit cheque',
  ],
  [
    'HREEDD',
    'Employee roster',
    'Lista de empleados',
    'roster',
    'PDF',
    'people staff hired personal',
  ],
  [
    'EMPDTC',
    'Employee contacts',
    'Contactos de empleados',
    'contacts',
    'CSV',
    'email people correo',
  ],
];
const reportOf = ([id, en, es, subject, formats, keywords]: Row): Report => ({
  id,
  text: [en, es],
  keywords: keywords.split(' '),
  subject,
  formats: formats.split(' ') as FileFormat[],
});
const regular = rows.map(reportOf);

const onDemand = (
  [
    [
      '401SOC',
      'Retirement contributions',
      'Aportes a la jubilación',
      'deductions',
      'PDF',
      '401k plan',
    ],
    [
      'CDFTC',
      'Company directory file',
      'Archivo del directorio',
      'contacts',
      'XLSX',
      'export email exportar',
    ],
    [
      'CEDDTC',
      'Deductions file',
      'Archivo de deducciones',
      'deductions',
      'XLSX',
      'export exportar',
    ],
    [
      'EMPDCF',
      'Employee data file',
      'Archivo de datos de empleados',
      'roster',
      'XLSX',
      'export people exportar',
    ],
    [
      'ESRALD',
      'Large employer status',
      'Condición de gran empleador',
      'register',
      'PDF',
      'health coverage cobertura',
    ],
    ['HRHNBD', 'Work anniversaries', 'Aniversarios laborales', 'roster', 'PDF', 'hired years'],
    ['HRFEED', 'Earnings summary', 'Resumen de ingresos', 'register', 'PDF', 'wages salario'],
    [
      'HRSFZG',
      'Safe harbor eligibility',
      'Elegibilidad de puerto seguro',
      'roster',
      'PDF',
      'retirement plan jubilación',
    ],
    [
      'ODESRT',
      'Earnings by employee',
      'Ingresos por empleado',
      'register',
      'XLSX',
      'wages gross salario',
    ],
    [
      'GLAD',
      'General ledger accounts',
      'Cuentas del libro mayor',
      'departments',
      'PDF',
      'accounting contabilidad',
    ],
    ['SGLDAY', 'Employees on a day', 'Empleados en un día', 'roster', 'PDF', 'staff personal'],
    [
      'RNGRPT',
      'Hours and pay of a period',
      'Horas y salario de un período',
      'register',
      'XLSX',
      'wages salario',
    ],
    [
      'CMPRPT',
      'Company overview',
      'Panorama de la empresa',
      'departments',
      'PDF',
      'summary resumen',
    ],
    ['AUDITR', 'Audit trail', 'Registro de auditoría', 'roster', 'PDF', 'changes cambios'],
    [
      'GLJSOD',
      'General ledger journal',
      'Diario del libro mayor',
      'register',
      'PDF',
      'accounting contabilidad',
    ],
    [
      'PAYSUM',
      'Payroll summary by column',
      'Resumen de nómina por columna',
      'register',
      'PDF',
      'wages salario',
    ],
    ['JOBCST', 'Job costs', 'Costos por trabajo', 'register', 'PDF', 'labor project proyecto'],
    [
      'LABDST',
      'Labor distribution',
      'Distribución del trabajo',
      'register',
      'PDF',
      'assignments asignaciones',
    ],
    [
      'AGYPAY',
      'Agencies and vendors',
      'Agencias y proveedores',
      'deductions',
      'PDF',
      'garnishment embargo',
    ],
    [
      'WCPREM',
      'Workers’ compensation',
      'Compensación laboral',
      'register',
      'XLSX',
      'insurance premium seguro',
    ],
  ] satisfies Row[]
).map((row): Report => ({ ...reportOf(row), isOnDemand: true }));

export const groupsOf = ({ units }: Company): Group[] =>
  units
    .filter(({ level }) => level === 2)
    .toReversed()
    .map((unit) => ({ name: unit.name, has: (person) => pathTo(person.unit).includes(unit) }));

/** The library of the largest company has 500 entries. Five of them aren't reports of this kind. */
const mostCustom = 495 - regular.length - onDemand.length;

/**
 * Returns the reports that a company has customized: each standard report for each of its units.
 */
const customOf = (company: Company): Report[] =>
  groupsOf(company)
    .flatMap((group, index) =>
      regular.map(({ text, id, ...report }): Report => {
        // Users have typed this name, so it is the same in both languages.
        const name = `${text[0]}: ${group.name}`;
        return {
          ...report,
          id: `${id}-${company.clientId}-${index}`,
          text: [name, name],
          formats: ['PDF'],
          group,
        };
      }),
    )
    .slice(0, mostCustom);

/** Returns the ids of the rights that a user needs for a report on this subject. */
export const requiredRightsOf = (subject: SubjectName): string[] =>
  subjects[subject].about === 'payroll' ? ['V1_PAYRATE_SALARY_AMOUNTS'] : [];

/**
 * Returns the reports that the user may run or read for a company. Reports show only data that the
 * user may also see elsewhere in the portal.
 */
export function reportsOf(
  { world, user }: Pick<SandboxUserRequest, 'world' | 'user'>,
  company: Company,
): Report[] {
  const { components = {} } = entitlementsByCompany(world, user)[company.caid] ?? {};
  const {
    V1_PAYROLL: payroll,
    V1_PAYRATE_SALARY_AMOUNTS: pay,
    PEOPLE_ADMINISTRATION: people,
  } = components;
  const sees = {
    payroll: payroll?.visible === true && pay?.visible === true && !pay.masked,
    people: people?.visible === true,
  };
  return [...regular, ...onDemand, ...customOf(company)].filter(
    ({ subject }) => sees[subjects[subject].about],
  );
}
