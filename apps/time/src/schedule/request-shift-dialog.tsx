import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { ColleaguesShift } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import { ShiftOwnerName, ShiftTimeAndPlace } from './shift-lines';
import type { Key } from './texts/en';

interface RequestShiftChoice {
  /** A note to the manager. */
  Note: string;
}
interface RequestShiftData {
  shift: ColleaguesShift;
  preference: TimePreference | undefined;
  day: Day;
}

const requestForm = ({ hide }: DialogProps<RequestShiftData, RequestShiftChoice>) =>
  new EditForm({ start: { note: '' }, save: ({ note }) => hide({ Note: note.trim() }) });

/** Asks the manager for a colleague's shift or an open one. */
export function RequestShiftDialog(props: DialogProps<RequestShiftData, RequestShiftChoice>) {
  const text = useText<Key>();
  const dates = useDates();
  const edit = useController(() => requestForm(props));
  const { shift, preference, day } = props.data;
  return (
    <EditDialog
      edit={edit}
      title="app.time.schedule.askTitle"
      save="app.time.schedule.askSend"
      autoId="requestScheduledShift"
      onCancel={props.cancel}
    >
      {() => (
        <>
          <div>
            <ShiftOwnerName shift={shift} />
            <div>{dates.day(day, 'weekday')}</div>
            <ShiftTimeAndPlace shift={shift} preference={preference} />
          </div>
          <p>{text('app.time.schedule.askText')}</p>
          <QelField {...edit.field('note')} rows={2} label="app.time.schedule.offerNote" />
        </>
      )}
    </EditDialog>
  );
}
