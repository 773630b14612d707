import { QelPersonBreadcrumb } from '@vandrel/framework/kit/person-breadcrumb';
import { QelQuickSwitch } from '@vandrel/framework/kit/quick-switch';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import type { PersonKey } from '@vandrel/people/person';
import { quickSwitchItemIds } from '@vandrel/people/switching';
import { pick } from 'es-toolkit';

/**
 * The header of a drawer about an employee. It links to the employee's record and to its other
 * drawers.
 */
export function PersonDrawerHeader({
  person,
  name,
  autoId,
}: {
  person: PersonKey;
  name: string;
  autoId: string;
}) {
  const key = pick(person, ['ssoCaid', 'clientId', 'workerId', 'weid', 'ssoGuid']);
  return (
    <QelUnifiedHeader
      autoId={`${autoId}.header`}
      breadcrumb={
        <QelPersonBreadcrumb
          autoId={`${autoId}.breadcrumb`}
          drawerContext={key}
          personName={name}
        />
      }
      information={
        <QelQuickSwitch
          selectedItemId={quickSwitchItemIds.availability}
          componentAccess={undefined}
          {...key}
        />
      }
    />
  );
}
