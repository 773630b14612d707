import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { AdminShift, TimeCardDay } from '@vandrel/time/admin-time-card';
import { dayIn } from '@vandrel/time/clock';
import { longestNote, notePattern } from '@vandrel/time/timesheets';
import { observer } from 'mobx-react-lite';
import { useEntryNameFormatter } from '../entry-name';
import type { Key } from '../texts/en';
import type { OpenTimeCard } from './card-context';
import { changeFromDialog, currentCardDayOf, currentEntryOf, hasAnyOf } from './change-card';

const textPrefix = 'vandrel.app.time.card.delete';

/** One entry, or all entries of a day if `entry` is missing. */
export interface EntryOrDay {
  context: OpenTimeCard;
  day: TimeCardDay;
  entry?: AdminShift;
}

/** Returns each punch id once. A punch can end one entry and begin the next. */
const punchIdsOf = (entries: readonly AdminShift[]): number[] => [
  ...new Set(
    entries
      .flatMap(({ TimeSlicePreIDIn, TimeSlicePreIDOut }) => [TimeSlicePreIDIn, TimeSlicePreIDOut])
      .filter((id) => id > 0),
  ),
];

/** Returns true if something was deleted. */
export const askToDelete = async (data: EntryOrDay): Promise<boolean> =>
  (await openDialog(DeleteDialog, data, { variant: 'danger', width: 440 })) === true;

/** Returns the day and the entry as the card has them now. */
export const currentEntryOrDay = ({ context, day, entry }: EntryOrDay) => ({
  day: currentCardDayOf(context, day),
  entry: entry && currentEntryOf(context, entry),
});

const deleteForm = ({ data, hide }: DialogProps<EntryOrDay, true>) =>
  new EditForm({
    start: { note: '' },
    save: async ({ note }) => {
      const { context } = data;
      const { day, entry } = currentEntryOrDay(data);
      const entries = entry ? [entry] : day.TimeCardShiftDetails;
      const change = {
        UserID: context.person.UserID,
        HashCode: (entry ?? day).HashCode,
        TimeSlicePreIDs: punchIdsOf(entries),
        MgrNote: note.trim(),
        Kind: entry ? 'Entry' : 'Day',
      } as const;
      await changeFromDialog(context, {
        seenRecord: entry ?? day,
        send: () => context.account.call('ADMIN.TIMECARD.DELETE_PUNCHES', change),
        isSaved: async () => context.card !== undefined && !hasAnyOf(context.card, entries),
      });
      hide(true);
    },
    toast: `${textPrefix}.done`,
  });

const DeleteDialog = observer(function DeleteDialog(props: DialogProps<EntryOrDay, true>) {
  const text = useText<Key>();
  const dates = useDates();
  const { context } = props.data;
  const { day, entry } = currentEntryOrDay(props.data);
  const nameOf = useEntryNameFormatter(context.preference);
  const edit = useController(() => deleteForm(props));
  const date = dates.day(dayIn(day.ApplyToDate), 'weekday');
  return (
    <EditDialog
      edit={edit}
      title={entry ? text(`${textPrefix}.entry`, nameOf(entry)) : text(`${textPrefix}.day`, date)}
      save="qel.core.label.delete"
      autoId="timeCard.delete"
      onCancel={props.cancel}
    >
      {() => (
        <>
          <p>
            {entry
              ? text(`${textPrefix}.entryText`, date)
              : text(`${textPrefix}.dayText`, day.TimeCardShiftDetails.length)}
          </p>
          <QelField
            {...edit.field('note')}
            label={`${textPrefix}.note`}
            required={context.rights.isNoteRequired}
            error="vandrel.app.time.card.entry.fault.note"
          >
            {(control) => <input {...control} maxLength={longestNote} pattern={notePattern} />}
          </QelField>
        </>
      )}
    </EditDialog>
  );
});
