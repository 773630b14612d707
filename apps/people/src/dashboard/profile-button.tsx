import { useController } from '@vandrel/framework/controller';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { loadOnce } from '@vandrel/framework/load';
import { Tracker } from '@vandrel/framework/tracking';
import type { PersonKey } from '@vandrel/people/person';
import { observer } from 'mobx-react-lite';
import { hasEmployeeProfile } from '../data/people-service';
import { dashboardApp, openDashboard } from './open-dashboard';

/** A failure counts as no: the record says enough without. */
const isOffered = async (person: PersonKey) =>
  inject(GlobalStateService).isAppAvailable(dashboardApp) &&
  (await hasEmployeeProfile(person).catch((error) => void Tracker.errors.log(error)));

/** The way from somebody's record to their dashboard, where the company has any. */
export const ProfileButton = observer(function ProfileButton({ person }: { person: PersonKey }) {
  const { load } = useController(() => loadOnce(() => isOffered(person)));
  return load.value ? <QelButton kind="tertiary" text="people.dashboard.open" onClick={() => openDashboard(person)} /> : null;
});
