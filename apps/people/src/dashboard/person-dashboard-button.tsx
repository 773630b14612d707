import { useController } from '@vandrel/framework/controller';
import { isAppAvailable } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { loadOnce } from '@vandrel/framework/load';
import { Tracker } from '@vandrel/framework/tracking';
import type { PersonKey } from '@vandrel/people/person';
import { observer } from 'mobx-react-lite';
import { hasEmployeeProfile } from './has-profile';
import { openDashboard, personDashboardAppId } from './open-dashboard';

/**
 * Returns true if the person has a dashboard. After a failure, the button is only hidden, because
 * the record works without it.
 */
const hasDashboard = async (person: PersonKey) =>
  isAppAvailable(personDashboardAppId) &&
  (await hasEmployeeProfile(person).catch(Tracker.errors.log));

/**
 * A button that opens the person's dashboard from their record. Hidden if the company has no
 * dashboards.
 */
export const PersonDashboardButton = observer(function PersonDashboardButton({
  person,
}: {
  person: PersonKey;
}) {
  const { load } = useController(() => loadOnce(() => hasDashboard(person)));
  return load.value ? (
    <QelButton kind="tertiary" text="people.dashboard.open" onClick={() => openDashboard(person)} />
  ) : null;
});
