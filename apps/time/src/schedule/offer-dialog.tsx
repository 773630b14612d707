import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { displayTimes } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import type { UpcomingShift } from '@vandrel/time/schedules';
import { observer } from 'mobx-react-lite';
import type { Key } from './texts/en';

export interface OfferChoice {
  ShiftsToPost: true;
  /** The schedule ids of the chosen shifts. */
  SelectedShifts: readonly number[];
  /** A note to the manager. */
  Note: string;
}
interface OfferData {
  SchedulesList: readonly UpcomingShift[];
  UserPreference: TimePreference;
  SelectedDate: Day;
}

const offerForm = ({ data, hide }: DialogProps<OfferData, OfferChoice>) =>
  new EditForm({
    start: { chosenIds: data.SchedulesList.map(({ ScheduleID }) => ScheduleID), note: '' },
    save: ({ chosenIds, note }) =>
      hide({ ShiftsToPost: true, SelectedShifts: chosenIds, Note: note.trim() }),
  });

/** Chooses the shifts of a day that the user wants to offer to colleagues. */
export const OfferDialog = observer(function OfferDialog(
  props: DialogProps<OfferData, OfferChoice>,
) {
  const text = useText<Key>();
  const dates = useDates();
  const edit = useController(() => offerForm(props));
  const { SchedulesList, UserPreference, SelectedDate } = props.data;
  const timesText = ({ StartTime, EndTime }: UpcomingShift) =>
    displayTimes(StartTime, EndTime, UserPreference);
  const [onlyShift] = SchedulesList.length === 1 ? SchedulesList : [];
  const { chosenIds } = edit.value;
  return (
    <EditDialog
      edit={edit}
      title="app.time.schedule.offerTitle"
      save={chosenIds.length > 1 ? 'app.time.schedule.offerSeveral' : 'app.time.schedule.offerOne'}
      canSave={chosenIds.length > 0}
      autoId="postScheduledShifts"
      onCancel={props.cancel}
    >
      {() => (
        <>
          <p>
            <strong>{dates.day(SelectedDate, 'weekday')}</strong>
            {onlyShift && `, ${timesText(onlyShift)}`}
            <br />
            {text('app.time.schedule.offerText')}
          </p>
          {SchedulesList.length > 1 && (
            <fieldset>
              <legend>{text('app.time.schedule.offerWhich')}</legend>
              {SchedulesList.map((shift) => (
                <QelCheck
                  key={shift.ScheduleID}
                  {...edit.member('chosenIds', shift.ScheduleID)}
                  label={timesText(shift)}
                />
              ))}
            </fieldset>
          )}
          <QelField {...edit.field('note')} rows={2} label="app.time.schedule.offerNote" />
        </>
      )}
    </EditDialog>
  );
});
