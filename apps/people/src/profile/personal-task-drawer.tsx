import '../person/person.css';
import { useAction } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { loadOnce } from '@vandrel/framework/load';
import type { WorkerTask } from '@vandrel/people/records';
import { workerTasks } from '@vandrel/people/tasks';
import { observer } from 'mobx-react-lite';
import { NoAccess } from '../person/no-access';
import { PeoplePersonalView } from '../personal/personal-view';
import { loadOwnProfile } from './own-profile';

export interface PersonalTaskDrawerContext {
  task: Pick<WorkerTask, 'id' | 'workerTaskStatus'>;
}

const messages = 'people-personal-task';

/** The drawer for a task of new employees, who check their own record and fill in missing data. */
export const PersonalTaskDrawer = observer(function PersonalTaskDrawer() {
  const drawer = useController(() => new DrawerBase<PersonalTaskDrawerContext>());
  const { load } = useController(() => loadOnce(loadOwnProfile));
  const completing = useAction(async (ssoCaid: string) => {
    await workerTasks.complete(ssoCaid, drawer.context!.task.id);
    await drawer.goBack();
  }, messages);
  const profile = load.value === 'closed' ? undefined : load.value;
  const isTaskOpen = profile && drawer.context?.task.workerTaskStatus !== 'COMPLETED';
  return (
    <DrawerFrame
      title="people.task.PERSONAL"
      subtitle={isTaskOpen && 'people.ownTask.personal'}
      actions={
        isTaskOpen && (
          <QelButton
            kind="primary"
            text="people.task.complete"
            loading={completing.isRunning}
            onClick={() => void completing.run(profile.person.key.ssoCaid)}
          />
        )
      }
    >
      <QelMessages id={messages} />
      <QelLoad load={load}>
        {(loaded) => {
          if (loaded === 'closed') return <NoAccess text="people.profile.closed" />;
          return <PeoplePersonalView person={loaded.person} canChange={loaded.canChange} />;
        }}
      </QelLoad>
    </DrawerFrame>
  );
});
