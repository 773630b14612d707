const view = 'PayrollHealthView';

/** The page's own address without the payroll-health view, at the dashboard that the user has. */
export function dashboardAddress(
  { pathname, search, hash }: Pick<Location, 'pathname' | 'search' | 'hash'>,
  apps: ReadonlySet<string>,
): string {
  const [query, hashQuery] = [new URLSearchParams(search), new URLSearchParams(hash.split('?').slice(1).join('?'))];
  for (const one of [query, hashQuery]) one.delete(view);
  hashQuery.set('app', apps.has('DASHBOARD_ADM') ? 'DASHBOARD_ADM' : 'DASHBOARD_EMP');
  return `${pathname}${query.size > 0 ? `?${query}` : ''}#?${hashQuery}`;
}
