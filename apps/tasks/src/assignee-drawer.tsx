import './tasks.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { ErrorHandler } from '@vandrel/framework/error-displays';
import { inject } from '@vandrel/framework/injector';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { QelReusableError } from '@vandrel/framework/kit/reusable-error';
import { useText } from '@vandrel/framework/locale';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { makeAutoObservable, runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { Person } from './remote';
import { TaskService } from './task-service';
import type { Key } from './texts/en';

const display = 'vandrel.app.tasks.people';

/** The people of the company, one of whom is handed back to the drawer below. */
class AssigneeController {
  people: readonly Person[] | undefined = undefined;
  readonly drawer = new DrawerBase<{ assignee?: Person }>({ id: 'vandrel.app.tasks.drawer.assignee' });

  constructor(private readonly service = inject(TaskService)) {
    makeAutoObservable(this, { drawer: false }, { autoBind: true, deep: false });
  }

  connect() {
    void this.drawer.register(this, { load: this.load });
  }

  async load() {
    try {
      const people = await this.service.people();
      runInAction(() => {
        this.people = people;
      });
    } catch (error) {
      inject(ErrorHandler).createErrorHandler(display)(error);
    }
  }

  choose(assignee: Person) {
    void this.drawer.goBack({ assignee });
  }
}

export const AssigneeDrawer = observer(function AssigneeDrawer() {
  const text = useText<Key>();
  const choice = useController(() => new AssigneeController());
  return (
    <DrawerFrame title={text('tasks.chooseTitle')}>
      <QelReusableError id={display} onRetry={choice.load}>
        {!choice.people && <ZrtSkeletalLoader />}
        <ul className="tasks-list">
          {choice.people?.map((person) => (
            <li key={person.weid}>
              <button
                type="button"
                aria-current={person.weid === choice.drawer.context?.assignee?.weid}
                onClick={() => choice.choose(person)}
              >
                <span className="tasks-title">{person.name}</span>
              </button>
            </li>
          ))}
        </ul>
      </QelReusableError>
    </DrawerFrame>
  );
});
