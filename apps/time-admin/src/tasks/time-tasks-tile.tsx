import { useController } from '@vandrel/framework/controller';
import { QelAppButton } from '@vandrel/framework/kit/app-button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { TimeRefusal } from '@vandrel/time/account';
import { when } from 'mobx';
import { observer } from 'mobx-react-lite';
import { Inbox, rowIds } from './inbox';
import { TaskRow } from './task-row';
import type { Key } from './texts/en';

const shownAtOnce = 3;

/**
 * Resolves with `undefined` if there are no tasks. A refusal by the time service counts as none, as
 * the company may not use time tracking.
 */
async function hasTasks({ approvals, actionItems }: Inbox): Promise<true | undefined> {
  const loads = [approvals.load, actionItems.load];
  await when(() => loads.every(({ state }) => state !== 'loading'));
  const failed = loads.find(
    ({ state, error }) => state === 'failed' && !(error instanceof TimeRefusal),
  );
  if (failed) throw failed.error;
  return approvals.total + actionItems.total > 0 || undefined;
}

/**
 * The tile with time tasks on the page of all tasks. It stays visible when all tasks are settled.
 */
export const TimeTasksTile = observer(function TimeTasksTile() {
  const text = useText<Key>();
  const inbox = useController(() => new Inbox());
  const hadTasks = useTile({ load: () => hasTasks(inbox) });
  if (!hadTasks) return null;
  const lists = [inbox.approvals, inbox.actionItems];
  const total = inbox.approvals.total + inbox.actionItems.total;
  const rows = lists.flatMap((list) =>
    (list.load.value?.rows ?? []).map((row, index) => ({ list, row, index })),
  );
  return (
    <QelCard
      header="vandrel.app.time.admin.stage.header.title"
      description={
        total > 0
          ? text('vandrel.app.time.admin.tasks.count', total)
          : 'vandrel.app.time.admin.tasks.none'
      }
      actions={
        <QelAppButton
          app="TAA_ADMIN_TASKS"
          from="vandrel.app.time.admin.tasks.back"
          kind="tertiary"
          text="vandrel.app.time.admin.tasks.all"
        />
      }
    >
      <QelCardList>
        {rows.slice(0, shownAtOnce).map(({ list, row, index }) => (
          <QelRow
            key={row.key}
            autoId={`${rowIds[list.name]}${index}`}
            onOpen={() => inbox.openDrawer(list, row, index)}
          >
            <TaskRow row={row} />
          </QelRow>
        ))}
      </QelCardList>
    </QelCard>
  );
});
