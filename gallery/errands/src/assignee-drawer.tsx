import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { PersonPicker } from '@vandrel/framework/kit/person-picker';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { errandService, type Person } from './remote';
import type { Key } from './texts/en';

const people = async ({ caid }: ClientSelectionItem) =>
  (await errandService.people({ caid })).map((person) => ({ ...person, id: person.weid }));

/** The people of the company, one of whom is handed back to the drawer below. */
export const AssigneeDrawer = observer(function AssigneeDrawer() {
  const text = useText<Key>();
  const drawer = useController(() => new DrawerBase<{ assignee?: Person }>());
  const present = drawer.context?.assignee;
  return (
    <DrawerFrame title={text('errands.chooseTitle')}>
      <PersonPicker
        label="errands.chooseTitle"
        load={people}
        value={present && { id: present.weid }}
        onChange={({ weid, name }) => void drawer.goBack({ assignee: { weid, name } })}
      />
    </DrawerFrame>
  );
});
