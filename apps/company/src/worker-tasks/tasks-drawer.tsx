import './worker-tasks.css';
import { workerTaskSettingsService } from '@vandrel/company/worker-tasks';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { type TaskCard, taskCards, taskConditionsOf } from './task-cards';
import type { WorkerTaskKey } from './texts/en';

/** The drawer with the tasks for new employees. Only the firm can change them. */
export function WorkerTasksDrawer() {
  const { company } = usePlace();
  const drawer = useController(() => new DrawerBase());
  const { load } = useController(() =>
    loadOnce(async (client: ClientSelectionItem) => {
      const settings = await workerTaskSettingsService.settings({ caid: client.caid });
      return taskCards(settings, taskConditionsOf(client));
    }),
  );
  return (
    <DrawerFrame
      title="workerTasks.header"
      subtitle={company?.displayName}
      actions={
        <>
          <QelButton text="workerTasks.cancel" onClick={() => void drawer.close('cancel')} />
          <QelButton kind="primary" text="workerTasks.save" disabled />
        </>
      }
    >
      <QelAlert
        status="INFORMATION"
        header="workerTasks.headerTitle"
        text="workerTasks.headerInfo"
      />
      <QelLoad load={load} className="worker-tasks">
        {(cards) => cards.map((card) => <Card key={card.whom} {...card} />)}
      </QelLoad>
    </DrawerFrame>
  );
}

const cardTexts = {
  newHires: {
    header: 'workerTasks.cardNewHireSettingHeader',
    description: 'workerTasks.cardNewHireUseTheseTasks',
  },
  rehires: {
    header: 'workerTasks.cardRehireSettingHeader',
    description: 'workerTasks.cardRehireUseTheseTasks',
  },
} as const satisfies Record<TaskCard['whom'], Record<string, WorkerTaskKey>>;

function Card({ whom, showStep, tasks }: TaskCard) {
  const text = useText<WorkerTaskKey>();
  const { header, description } = cardTexts[whom];
  return (
    <QelCard
      header={header}
      description={showStep ? description : 'workerTasks.notOffered'}
      collapsible={whom === 'rehires'}
    >
      <QelCardList>
        {tasks.map(({ type, isGiven }) => (
          <QelRow key={type}>
            <span>{text(`workerTasks.task.${type}` as WorkerTaskKey)}</span>
            <QelStatusIndicator
              statusType={isGiven ? 'SUCCESS' : undefined}
              text={isGiven ? 'workerTasks.given' : 'workerTasks.notGiven'}
            />
          </QelRow>
        ))}
      </QelCardList>
    </QelCard>
  );
}
