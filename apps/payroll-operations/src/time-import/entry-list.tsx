import { useController } from '@vandrel/framework/controller';
import { QelList } from '@vandrel/framework/kit/list';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { list } from '@vandrel/framework/list';
import { figureText } from '@vandrel/framework/money';
import { decimalToMinute } from '@vandrel/payroll/figures';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { isSalaried, totalOf } from './hours';
import type { Entry, ImportController } from './import-controller';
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

function statusOf({ state, faults, value }: Entry): keyof typeof statuses {
  if (faults.length > 0) return 'faulty';
  return state === 'open' && isSalaried(value) ? 'noted' : state;
}

const Status = observer(function Status({ row }: { row: Entry }) {
  const [statusType, text] = statuses[statusOf(row)];
  return <QelStatusIndicator {...{ statusType, text }} />;
});

const entries = (hours: ImportController, rows: () => readonly Entry[]) =>
  list<Entry>()({
    key: ({ key }) => key,
    of: rows,
    load: async (some: readonly Entry[]) => some,
    columns: {
      name: {
        text: 'timeImport.column.name',
        value: ({ value }) => value.worker?.workerName ?? value.writtenName,
        sort: 'asc',
        search: true,
      },
      number: { text: 'timeImport.column.number', value: ({ value }) => value.worker?.refNbr, search: true, phone: false },
      hours: {
        text: 'timeImport.review.hours',
        align: 'end',
        value: ({ value }) => {
          const total = totalOf(hours.named(value), 'HOURS');
          return hours.props.hasMinutesTimePreference ? decimalToMinute(total.toString()) : figureText(total);
        },
      },
      amounts: {
        text: 'timeImport.review.amounts',
        money: true,
        phone: false,
        value: ({ value }) => totalOf(hours.named(value), 'AMOUNT').asNumber() || undefined,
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
  rows(): readonly Entry[];
  empty?: ReactNode;
}

/** A press on somebody opens what the file has for them. */
export function EntryList({ hours, rows, empty }: EntryListProps) {
  const shown = useController(() => entries(hours, rows));
  const rowIds = { row: (index: number) => `${ids}.datareview.entry.${index}` };
  return <QelList list={shown} label="timeImport.review.entries" empty={empty} ids={rowIds} onOpen={hours.edit} />;
}
