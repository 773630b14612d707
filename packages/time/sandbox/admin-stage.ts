import { refuse, type SandboxUserRequest } from '@vandrel/sandbox/area';
import { classicPageMarkup } from '@vandrel/sandbox/services/legacy';
import type { Company } from '@vandrel/sandbox/world';
import { escape as escaped } from 'es-toolkit';
import type { ClassicPage } from '../src/classic/classic';
import type { AdminStageOperations } from '../src/operations/admin-stage';
import type { TimeHandlers } from './handlers';

const classicAddress = '/time-rem/classic/open';

export const adminStageHandlers: TimeHandlers<AdminStageOperations> = {
  'ADMIN.TIMETRACK.BLENDEDEXPEREINCE.GET_TIME_URL': () => ({ value: classicAddress }),
};

const titles: Record<ClassicPage, string> = {
  HOME: 'Classic time',
  TIME_CARDS: 'Classic time cards',
  SCHEDULES: 'Classic schedules',
  REPORTS: 'Classic time reports',
  PAYROLL: 'Classic time for payroll',
  EMPLOYEE_PROFILE: 'Classic employee profiles',
  CONFIGURATION: 'Classic configuration',
  AUDITTRAILS: 'Classic audit trails',
};

/**
 * A simple version of the classic application. It expects the token in a form, and lists some
 * employees of the company.
 */
export async function openClassicPage(
  { request }: SandboxUserRequest,
  companyOf: (token: string) => Company | undefined,
): Promise<Response> {
  const form = await request.formData();
  const company = companyOf(`${form.get('token')}`);
  const title = titles[`${form.get('page')}` as ClassicPage];
  if (!company || !title) return refuse(403);
  const rows = company.people.slice(0, 20).map(({ firstName, lastName, job }) => {
    const name = escaped(`${lastName}, ${firstName}`);
    const label = escaped(`Note on ${firstName} ${lastName}`);
    return `<tr><td>${name}</td><td>${escaped(job)}</td><td><input aria-label="${label}"></td></tr>`;
  });
  const head = '<tr><th>Employee</th><th>Job</th><th>Note</th></tr>';
  const body = `<p>${escaped(company.name)}</p><table>${head}${rows.join('')}</table>`;
  return new Response(classicPageMarkup(title, body), {
    headers: { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-store' },
  });
}

const inCompanies = {
  launchType: 'PAGE_TEMPLATE',
  icon: 'time',
  filters: { products: ['TIME'] },
} as const;
const everywhere = {
  ...inCompanies,
  modes: ['admin', 'applications', 'support'],
  isHidden: true,
  multiSelect: 'USER_SEARCH',
  for: ['admin', 'advisor', 'staff'],
} as const;
const name = { name: 'Time & attendance', es: 'Tiempo y asistencia' };
/** Applications that are opened from lists of employees, for one or several of them. */
const fromLists = {
  launchType: 'COMPONENT',
  modes: ['admin', 'applications', 'support'],
  isHidden: true,
  filters: { products: ['TIME'] },
  icon: 'time',
  for: ['admin', 'supervisor', 'advisor', 'staff'],
} as const;
/** For companies with the older summary of time cards. */
const olderCard = { ...everywhere, name: 'Time card', es: 'Tarjeta de tiempo' } as const;

export const adminApplications = [
  {
    ...inCompanies,
    ...name,
    id: 'TAA_ADMIN',
    modes: ['admin'],
    displaySequence: 30,
    systemAppCode: 'TAA_ADM',
    for: ['admin', 'supervisor', 'advisor'],
  },
  {
    ...name,
    id: 'TAA_ADMIN_INTERNAL',
    launchType: 'PAGE_TEMPLATE',
    icon: 'time',
    modes: ['applications', 'support'],
    displaySequence: 30,
    systemAppCode: 'TAA_ADM',
    multiSelect: 'USER_SEARCH',
    for: ['staff'],
  },
  {
    ...everywhere,
    id: 'TAA_ADMIN_BATCHACTION',
    name: 'Bulk edit time off',
    es: 'Edición masiva de tiempo libre',
    for: ['admin', 'supervisor', 'advisor', 'staff'],
  },
  {
    ...everywhere,
    id: 'TAA_ADMIN_TASKS',
    name: 'Time tasks',
    es: 'Tareas de tiempo',
    for: ['admin', 'supervisor', 'advisor', 'staff'],
  },
  {
    ...fromLists,
    id: 'TAA_ADMIN_HUB_EE_DETAILS',
    name: 'Employee in time & attendance',
    es: 'Empleado en tiempo y asistencia',
  },
  {
    ...fromLists,
    id: 'TAA_ADMIN_TIME_CARD_DETAILS_APP',
    name: 'Time card',
    es: 'Tarjeta de tiempo',
  },
  {
    ...fromLists,
    id: 'TAA_ADMIN_TIMECARD_BATCHACTION',
    name: 'Bulk edit time cards',
    es: 'Edición masiva de tarjetas de tiempo',
  },
  {
    ...olderCard,
    id: 'TAA_ADMIN_TIMECARD_DETAILS',
    modes: ['admin'],
    for: ['admin', 'supervisor', 'advisor'],
  },
  {
    ...olderCard,
    id: 'TAA_ADMIN_TIMECARD_DETAILS_INTERNAL',
    modes: ['applications', 'support'],
    for: ['staff'],
  },
  {
    ...everywhere,
    id: 'TAA_ADMIN_BLENDED_EXPERIENCE',
    name: 'Classic time pages',
    es: 'Páginas clásicas de tiempo',
  },
  // Companies with job costing still use the whole classic application.
  {
    ...everywhere,
    id: 'TAA_ADMIN_CLASSIC_EXPERIENCE',
    name: 'Classic time & attendance',
    es: 'Tiempo y asistencia clásico',
    filters: { products: ['JOB_COSTING'] },
  },
] as const;
