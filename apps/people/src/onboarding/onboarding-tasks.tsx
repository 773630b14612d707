import { dayOf } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { Load } from '@vandrel/framework/load';
import { codeText, translator, useText } from '@vandrel/framework/locale';
import { agreedTo, type Proposal } from '@vandrel/framework/notifications';
import { workerTaskTypes } from '@vandrel/people/codes';
import { callNameOf, type PersonKey } from '@vandrel/people/person';
import type { WorkerTask } from '@vandrel/people/records';
import { workerTasks } from '@vandrel/people/tasks';
import { observer } from 'mobx-react-lite';
import type { PersonViewProps } from '../person/person-view-props';
import type { Key } from '../texts/en';

const textOf = translator<Key>();

const messages = 'people-onboarding-tasks';
const knownTaskTypes: readonly string[] = Object.values(workerTaskTypes);
/**
 * Tasks in which new employees read, fill out or sign something themselves. After an administrator
 * marks such a task as done, the employee can no longer open it.
 */
const { TAX_FORM, BANK_FORM, ONBOARDING_DOCS, PEO_DOCUMENTS, TAX_CREDIT, I9 } = workerTaskTypes;
const employeeTaskTypes: readonly string[] = [
  TAX_FORM,
  BANK_FORM,
  ONBOARDING_DOCS,
  PEO_DOCUMENTS,
  TAX_CREDIT,
  I9,
];
const taskName = (type: string) =>
  knownTaskTypes.includes(type) ? codeText('people.task.', type) : type;
const isDone = ({ workerTaskStatus }: WorkerTask) => workerTaskStatus === 'COMPLETED';

class TasksController {
  readonly load = new Load(() => workerTasks.tasksOf(this.person));
  readonly completing = new Action((task: WorkerTask) => this.complete(task), messages);

  constructor(
    private readonly person: PersonKey,
    private readonly name: string,
  ) {}

  connect() {
    // Some tasks are completed in other applications, so the list loads again when tasks change.
    return [
      this.load.start(),
      workerTasks.onChange((caid) => {
        if (caid === this.person.ssoCaid) void this.load.reload();
      }),
    ];
  }

  private async complete({ id, taskType }: WorkerTask) {
    const question: Proposal = {
      header: textOf('people.task.theirs', taskName(taskType)),
      text: 'people.task.theirsText',
      args: this.name,
      yes: 'people.task.complete',
    };
    const isConfirmed = !employeeTaskTypes.includes(taskType) || (await agreedTo(question));
    if (isConfirmed) await workerTasks.complete(this.person.ssoCaid, id);
  }
}

export const OnboardingTasks = observer(function OnboardingTasks({
  person,
  rights,
}: PersonViewProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { load, completing } = useController(
    () => new TasksController(person.key, callNameOf(person.names)),
  );
  return (
    <QelLoad load={load}>
      {(tasks) => {
        if (tasks.length === 0)
          return (
            <QelEmptyStateMessage title="people.tasks.empty" description="people.tasks.emptyText" />
          );
        return (
          <QelCard
            header="people.tasks.title"
            description={text('people.tasks.done', tasks.filter(isDone).length, tasks.length)}
          >
            <QelMessages id={messages} />
            <QelCardList>
              {tasks.map((task) => (
                <li key={task.id}>
                  <span>{taskName(task.taskType)}</span>
                  {isDone(task) ? (
                    <QelStatusIndicator
                      statusType="SUCCESS"
                      text={
                        task.completedDate
                          ? text('people.task.doneOn', dates.day(dayOf(task.completedDate)))
                          : 'people.task.done'
                      }
                    />
                  ) : (
                    rights.people.isEnabled && (
                      <QelButton
                        size="small"
                        text="people.task.complete"
                        loading={completing.isRunningFor(task)}
                        waiting={completing.isRunning}
                        onClick={() => void completing.run(task)}
                      />
                    )
                  )}
                </li>
              ))}
            </QelCardList>
          </QelCard>
        );
      }}
    </QelLoad>
  );
});
