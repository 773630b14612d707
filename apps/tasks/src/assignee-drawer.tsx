import './tasks.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { inject } from '@vandrel/framework/injector';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import type { Person } from './remote';
import { TaskService } from './task-service';
import type { Key } from './texts/en';

class AssigneeController {
  readonly people = new Load(() => this.service.people());
  readonly drawer = new DrawerBase<{ assignee?: Person }>();

  constructor(private readonly service = inject(TaskService)) {}

  connect({ id }: Place) {
    void this.drawer.register(this, { id, load: () => this.people.run() });
    return this.people.end;
  }

  choose(assignee: Person) {
    void this.drawer.goBack({ assignee });
  }
}

/** The people of the company, one of whom is handed back to the drawer below. */
export const AssigneeDrawer = observer(function AssigneeDrawer() {
  const text = useText<Key>();
  const choice = useController(() => new AssigneeController());
  const present = choice.drawer.context?.assignee?.weid;
  return (
    <DrawerFrame title={text('tasks.chooseTitle')}>
      <QelLoad load={choice.people}>
        {(people) => (
          <ul className="tasks-list">
            {people.map((person) => (
              <li key={person.weid}>
                <button type="button" aria-current={person.weid === present} onClick={() => choice.choose(person)}>
                  <span className="tasks-title">{person.name}</span>
                </button>
              </li>
            ))}
          </ul>
        )}
      </QelLoad>
    </DrawerFrame>
  );
});
