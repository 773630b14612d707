import { QelPersonBreadcrumb } from '@vandrel/framework/kit/person-breadcrumb';
import { addQuickSwitchItems, QelQuickSwitch } from '@vandrel/framework/kit/quick-switch';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { personDrawers } from '@vandrel/people/drawers';
import type { PersonKey } from '@vandrel/people/person';
import { pick } from 'es-toolkit';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.admin.shift.person';
const availability = 'SCHEDULEAVAILABILITY';
addQuickSwitchItems(
  {
    id: availability,
    text: `${own}.availability` satisfies Key,
    drawerId: 'vandrel.app.time.admin.drawers.AdminScheduleDrawers.AdminScheduleAvailabilityDrawer',
  },
  { id: 'OVERVIEW', text: `${own}.overview` satisfies Key, drawerId: personDrawers.overview },
  { id: 'ONBOARDING', text: `${own}.onboarding` satisfies Key, drawerId: personDrawers.onboarding },
  { id: 'TRAININGS', text: `${own}.trainings` satisfies Key, drawerId: personDrawers.trainings },
);

/** Of a drawer about somebody who has a record: the ways to that record, and to the others of its drawers. */
export function PersonHeader({ person, name, autoId }: { person: PersonKey; name: string; autoId: string }) {
  const key = pick(person, ['ssoCaid', 'clientId', 'workerId', 'weid', 'ssoGuid']);
  return (
    <QelUnifiedHeader
      autoId={`${autoId}.header`}
      breadcrumb={<QelPersonBreadcrumb autoId={`${autoId}.breadcrumb`} drawerContext={key} personName={name} />}
      information={<QelQuickSwitch selectedItemId={availability} componentAccess={undefined} {...key} />}
    />
  );
}
