import { companyProposal, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import type { PersonKey } from '@vandrel/people/person';

/** Another application may open somebody's dashboard with this. The rest is found out. */
export type PersonDashboardPageContext = Pick<PersonKey, 'weid'> & Partial<PersonKey> & { workerPk?: string };

export const personDashboardAppId = 'TALENT_DASHBOARD_ADM';

/** In the company that the person works for: several may be chosen. */
export function openDashboard(person: PersonKey): void {
  const { app } = inject(GlobalStateService).getState();
  // The record opens over other applications, too.
  const from = app?.id === 'COMPANY_DIR_ADM' ? undefined : (app?.i18n?.[inject(LocaleService).getLocaleId()]?.name ?? app?.name);
  const context: PersonDashboardPageContext = { ...person, workerPk: person.workerId };
  openAppWithTrail(from ?? 'people.title', { app: personDashboardAppId, ...companyProposal(person.ssoCaid) }, context);
}
