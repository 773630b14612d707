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
import { TAX_TASKS, taxCenter } from '../shared/client';
import type { WorkerWithoutCode } from '../shared/records';
import { type StepProps, useGuide } from './codes-guide';
import { keyOf, nameOf } from './entry';
import { ids } from './ids';
import type { Key } from './texts/en';

/** Those who do the same work get the same code. */
const NameAndJob = ({ row }: { row: WorkerWithoutCode }) => (
  <span className="taxes-codes-worker">
    {nameOf(row)}
    {row.jobTitle && <small>{row.jobTitle}</small>}
  </span>
);

const workerList = (mayGive: boolean) =>
  list<WorkerWithoutCode>()({
    key: keyOf,
    // Of those with the same name, whoever has an id comes first.
    load: async (company) => sortBy(await taxCenter.withoutCode({ caid: company.caid }), [({ employeeId }) => !employeeId, 'employeeId']),
    columns: {
      name: { text: 'taxes.codes.name', value: nameOf, draw: NameAndJob, sort: 'asc', search: true },
      employeeId: { text: 'taxes.codes.id', sort: 'asc', search: true },
      registration: {
        text: 'taxes.codes.registration',
        value: ({ workerSOCCode: { state, regId } }) => state ?? regId,
        sort: 'asc',
        search: true,
      },
    },
    sorted: 'name',
    ...(mayGive && { select: 'many' }),
    remember: 'taxes.codes',
    follows: TAX_TASKS,
  });

export const WorkerList = observer(function WorkerList({ mayGive }: StepProps) {
  const text = useText<Key>();
  const guide = useGuide();
  const workers = useController(() => workerList(mayGive));
  return (
    <>
      {guide.given > 0 && <QelAlert status="SUCCESS" header={text('taxes.codes.given', guide.given)} onDismiss={guide.dismissGiven} />}
      <p className="taxes-lead">{text(mayGive ? 'taxes.codes.why' : 'taxes.codes.onlyLook')}</p>
      <QelList
        list={workers}
        label="taxes.codes.title"
        autoId={ids.workers}
        ids={{ headPart: (column, part) => `${ids.workers}.${column.toLowerCase()}Column${part === 'Arrow' ? 'Glyph' : part}` }}
        empty={<QelEmptyStateMessage icon="control-checkmark" title="taxes.codes.none" description="taxes.codes.noneText" />}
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
