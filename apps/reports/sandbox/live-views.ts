import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import type { Books, Company } from '@vandrel/sandbox/world';
import type { BilingualText } from './subjects';

type View = Books['reporting'][number];

export const liveNames: Readonly<Record<View['reportType'], BilingualText>> = {
  hiringandturnover: ['Hiring and turnover', 'Contratación y rotación'],
  employeelist: ['Employees', 'Empleados'],
  perfmanagement: ['Performance management', 'Gestión del desempeño'],
};

/** Returns the views of live reports that the user can open: those of the company and their own. */
export const viewsOf = (
  { world, user }: Pick<SandboxUserRequest, 'world' | 'user'>,
  company: Company,
): View[] =>
  world.book('reporting', company).filter(({ owner = user.username }) => owner === user.username);
