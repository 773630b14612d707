import type { Day } from '@vandrel/core/day';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { useText } from '@vandrel/framework/locale';
import type { ColleaguesShift } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import { useState } from 'react';
import { ShiftName, ShiftPlace } from './shift-lines';
import type { Key } from './texts/en';

export interface AskChoice {
  /** To the manager. */
  Note: string;
}
interface AskData {
  shift: ColleaguesShift;
  preference: TimePreference | undefined;
  day: Day;
}
const form = 'requestScheduledShiftForm';

/** Somebody would like to take over a shift. */
export function AskDialog({ data: { shift, preference, day }, hide, cancel }: DialogProps<AskData, AskChoice>) {
  const text = useText<Key>();
  const dates = useDates();
  const [note, setNote] = useState('');
  const actions = (
    <>
      <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => cancel()} />
      <QelButton kind="primary" type="submit" form={form} text="app.time.schedule.askSend" autoId="requestScheduledShift.request" />
    </>
  );
  return (
    <DialogFrame title={text('app.time.schedule.askTitle')} actions={actions} autoId="requestScheduledShift">
      <QelForm id={form} onSubmit={() => hide({ Note: note.trim() })}>
        <div>
          <ShiftName shift={shift} />
          <div>{dates.day(day, 'weekday')}</div>
          <ShiftPlace shift={shift} preference={preference} />
        </div>
        <p>{text('app.time.schedule.askText')}</p>
        <QelField name="note" rows={2} label={text('app.time.schedule.offerNote')} value={note} onChange={setNote} />
      </QelForm>
    </DialogFrame>
  );
}
