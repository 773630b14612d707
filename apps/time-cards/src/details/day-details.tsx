import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import type { AdminShift } from '@vandrel/time/admin-time-card';
import type { TimePreference } from '@vandrel/time/records';
import { EntryFacts, ExceptionsFact } from './entry-facts';
import { useEntryNameFormatter } from './entry-name';
import { type EntryRecord, type ExceptionRecord, useEntryRecordMapper } from './entry-record';
import type { Key } from './texts/en';

type Entry = AdminShift | EntryRecord;
export interface DayDetails {
  /** The name of the day or the entry. */
  title: string;
  entries: readonly Entry[];
  forecasted?: readonly Entry[];
  /** The exceptions of the day itself, not of its entries. */
  exceptions?: readonly ExceptionRecord[] | null;
  preference: TimePreference;
  showsRates: boolean;
}

export const showDayDetails = (data: DayDetails): Promise<unknown> =>
  openDialog(DayDetailsDialog, data, { width: 560, showClose: true });

function DayDetailsDialog({
  data: { title, entries, forecasted = [], exceptions, preference, showsRates },
}: DialogProps<DayDetails>) {
  const text = useText<Key>();
  const nameOf = useEntryNameFormatter(preference);
  const recordOf = useEntryRecordMapper(preference);
  const namedRecords = [...entries, ...forecasted].map((entry) =>
    'TimeSlicePostID' in entry
      ? { name: nameOf(entry), record: recordOf(entry) }
      : {
          name: [entry.typeName, entry.shiftActualDateTimeIn].filter(Boolean).join(', '),
          record: entry,
        },
  );
  return (
    <DialogFrame title={title} testId="vandrel.app.time.timecarddetails.additionaldaydetails">
      {exceptions && exceptions.length > 0 && (
        <Facts className="card-facts">
          <ExceptionsFact exceptions={exceptions} />
        </Facts>
      )}
      {namedRecords.length === 0 && <p>{text('vandrel.app.time.card.day.empty')}</p>}
      {namedRecords.map(({ name, record }, index) => (
        <section key={record.timeSlicePostID} className="card-details">
          {namedRecords.length > 1 && <h3>{name}</h3>}
          <EntryFacts
            entry={record}
            preference={preference}
            index={index}
            showsRates={showsRates}
          />
        </section>
      ))}
    </DialogFrame>
  );
}
