import { isAppAvailable } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { useTile } from '@vandrel/framework/tile';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import { hiringAppId } from '../../codes';
import { CANDIDATES_CHANGED } from '../client';
import { openingMessageArea } from '../open-candidate';
import type { FeedbackTask } from '../records';
import type { Key } from '../texts/en';
import { taskAnalytics } from './task-analytics';
import { Due, loadTasks, openTask } from './tasks';

const maxShown = 3;

/**
 * Shows the user's feedback tasks in the Tasks application. Hidden if there are none, but stays
 * after the last one is done.
 */
export function FeedbackTile() {
  const text = useText<Key>();
  const { company } = usePlace();
  const tasks = useTile({
    load: ({ caid }) => loadTasks(caid),
    hasTasks: (all) => all.length > 0,
    follows: CANDIDATES_CHANGED,
  });
  if (!tasks || !company) return null;

  const withReport = async (open: () => Promise<unknown>) => {
    taskAnalytics.openInHiring(tasks.length);
    const isOpened = await open();
    if (isOpened) taskAnalytics.openedFromTasks(tasks.length);
  };
  const open = (task: FeedbackTask) => withReport(() => openTask(company.caid, task));
  const openAll = () =>
    withReport(() =>
      openAppWithTrail(text('candidates.tasks.back'), { app: hiringAppId }, { view: 'tasks' }),
    );
  // False until the next sign-in for users who were just asked for the first time.
  const canOpenAll = isAppAvailable(hiringAppId);
  const shownTasks = canOpenAll ? tasks.slice(0, maxShown) : tasks;
  return (
    <QelCard
      header="candidates.tasks"
      description={tasks.length > 0 ? 'candidates.tasks.text' : 'candidates.tasks.none'}
      actions={
        canOpenAll && (
          <QelButton kind="tertiary" text="candidates.tasks.all" onClick={() => void openAll()} />
        )
      }
    >
      <QelMessages id={openingMessageArea} />
      <QelCardList>
        {shownTasks.map((task) => (
          <QelRow key={task.taskId} onOpen={() => void open(task)}>
            <span className="candidate-name">
              <strong>{task.candidateName}</strong>
              <small>{task.jobPostTitle}</small>
            </span>
            <Due row={task} />
          </QelRow>
        ))}
      </QelCardList>
    </QelCard>
  );
}
