import type { Day } from '@vandrel/core/day';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { useText } from '@vandrel/framework/locale';
import { displayTime } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import type { UpcomingShift } from '@vandrel/time/schedules';
import { useState } from 'react';
import type { Key } from './texts/en';

export interface OfferChoice {
  ShiftsToPost: true;
  /** Their schedules’ ids. */
  SelectedShifts: readonly number[];
  /** To the manager. */
  Note: string;
}
interface OfferData {
  SchedulesList: readonly UpcomingShift[];
  UserPreference: TimePreference;
  SelectedDate: Day;
}
const form = 'postScheduledShiftsForm';

/** Which shifts of a day somebody would give away. */
export function OfferDialog({ data, hide, cancel }: DialogProps<OfferData, OfferChoice>) {
  const { SchedulesList, UserPreference, SelectedDate } = data;
  const text = useText<Key>();
  const dates = useDates();
  const [chosen, setChosen] = useState<readonly number[]>(SchedulesList.map(({ ScheduleID }) => ScheduleID));
  const [note, setNote] = useState('');
  const times = ({ StartTime, EndTime }: UpcomingShift) =>
    `${displayTime(StartTime, UserPreference)} – ${displayTime(EndTime, UserPreference)}`;
  const [first, ...others] = SchedulesList;
  const actions = (
    <>
      <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => cancel()} />
      <QelButton
        kind="primary"
        type="submit"
        form={form}
        text={chosen.length > 1 ? 'app.time.schedule.offerSeveral' : 'app.time.schedule.offerOne'}
        disabled={chosen.length === 0}
        autoId="postScheduledShifts.post"
      />
    </>
  );
  return (
    <DialogFrame title={text('app.time.schedule.offerTitle')} actions={actions} autoId="postScheduledShifts">
      <QelForm id={form} onSubmit={() => hide({ ShiftsToPost: true, SelectedShifts: chosen, Note: note.trim() })}>
        <p>
          <strong>{dates.day(SelectedDate, 'weekday')}</strong>
          {first && others.length === 0 && `, ${times(first)}`}
          <br />
          {text('app.time.schedule.offerText')}
        </p>
        {others.length > 0 && (
          <fieldset className="schedule-choices">
            <legend>{text('app.time.schedule.offerWhich')}</legend>
            {SchedulesList.map((shift) => (
              <QelCheck
                key={shift.ScheduleID}
                name={`${shift.ScheduleID}`}
                label={times(shift)}
                value={chosen.includes(shift.ScheduleID)}
                onChange={(isIn) => setChosen(isIn ? [...chosen, shift.ScheduleID] : chosen.filter((id) => id !== shift.ScheduleID))}
              />
            ))}
          </fieldset>
        )}
        <QelField name="note" rows={2} label={text('app.time.schedule.offerNote')} value={note} onChange={setNote} />
      </QelForm>
    </DialogFrame>
  );
}
