import { openDrawer } from '@vandrel/framework/drawers';
import { isAppAvailable } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { findScreen, useManifestUpdates } from '@vandrel/framework/manifests';
import { nameOf, type Person } from '@vandrel/people/person';
import { availabilityAnalytics } from '@vandrel/time/availability-analytics';

const drawer =
  'vandrel.app.time.admin.drawers.AdminScheduleDrawers.AdminScheduleAvailabilityDrawer';
const schedulingApps = ['TAA_ADMIN', 'TAA_ADMIN_INTERNAL'];

export function AvailabilityButton({ person: { key, names } }: { person: Person }) {
  useManifestUpdates();
  const canSchedule = schedulingApps.some((app) => isAppAvailable(app));
  if (!findScreen('drawers', drawer) || !canSchedule) return null;
  const open = () => {
    availabilityAnalytics.open(key.ssoGuid ?? '');
    openDrawer(drawer, { ...key, name: nameOf(names) });
  };
  return <QelButton kind="tertiary" text="people.availability" onClick={open} />;
}
