import '../lists/lists.css';
import './tasks.css';
import { dayOf } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { workerTaskTypes } from '@vandrel/people/codes';
import type { WorkerTask } from '@vandrel/people/records';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { canOpen, isDone, OwnTasks } from './own-tasks';

const knownTypes: readonly string[] = Object.values(workerTaskTypes);

/** Shows the tasks of a new employee, and which ones are done. */
export const FirstTasksApplication = observer(function FirstTasksApplication() {
  const own = useController(() => new OwnTasks());
  return (
    <>
      <QelUnifiedHeader titleKey="documents.tasks.title" breadcrumb={<QelBackLink />} />
      <QelLoad
        load={own.load}
        skeleton={<QelSkeleton className="zrt-container" />}
        className="documents-tasks"
      >
        {({ tasks }) =>
          tasks.length === 0 ? (
            <QelEmptyStateMessage
              icon="ico_document_list"
              title="documents.tasks.empty"
              description="documents.tasks.emptyText"
            />
          ) : (
            <>
              <Tasks
                tasks={tasks.filter(canOpen)}
                isAllDone={tasks.every(isDone)}
                onOpen={(task) => own.open(task)}
              />
              <Tasks tasks={tasks.filter((task) => !canOpen(task))} />
            </>
          )
        }
      </QelLoad>
    </>
  );
});

interface TasksProps {
  tasks: readonly WorkerTask[];
  /** True if the tasks in the other list are done, too. */
  isAllDone?: boolean;
  /** If missing, the tasks can't be opened, because the company does them. */
  onOpen?(task: WorkerTask): void;
}

function Tasks({ tasks, isAllDone, onOpen }: TasksProps) {
  const text = useText<Key>();
  if (tasks.length === 0) return null;
  const doneText = isAllDone ? 'documents.tasks.emptyText' : 'documents.tasks.yourPart';
  return (
    <QelCard
      header={
        onOpen
          ? text('documents.tasks.progress', tasks.filter(isDone).length, tasks.length)
          : 'documents.tasks.elsewhere'
      }
      description={onOpen && tasks.every(isDone) ? doneText : undefined}
    >
      <QelCardList>
        {tasks.map((task) => {
          const name = knownTypes.includes(task.taskType)
            ? text(`documents.task.${task.taskType}` as Key)
            : task.taskType;
          return (
            <QelRow key={task.id}>
              <strong className="documents-waiting">{name}</strong>
              <DoneStatus task={task} />
              {onOpen && (
                <QelButton
                  size="small"
                  kind={isDone(task) ? 'tertiary' : 'secondary'}
                  onClick={() => onOpen(task)}
                >
                  {text(isDone(task) ? 'documents.tasks.look' : 'documents.tasks.begin')}{' '}
                  <span className="sr-only">{name}</span>
                </QelButton>
              )}
            </QelRow>
          );
        })}
      </QelCardList>
    </QelCard>
  );
}

function DoneStatus({ task }: { task: WorkerTask }) {
  const text = useText<Key>();
  const dates = useDates();
  if (!isDone(task)) return null;
  const { completedDate } = task;
  return (
    <QelStatusIndicator
      statusType="SUCCESS"
      text={
        completedDate
          ? text('documents.tasks.doneOn', dates.day(dayOf(completedDate)))
          : 'documents.tasks.done'
      }
    />
  );
}
