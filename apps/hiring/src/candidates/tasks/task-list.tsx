import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { list } from '@vandrel/framework/list';
import { usePlace } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { useHiringStage } from '../../stage/hiring-stage-controller';
import { CANDIDATES_CHANGED } from '../client';
import { openingMessageArea } from '../open-candidate';
import type { FeedbackTask } from '../records';
import { Due, loadTasks, openTask } from './tasks';

const taskList = () =>
  list<FeedbackTask>()({
    key: ({ taskId }) => taskId,
    load: ({ caid }) => loadTasks(caid),
    columns: {
      candidateName: { text: 'candidates.name', sort: 'asc' },
      jobPostTitle: { text: 'candidates.job', sort: 'asc' },
      requestedBy: { text: 'candidates.tasks.by', sort: 'asc' },
      dueDate: { text: 'candidates.tasks.due', sort: 'asc', draw: DueDay },
    },
    follows: CANDIDATES_CHANGED,
  });

const DueDay = ({ row }: { row: FeedbackTask }) => <Due row={row} isNamed />;

/**
 * Lists the candidates for whom the user was asked for feedback. Users without the hiring right see
 * nothing else in hiring.
 */
export const TaskList = observer(function TaskList() {
  const { company } = usePlace();
  const { rights, open } = useHiringStage();
  const { canEdit } = rights;
  const tasks = useController(taskList);
  // After the last task, users without the hiring right see an empty list, and no message that they
  // lack rights.
  const hasNoTasks = !tasks.isNew && tasks.total === 0 && !tasks.openedKey;
  const isClosed = !canEdit && hasNoTasks;
  return (
    <>
      <QelUnifiedHeader
        titleKey={isClosed ? 'hiring.title' : 'candidates.tasks'}
        breadcrumb={
          <QelBackLink
            otherwise={canEdit ? { title: 'hiring.jobs', open: () => open('jobs') } : undefined}
          />
        }
      />
      <QelMessages id={openingMessageArea} />
      <QelList
        list={tasks}
        label="candidates.tasks"
        autoId="vandrel.app.candidatemanagement.views.cmTaskListView"
        onOpen={(task) => void openTask(company?.caid ?? '', task)}
        empty={
          isClosed ? (
            <QelEmptyStateMessage
              icon="lock-locked"
              title="hiring.closed"
              description="hiring.closedText"
            />
          ) : (
            <QelEmptyStateMessage
              title="candidates.tasks.none"
              description="candidates.tasks.noneText"
            />
          )
        }
      />
    </>
  );
});
