import { useController } from '@vandrel/framework/controller';
import { type DialogProps, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { inject } from '@vandrel/framework/injector';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { dayIn, startOf } from '@vandrel/time/clock';
import { CheckedInput } from '../../person-records/checked-input';
import { useEntryName } from '../entry-name';
import type { Key } from '../texts/en';
import { changeCard } from './change-card';
import type { Deletion } from './delete-dialog';
import { type MoveFault, moveFault, moveText } from './move';

const own = 'vandrel.app.time.card.move';
const faults: Readonly<Record<MoveFault, Key>> = {
  missing: `${own}.fault.missing`,
  past: `${own}.fault.past`,
  future: `${own}.fault.future`,
  closed: `${own}.fault.closed`,
  locked: `${own}.fault.locked`,
};

/** One entry, or all of a day, to another day. */
export async function askToMove(data: Deletion): Promise<void> {
  const dialog = inject(IVandrelDialogService).open({ view: MoveDialog, data, width: 440, closeByEscape: true });
  await dialog.closePromise;
}

const move = ({ data: { context, day, entry }, hide }: DialogProps<Deletion, true>) =>
  new EditForm({
    start: { to: '' },
    save: async ({ to }) => {
      const { account, person } = context;
      await changeCard(context, () =>
        account.call('ADMIN.TIMECARD.MOVE_ENTRIES', {
          UserID: person.UserID,
          HashCode: (entry ?? day).HashCode,
          TimeSlicePostIDs: (entry ? [entry] : day.TimeCardShiftDetails).map(({ TimeSlicePostID }) => TimeSlicePostID),
          FromDate: day.ApplyToDate,
          ToDate: startOf(to),
          Kind: entry ? 'Entry' : 'Day',
        }),
      );
      hide(true);
    },
    toast: `${own}.done` satisfies Key,
  });

function MoveDialog(props: DialogProps<Deletion, true>) {
  const text = useText<Key>();
  const dates = useDates();
  const { context, day, entry } = props.data;
  const nameOf = useEntryName(context.preference);
  const edit = useController(() => move(props));
  const from = dayIn(day.ApplyToDate);
  const name = (one: string) => dates.day(one, 'shortWeekday');
  return (
    <EditDialog
      edit={edit}
      title={entry ? text(`${own}.entry`, nameOf(entry)) : text(`${own}.day`, name(from))}
      save={text(`${own}.save`)}
      autoId="timeCard.move"
      onCancel={props.cancel}
    >
      {({ to }) => {
        const fault = moveFault(to, from, context.card ?? {}, context.rights.canEditLocked);
        const said = () => {
          const [what, args] = moveText(entry ? [entry] : day.TimeCardShiftDetails, !entry, from, to, name);
          return text(what, ...args);
        };
        return (
          <>
            <QelField {...edit.field('to')} label={text(`${own}.to`)} required error={text(faults[fault ?? 'missing'])}>
              {(control) => <CheckedInput {...control} type="date" isWrong={fault !== undefined} />}
            </QelField>
            {!fault && <p role="status">{said()}</p>}
          </>
        );
      }}
    </EditDialog>
  );
}
