import { useController } from '@vandrel/framework/controller';
import { QelList } from '@vandrel/framework/kit/list';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import type { ImportPreviewCheck } from '@vandrel/payroll/records';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { differingNameInFile, isSalaried, totalOf } from './hours';
import type { ImportController, ImportEntry } from './import-controller';
import { ids } from './modal';
import type { Key } from './texts/en';

const statuses = {
  faulty: ['ERROR', 'timeImport.status.faulty'],
  open: ['SUCCESS', 'timeImport.status.open'],
  noted: ['INFORMATION', 'timeImport.status.noted'],
  leftOut: ['NONE', 'timeImport.status.leftOut'],
  sent: ['WARNING', 'timeImport.status.sent'],
  saved: ['SUCCESS', 'timeImport.status.saved'],
} as const satisfies Record<string, readonly [string, Key]>;

function statusOf({ state, faults, value }: ImportEntry): keyof typeof statuses {
  if (faults.length > 0) return 'faulty';
  return state === 'open' && isSalaried(value) ? 'noted' : state;
}

/** Shows the entry's status and its first error, so that the user doesn't have to open it. */
const Status = observer(function Status({ row }: { row: ImportEntry }) {
  const text = useText();
  const [statusType, status] = statuses[statusOf(row)];
  const [fault] = row.faults;
  return (
    <>
      <QelStatusIndicator statusType={statusType} text={status} />
      {fault && (
        <small className="time-import-note">{text(fault.text, ...(fault.args ?? []))}</small>
      )}
    </>
  );
});

/**
 * Also shows the name in the file if it differs, as the employee number in the file may be wrong.
 */
const Name = observer(function Name({ row: { value } }: { row: ImportEntry }) {
  const text = useText<Key>();
  const otherName = differingNameInFile(value);
  return (
    <>
      <span className="qel-list-name">{nameOf(value)}</span>
      {otherName && (
        <small className="time-import-note">
          {text('timeImport.editEntry.written', otherName)}
        </small>
      )}
    </>
  );
});

const nameOf = ({ worker, writtenName }: ImportPreviewCheck) => worker?.workerName ?? writtenName;

const entries = (hours: ImportController, rows: () => readonly ImportEntry[]) =>
  list<ImportEntry>()({
    key: ({ key }) => key,
    subject: rows,
    load: async (some: readonly ImportEntry[]) => some,
    columns: {
      name: {
        text: 'timeImport.column.name',
        value: ({ value }) => nameOf(value),
        draw: Name,
        sort: 'asc',
        search: true,
      },
      number: {
        text: 'timeImport.column.number',
        value: ({ value }) => value.worker?.refNbr,
        search: true,
        phone: false,
      },
      hours: {
        text: 'timeImport.review.hours',
        align: 'end',
        value: ({ value }) => hours.hoursText(totalOf(hours.withCompanyEarnings(value), 'HOURS')),
      },
      amounts: {
        text: 'timeImport.review.amounts',
        money: true,
        phone: false,
        value: ({ value }) =>
          totalOf(hours.withCompanyEarnings(value), 'AMOUNT').asNumber() || undefined,
      },
      status: {
        text: 'timeImport.column.status',
        value: (row) => statusOf(row),
        texts: Object.fromEntries(Object.entries(statuses).map(([id, [, text]]) => [id, text])),
        draw: Status,
        sort: 'asc',
      },
    },
  });

interface EntryListProps {
  hours: ImportController;
  rows(): readonly ImportEntry[];
  empty?: ReactNode;
}

/** A click on an employee opens their hours from the file. */
export function EntryList({ hours, rows, empty }: EntryListProps) {
  const shown = useController(() => entries(hours, rows));
  const rowIds = { row: (index: number) => `${ids}.datareview.entry.${index}` };
  return (
    <QelList
      list={shown}
      label="timeImport.review.entries"
      empty={empty}
      ids={rowIds}
      onOpen={hours.edit}
    />
  );
}
