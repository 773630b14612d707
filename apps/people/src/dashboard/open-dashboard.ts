import { companyProposal, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import type { PersonKey } from '@vandrel/people/person';

/**
 * The context with which other applications open a person's dashboard. Missing fields are loaded.
 */
export type PersonDashboardPageContext = Pick<PersonKey, 'weid'> &
  Partial<PersonKey> & { workerPk?: string };

export const personDashboardAppId = 'TALENT_DASHBOARD_ADM';

/**
 * Opens a person's dashboard for the company that they work for, because several companies may be
 * selected.
 */
export function openDashboard(person: PersonKey): void {
  const context: PersonDashboardPageContext = { ...person, workerPk: person.workerId };
  openAppWithTrail(
    backLinkText(),
    { app: personDashboardAppId, ...companyProposal(person.ssoCaid) },
    context,
  );
}

/**
 * Returns the label of the link that leads back. The record can also be open above another
 * application than the directory.
 */
function backLinkText(): string {
  const { app } = inject(GlobalStateService).getState();
  if (!app || app.id === 'COMPANY_DIR_ADM') return 'people.title';
  const translation = app.i18n?.[inject(LocaleService).getLocaleId()];
  return translation?.name ?? app.name ?? 'people.title';
}
