import { useController } from '@vandrel/framework/controller';
import { QelList } from '@vandrel/framework/kit/list';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import type { ImportPreviewCheck } from '@vandrel/payroll/records';
import { mapValues } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { differingNameInFile, isSalaried } from './hours';
import type { ImportController, ImportEntry } from './import-controller';
import { ids } from './modal';
import type { Key } from './texts/en';

const statuses = {
  faulty: { type: 'ERROR', text: 'timeImport.status.faulty' },
  open: { type: 'SUCCESS', text: 'timeImport.status.open' },
  noted: { type: 'INFORMATION', text: 'timeImport.status.noted' },
  leftOut: { type: 'NONE', text: 'timeImport.status.leftOut' },
  sent: { type: 'WARNING', text: 'timeImport.status.sent' },
  saved: { type: 'SUCCESS', text: 'timeImport.status.saved' },
} as const satisfies Record<string, { type: string; text: Key }>;

function statusOf({ state, faults, value }: ImportEntry): keyof typeof statuses {
  if (faults.length > 0) return 'faulty';
  return state === 'open' && isSalaried(value) ? 'noted' : state;
}

/** Shows the entry's status and its first error, so that the user doesn't have to open it. */
const Status = observer(function Status({ row }: { row: ImportEntry }) {
  const text = useText();
  const status = statuses[statusOf(row)];
  const [fault] = row.faults;
  return (
    <>
      <QelStatusIndicator statusType={status.type} text={status.text} />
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

const entryListOf = (controller: ImportController, rows: () => readonly ImportEntry[]) =>
  list<ImportEntry>()({
    key: ({ key }) => key,
    subject: rows,
    load: async (entries: readonly ImportEntry[]) => entries,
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
        value: ({ value }) => controller.hoursText(controller.totalIn(value, 'HOURS')),
      },
      amounts: {
        text: 'timeImport.review.amounts',
        money: true,
        phone: false,
        value: ({ value }) => controller.totalIn(value, 'AMOUNT').asNumber() || undefined,
      },
      status: {
        text: 'timeImport.column.status',
        value: (row) => statusOf(row),
        texts: mapValues(statuses, ({ text }) => text),
        draw: Status,
        sort: 'asc',
      },
    },
  });

interface EntryListProps {
  controller: ImportController;
  rows(): readonly ImportEntry[];
  empty?: ReactNode;
}

/** A click on an employee opens their hours from the file. */
export function EntryList({ controller, rows, empty }: EntryListProps) {
  const list = useController(() => entryListOf(controller, rows));
  const rowIds = { row: (index: number) => `${ids}.datareview.entry.${index}` };
  return (
    <QelList
      list={list}
      label="timeImport.review.entries"
      empty={empty}
      ids={rowIds}
      onOpen={controller.edit}
    />
  );
}
