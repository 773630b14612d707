import { type DialogProps, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import type { AdminShift } from '@vandrel/time/admin-time-card';
import type { TimePreference } from '@vandrel/time/records';
import { EntryFacts } from './entry-facts';
import { useEntryName } from './entry-name';
import type { Key } from './texts/en';

export interface DayDetails {
  /** The day, or the entry, by its name. */
  title: string;
  entries: readonly AdminShift[];
  forecasted?: readonly AdminShift[];
  preference: TimePreference;
}

export const showDayDetails = (data: DayDetails): Promise<unknown> =>
  inject(IVandrelDialogService).open({ view: DayDetailsDialog, data, width: 560, showClose: true, closeByEscape: true }).closePromise;

/** All that is known of some entries. */
function DayDetailsDialog({ data: { title, entries, forecasted = [], preference } }: DialogProps<DayDetails>) {
  const text = useText<Key>();
  const name = useEntryName(preference);
  return (
    <DialogFrame title={title} testId="vandrel.app.time.timecarddetails.additionaldaydetails">
      {entries.length + forecasted.length === 0 && <p>{text('vandrel.app.time.card.day.empty')}</p>}
      {[...entries, ...forecasted].map((entry, index) => (
        <section key={entry.TimeSlicePostID} className="card-details">
          {entries.length + forecasted.length > 1 && <h3>{name(entry)}</h3>}
          <EntryFacts entry={entry} preference={preference} index={index} />
        </section>
      ))}
    </DialogFrame>
  );
}
