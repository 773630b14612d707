import { useController } from '@vandrel/framework/controller';
import { isAppAvailable } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { loadOnce } from '@vandrel/framework/load';
import { Tracker } from '@vandrel/framework/tracking';
import type { PersonKey } from '@vandrel/people/person';
import { observer } from 'mobx-react-lite';
import { hasEmployeeProfile } from './has-profile';
import { openDashboard, personDashboardAppId } from './open-dashboard';

/** A failure counts as no: the record says enough without. */
const hasDashboard = async (person: PersonKey) =>
  isAppAvailable(personDashboardAppId) && (await hasEmployeeProfile(person).catch(Tracker.errors.log));

/** The way from somebody's record to their dashboard, where the company has any. */
export const PersonDashboardButton = observer(function ProfileButton({ person }: { person: PersonKey }) {
  const { load } = useController(() => loadOnce(() => hasDashboard(person)));
  return load.value ? <QelButton kind="tertiary" text="people.dashboard.open" onClick={() => openDashboard(person)} /> : null;
});
