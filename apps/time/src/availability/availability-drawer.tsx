import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { useText } from '@vandrel/framework/locale';
import { measured } from '@vandrel/framework/measured';
import { type Availability, loadAvailability, saveAvailability } from '@vandrel/time/availability';
import { AvailabilityEditor, AvailabilityList } from '@vandrel/time/availability-editor';
import type { TimePreference } from '@vandrel/time/records';
import type { Key } from '@vandrel/time/texts';
import { observer } from 'mobx-react-lite';
import type { AvailabilityDrawerContext } from './open-availability';

interface Edited extends Availability {
  preference: TimePreference;
}

async function loadOwnAvailability({ account }: AvailabilityDrawerContext): Promise<Edited> {
  const [availability, preference] = await Promise.all([
    loadAvailability(account),
    account.preference(),
  ]);
  return { ...availability, preference };
}

const measureName = 'Open Employee Availability Tab [TimeApp EmployeeAvailability]';
const availabilityDrawer = () =>
  new EditDrawer<Edited, AvailabilityDrawerContext>({
    open: (context) =>
      measured(
        measureName,
        { category: 'TimeApp', tags: ['employee', 'EmployeeAvailability'] },
        () => loadOwnAvailability(context),
      ),
    loadCurrent: loadOwnAvailability,
    save: (availability, { account }) => saveAvailability(account, availability),
    toast: 'vandrel.app.time.shared.employee.availability.saved',
  });

/** Lets employees enter when they can work. Managers use this to plan shifts. */
export const EmployeeAvailabilityDrawer = observer(function EmployeeAvailabilityDrawer() {
  const text = useText<Key>();
  const edit = useController(availabilityDrawer);
  const title = text('vandrel.app.time.shared.employee.availability.title');
  if (edit.value?.preference.EmpAvailabilityEditEnabled === false) {
    return (
      <DrawerFrame title={title}>
        <AvailabilityList {...edit.value} />
      </DrawerFrame>
    );
  }
  return (
    <EditDrawerFrame edit={edit} title={title}>
      {({ days, usualRange, preference }) => (
        <AvailabilityEditor
          days={days}
          usualRange={usualRange}
          preference={preference}
          onChange={(changed) => edit.change({ days: changed })}
        />
      )}
    </EditDrawerFrame>
  );
});
