import { ApplicationConstants } from '../application-constants/application-constants';

const view = 'PayrollHealthView';
const { DASHBOARD_ADM, DASHBOARD_EMP } = ApplicationConstants;

export const dashboardAppOf = (apps: ReadonlySet<string>): string =>
  apps.has(DASHBOARD_ADM) ? DASHBOARD_ADM : DASHBOARD_EMP;

/** Returns the page's address without the payroll-health view, leading to the user's dashboard. */
export function dashboardAddress(
  { href }: Pick<Location, 'href'>,
  apps: ReadonlySet<string>,
): string {
  const address = new URL(href);
  const hashQuery = new URLSearchParams(address.hash.split('?').slice(1).join('?'));
  for (const query of [address.searchParams, hashQuery]) query.delete(view);
  hashQuery.set('app', dashboardAppOf(apps));
  address.hash = `?${hashQuery}`;
  return address.href;
}
