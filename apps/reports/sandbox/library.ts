import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import { entitlementsByCompany } from '@vandrel/sandbox/services/landing';
import { pathTo } from '@vandrel/sandbox/units';
import type { Company, Person } from '@vandrel/sandbox/world';
import type { FileFormat } from '../src/data/records';
import { type BilingualText, type SubjectName, subjects } from './subjects';

/** A part of a company's employees. Its name is part of the names of reports about them. */
export interface Group {
  name: string;
  includes(person: Person): boolean;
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

/** The firm's own reports. */
const standardReports: readonly Report[] = [
  {
    id: 'ODPR13',
    text: ['Payroll register', 'Registro de nómina'],
    subject: 'register',
    formats: ['PDF', 'XLSX', 'CSV'],
    keywords: ['wages', 'gross', 'net', 'salario'],
  },
  {
    id: 'ODOVTM',
    text: ['Overtime', 'Horas extra'],
    subject: 'overtime',
    formats: ['PDF', 'XLSX'],
    keywords: ['hours', 'premium', 'horas'],
  },
  {
    id: 'ODGPPS',
    text: ['Payroll cost by department', 'Costo de nómina por departamento'],
    subject: 'departments',
    formats: ['PDF', 'XLSX'],
    keywords: ['summary', 'labor', 'costo'],
  },
  {
    id: 'RETPD',
    text: ['Deductions by employee', 'Deducciones por empleado'],
    subject: 'deductions',
    formats: ['PDF', 'XLSX'],
    keywords: ['medical', 'retirement', 'union', 'plan'],
  },
  {
    id: 'ODTAXW',
    text: ['Payroll taxes', 'Impuestos de nómina'],
    subject: 'taxes',
    formats: ['PDF'],
    keywords: ['withholding', 'federal', 'state', 'retención'],
  },
  {
    id: 'ODNTPD',
    text: ['Net pay by check', 'Pago neto por cheque'],
    subject: 'checks',
    formats: ['PDF', 'CSV'],
    keywords: ['paycheck', 'deposit', 'cheque'],
  },
  {
    id: 'HREEDD',
    text: ['Employee roster', 'Lista de empleados'],
    subject: 'roster',
    formats: ['PDF'],
    keywords: ['people', 'staff', 'hired', 'personal'],
  },
  {
    id: 'EMPDTC',
    text: ['Employee contacts', 'Contactos de empleados'],
    subject: 'contacts',
    formats: ['CSV'],
    keywords: ['email', 'people', 'correo'],
  },
];

/** Reports that only run when a user requests them. */
const reportsOnDemand: readonly Report[] = [
  {
    id: '401SOC',
    text: ['Retirement contributions', 'Aportes a la jubilación'],
    subject: 'deductions',
    formats: ['PDF'],
    keywords: ['401k', 'plan'],
    isOnDemand: true,
  },
  {
    id: 'CDFTC',
    text: ['Company directory file', 'Archivo del directorio'],
    subject: 'contacts',
    formats: ['XLSX'],
    keywords: ['export', 'email', 'exportar'],
    isOnDemand: true,
  },
  {
    id: 'CEDDTC',
    text: ['Deductions file', 'Archivo de deducciones'],
    subject: 'deductions',
    formats: ['XLSX'],
    keywords: ['export', 'exportar'],
    isOnDemand: true,
  },
  {
    id: 'EMPDCF',
    text: ['Employee data file', 'Archivo de datos de empleados'],
    subject: 'roster',
    formats: ['XLSX'],
    keywords: ['export', 'people', 'exportar'],
    isOnDemand: true,
  },
  {
    id: 'ESRALD',
    text: ['Large employer status', 'Condición de gran empleador'],
    subject: 'register',
    formats: ['PDF'],
    keywords: ['health', 'coverage', 'cobertura'],
    isOnDemand: true,
  },
  {
    id: 'HRHNBD',
    text: ['Work anniversaries', 'Aniversarios laborales'],
    subject: 'roster',
    formats: ['PDF'],
    keywords: ['hired', 'years'],
    isOnDemand: true,
  },
  {
    id: 'HRFEED',
    text: ['Earnings summary', 'Resumen de ingresos'],
    subject: 'register',
    formats: ['PDF'],
    keywords: ['wages', 'salario'],
    isOnDemand: true,
  },
  {
    id: 'HRSFZG',
    text: ['Safe harbor eligibility', 'Elegibilidad de puerto seguro'],
    subject: 'roster',
    formats: ['PDF'],
    keywords: ['retirement', 'plan', 'jubilación'],
    isOnDemand: true,
  },
  {
    id: 'ODESRT',
    text: ['Earnings by employee', 'Ingresos por empleado'],
    subject: 'register',
    formats: ['XLSX'],
    keywords: ['wages', 'gross', 'salario'],
    isOnDemand: true,
  },
  {
    id: 'GLAD',
    text: ['General ledger accounts', 'Cuentas del libro mayor'],
    subject: 'departments',
    formats: ['PDF'],
    keywords: ['accounting', 'contabilidad'],
    isOnDemand: true,
  },
  {
    id: 'SGLDAY',
    text: ['Employees on a day', 'Empleados en un día'],
    subject: 'roster',
    formats: ['PDF'],
    keywords: ['staff', 'personal'],
    isOnDemand: true,
  },
  {
    id: 'RNGRPT',
    text: ['Hours and pay of a period', 'Horas y salario de un período'],
    subject: 'register',
    formats: ['XLSX'],
    keywords: ['wages', 'salario'],
    isOnDemand: true,
  },
  {
    id: 'CMPRPT',
    text: ['Company overview', 'Panorama de la empresa'],
    subject: 'departments',
    formats: ['PDF'],
    keywords: ['summary', 'resumen'],
    isOnDemand: true,
  },
  {
    id: 'AUDITR',
    text: ['Audit trail', 'Registro de auditoría'],
    subject: 'roster',
    formats: ['PDF'],
    keywords: ['changes', 'cambios'],
    isOnDemand: true,
  },
  {
    id: 'GLJSOD',
    text: ['General ledger journal', 'Diario del libro mayor'],
    subject: 'register',
    formats: ['PDF'],
    keywords: ['accounting', 'contabilidad'],
    isOnDemand: true,
  },
  {
    id: 'PAYSUM',
    text: ['Payroll summary by column', 'Resumen de nómina por columna'],
    subject: 'register',
    formats: ['PDF'],
    keywords: ['wages', 'salario'],
    isOnDemand: true,
  },
  {
    id: 'JOBCST',
    text: ['Job costs', 'Costos por trabajo'],
    subject: 'register',
    formats: ['PDF'],
    keywords: ['labor', 'project', 'proyecto'],
    isOnDemand: true,
  },
  {
    id: 'LABDST',
    text: ['Labor distribution', 'Distribución del trabajo'],
    subject: 'register',
    formats: ['PDF'],
    keywords: ['assignments', 'asignaciones'],
    isOnDemand: true,
  },
  {
    id: 'AGYPAY',
    text: ['Agencies and vendors', 'Agencias y proveedores'],
    subject: 'deductions',
    formats: ['PDF'],
    keywords: ['garnishment', 'embargo'],
    isOnDemand: true,
  },
  {
    id: 'WCPREM',
    text: ['Workers’ compensation', 'Compensación laboral'],
    subject: 'register',
    formats: ['XLSX'],
    keywords: ['insurance', 'premium', 'seguro'],
    isOnDemand: true,
  },
];

export const groupsOf = ({ units }: Company): Group[] =>
  units
    .filter(({ level }) => level === 2)
    .toReversed()
    .map((unit) => ({ name: unit.name, includes: (person) => pathTo(person.unit).includes(unit) }));

/** The library of the largest company has 500 entries. Five of them aren't reports of this kind. */
const maxCustomReports = 495 - standardReports.length - reportsOnDemand.length;

/**
 * Returns the reports that a company has customized: each standard report for each of its units.
 */
const customReportsOf = (company: Company): Report[] =>
  groupsOf(company)
    .flatMap((group, index) =>
      standardReports.map(({ text, id, ...report }): Report => {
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
    .slice(0, maxCustomReports);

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
  const canSee = {
    payroll: payroll?.visible === true && pay?.visible === true && !pay.masked,
    people: people?.visible === true,
  };
  return [...standardReports, ...reportsOnDemand, ...customReportsOf(company)].filter(
    ({ subject }) => canSee[subjects[subject].about],
  );
}
