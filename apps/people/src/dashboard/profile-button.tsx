import { useController } from '@vandrel/framework/controller';
import { isOffered } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { loadOnce } from '@vandrel/framework/load';
import { Tracker } from '@vandrel/framework/tracking';
import type { PersonKey } from '@vandrel/people/person';
import { observer } from 'mobx-react-lite';
import { hasEmployeeProfile } from './has-profile';
import { dashboardApp, openDashboard } from './open-dashboard';

/** A failure counts as no: the record says enough without. */
const hasDashboard = async (person: PersonKey) => isOffered(dashboardApp) && (await hasEmployeeProfile(person).catch(Tracker.errors.log));

/** The way from somebody's record to their dashboard, where the company has any. */
export const ProfileButton = observer(function ProfileButton({ person }: { person: PersonKey }) {
  const { load } = useController(() => loadOnce(() => hasDashboard(person)));
  return load.value ? <QelButton kind="tertiary" text="people.dashboard.open" onClick={() => openDashboard(person)} /> : null;
});
