import { today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { list } from '@vandrel/framework/list';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { sortBy } from 'es-toolkit';
import { ERRANDS, type Errand, errandService } from './errand-service';

const errandList = () =>
  list<Errand>()({
    key: ({ id }) => id,
    // Open errands come first, sorted by day. Completed ones come last.
    load: async ({ caid }) => sortBy(await errandService.all({ caid }), ['done', 'due']),
    columns: {
      title: { text: 'errands.field.title', sort: 'asc' },
      due: { text: 'errands.field.due', date: 'medium', sort: 'asc' },
      assignee: {
        text: 'errands.field.assignee',
        value: ({ assignee }) => assignee?.name,
        sort: 'asc',
      },
      status: { text: 'errands.status', draw: Status },
    },
    follows: ERRANDS,
  });

const openErrand = (errand?: Errand) => openDrawer('vandrel.app.errands.drawer.errand', { errand });

export function ErrandList() {
  // The portal waits for this call before it shows the application.
  useSubappRegistration();
  const errands = useController(errandList);
  return (
    <>
      <QelUnifiedHeader
        titleKey="errands.title"
        actions={<QelButton kind="primary" text="errands.add" onClick={() => openErrand()} />}
      />
      <QelList
        list={errands}
        label="errands.title"
        onOpen={openErrand}
        empty={<QelEmptyStateMessage title="errands.emptyTitle" description="errands.emptyText" />}
      />
    </>
  );
}

function Status({ row: { done, due } }: { row: Errand }) {
  if (done) return <QelStatusIndicator statusType="SUCCESS" text="errands.done" />;
  return due < today() && <QelStatusIndicator statusType="ERROR" text="errands.overdue" />;
}
