import '../tasks/tasks.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { observer } from 'mobx-react-lite';
import { openStage } from '../open-stage';
import { Inbox, rowIds } from '../tasks/inbox';
import type { TaskList } from '../tasks/task-list';
import { TaskRow } from '../tasks/task-row';
import type { Key } from '../tasks/texts/en';
import type { Key as StageKey } from './texts/en';

const stage = 'vandrel.app.time.admin.stage';

export const AdminTasksStage = observer(function AdminTasksStage() {
  const text = useText<Key | StageKey>();
  useSubappRegistration();
  const inbox = useController(() => new Inbox());
  const overview = { title: text('app.time.shared.title.timeAndAttendance'), open: openStage };
  return (
    <div id="SubApp_TimeAppAdmin" className="time-inbox">
      <QelUnifiedHeader
        titleKey={`${stage}.header.title`}
        autoId={`${stage}.header`}
        breadcrumb={
          <QelBackLink otherwise={overview} autoId={`${stage}.header.breadcrumb.title`} />
        }
      />
      {inbox.isEmpty ? (
        <QelEmptyStateMessage
          title="vandrel.app.time.admin.tasks.none"
          description="vandrel.app.time.admin.tasks.none.text"
          autoId={`${stage}.component.admintaskgrid`}
        />
      ) : (
        <div className="time-tasks" data-vndlautoid={`${stage}.component.admintaskgrid`}>
          <Tasks inbox={inbox} list={inbox.approvals} />
          <Tasks inbox={inbox} list={inbox.actionItems} />
        </div>
      )}
    </div>
  );
});

const Tasks = observer(function Tasks({ inbox, list }: { inbox: Inbox; list: TaskList }) {
  const text = useText<Key>();
  const { name, load, total, isLoadingMore } = list;
  return (
    <QelCard
      header={`vandrel.app.time.admin.hub.tasks.${name}` satisfies Key}
      description={total > 0 && text('vandrel.app.time.admin.tasks.count', total)}
    >
      <QelLoad
        load={load}
        header="vandrel.app.time.admin.tasks.failed"
        skeleton={<QelSkeleton autoId={`${stage}.progress.indicator`} />}
      >
        {({ rows, hasMore }) => (
          <>
            {rows.length === 0 && (
              <QelEmptyStateMessage title="vandrel.app.time.admin.tasks.noneHere" />
            )}
            <QelCardList>
              {rows.map((row, index) => (
                <QelRow
                  key={row.key}
                  autoId={`${rowIds[name]}${index}`}
                  onOpen={() => inbox.openDrawer(list, row, index)}
                >
                  <TaskRow row={row} />
                </QelRow>
              ))}
            </QelCardList>
            {hasMore && (
              <QelButton
                text="qel.core.pages.more"
                loading={isLoadingMore}
                autoId={`tasks.${name}.more`}
                onClick={() => void inbox.loadMore(list)}
              />
            )}
          </>
        )}
      </QelLoad>
    </QelCard>
  );
});
