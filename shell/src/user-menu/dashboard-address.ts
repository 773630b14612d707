import { askToLeavePage } from '@vandrel/framework/drawers';
import { isQuiet } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { LogoutListenersService } from '../session/logout-listeners';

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

/** Loads another address of ours. Unsaved work is asked about here, so the browser need not ask again. */
export async function leaveTo(address: string): Promise<void> {
  try {
    await askToLeavePage();
  } catch (reason) {
    if (isQuiet(reason)) return;
    throw reason;
  }
  const { search } = new URL(address, location.href);
  if (search !== location.search) inject(LogoutListenersService).setNavigationPromptMuting(true);
  location.assign(address);
}
