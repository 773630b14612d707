import '../shared/lead.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { sortBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { TAX_TASKS_CHANGED, taxCenter } from '../shared/client';
import type { WorkerWithoutCode } from '../shared/records';
import { type StepProps, useGuide } from './codes-guide';
import { keyOf, nameOf } from './entry';
import { ids } from './ids';
import type { Key } from './texts/en';

/** Shows the job as well, because workers with the same job get the same code. */
const NameAndJob = ({ row }: { row: WorkerWithoutCode }) => (
  <span className="taxes-codes-worker">
    {nameOf(row)}
    {row.jobTitle && <small>{row.jobTitle}</small>}
  </span>
);

const workerList = (canGiveCodes: boolean) =>
  list<WorkerWithoutCode>()({
    key: keyOf,
    // Sorted by id first, so that people with the same name are listed in this order. Those without
    // an id come last.
    load: async (company) => {
      const workers = await taxCenter.withoutCode({ caid: company.caid });
      return sortBy(workers, [({ employeeId }) => !employeeId, 'employeeId']);
    },
    columns: {
      name: {
        text: 'taxes.codes.name',
        value: nameOf,
        draw: NameAndJob,
        sort: 'asc',
        search: true,
      },
      employeeId: { text: 'taxes.codes.id', sort: 'asc', search: true },
      registration: {
        text: 'taxes.codes.registration',
        value: ({ workerSOCCode: { state, regId } }) => state ?? regId,
        sort: 'asc',
        search: true,
      },
    },
    sortedBy: 'name',
    ...(canGiveCodes && { select: 'many' }),
    remember: 'taxes.codes',
    follows: TAX_TASKS_CHANGED,
  });

export const WorkerList = observer(function WorkerList({ canGiveCodes }: StepProps) {
  const text = useText<Key>();
  const guide = useGuide();
  const workers = useController(() => workerList(canGiveCodes));
  return (
    <>
      {guide.givenCount > 0 && (
        <QelAlert
          status="SUCCESS"
          header={text('taxes.codes.given', guide.givenCount)}
          onDismiss={guide.dismissGivenMessage}
        />
      )}
      <p className="taxes-lead">
        {text(canGiveCodes ? 'taxes.codes.why' : 'taxes.codes.onlyLook')}
      </p>
      <QelList
        list={workers}
        label="taxes.codes.title"
        autoId={ids.workers}
        ids={{
          headPart: (column, part) =>
            `${ids.workers}.${column.toLowerCase()}Column${part === 'Arrow' ? 'Glyph' : part}`,
        }}
        empty={
          <QelEmptyStateMessage
            icon="control-checkmark"
            title="taxes.codes.none"
            description="taxes.codes.noneText"
          />
        }
        actions={
          <QelButton
            kind="primary"
            text="taxes.codes.give"
            loading={guide.steps.isBusy}
            onClick={() => void guide.begin(workers.selected)}
          />
        }
      />
    </>
  );
});
