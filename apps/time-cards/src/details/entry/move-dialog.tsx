import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { dayIn, dayStartWallClock } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import { useEntryNameFormatter } from '../entry-name';
import { readCard } from '../read-card';
import type { Key } from '../texts/en';
import { changeFromDialog, hasAnyOf } from './change-card';
import { currentEntryOrDay, type EntryOrDay } from './delete-dialog';
import { dayMoveText, entryMoveText, moveFault } from './move';

const textPrefix = 'vandrel.app.time.card.move';

export const askToMove = (data: EntryOrDay) => openDialog(MoveDialog, data, { width: 440 });

const moveForm = ({ data, hide }: DialogProps<EntryOrDay, true>) =>
  new EditForm({
    start: { to: '' },
    save: async ({ to }) => {
      const { context } = data;
      const { account, person } = context;
      const { day, entry } = currentEntryOrDay(data);
      const entries = entry ? [entry] : day.TimeCardShiftDetails;
      const change = {
        UserID: person.UserID,
        HashCode: (entry ?? day).HashCode,
        TimeSlicePostIDs: entries.map(({ TimeSlicePostID }) => TimeSlicePostID),
        FromDate: day.ApplyToDate,
        ToDate: dayStartWallClock(to),
        Kind: entry ? 'Entry' : 'Day',
      } as const;
      await changeFromDialog(context, {
        seenRecord: entry ?? day,
        send: () => account.call('ADMIN.TIMECARD.MOVE_ENTRIES', change),
        isSaved: async () => {
          const card = await readCard(account, person.UserID, { from: to, to });
          return hasAnyOf(card, entries);
        },
      });
      hide(true);
    },
    toast: `${textPrefix}.done`,
  });

const MoveDialog = observer(function MoveDialog(props: DialogProps<EntryOrDay, true>) {
  const text = useText<Key>();
  const dates = useDates();
  const { context } = props.data;
  const { day, entry } = currentEntryOrDay(props.data);
  const nameOf = useEntryNameFormatter(context.preference);
  const edit = useController(() => moveForm(props));
  const from = dayIn(day.ApplyToDate);
  const dayName = (one: string) => dates.day(one, 'shortWeekday');
  return (
    <EditDialog
      edit={edit}
      title={
        entry
          ? text(`${textPrefix}.entry`, nameOf(entry))
          : text(`${textPrefix}.day`, dayName(from))
      }
      save={`${textPrefix}.save`}
      autoId="timeCard.move"
      onCancel={props.cancel}
    >
      {({ to }) => {
        const fault = moveFault(to, from, context.card ?? {}, context.rights.canEditLocked);
        const explanation = () => {
          const move = { from, to, dayName };
          const { key, args } = entry
            ? entryMoveText(entry, move)
            : dayMoveText(day.TimeCardShiftDetails, move);
          return text(key, ...args);
        };
        return (
          <>
            <QelField
              {...edit.field('to')}
              label={`${textPrefix}.to`}
              required
              error={`${textPrefix}.fault.${fault ?? 'missing'}` satisfies Key}
              isWrong={fault !== undefined}
              type="date"
            />
            {!fault && <p role="status">{explanation()}</p>}
          </>
        );
      }}
    </EditDialog>
  );
});
