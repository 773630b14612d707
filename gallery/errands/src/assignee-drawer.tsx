import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { PersonPicker } from '@vandrel/framework/kit/person-picker';
import { observer } from 'mobx-react-lite';
import { errandService, type Person } from './errand-service';

export interface AssigneeContext {
  assignee?: Person;
}

/** The drawer that selects a person of the company and returns them to the drawer below. */
export const AssigneeDrawer = observer(function AssigneeDrawer() {
  const drawer = useController(() => new DrawerBase<AssigneeContext>());
  return (
    <DrawerFrame title="errands.chooseTitle">
      <PersonPicker
        label="errands.chooseTitle"
        load={({ caid }) => errandService.people({ caid })}
        value={drawer.context?.assignee}
        onChange={(assignee) => void drawer.goBack({ assignee })}
      />
    </DrawerFrame>
  );
});
