import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import type { PersonsTimeOffRequest } from '@vandrel/time/time-off';
import type { Key } from '../texts/en';
import { daysOf } from './request-words';

export function NoteButton({ request }: { request: PersonsTimeOffRequest }) {
  const text = useText<Key>();
  const note = request.EmpNotes?.trim();
  if (!note) return null;
  const open = () => openDialog(NoteDialog, request);
  return (
    <RowTool
      icon="document-note"
      label={text('vandrel.app.time.admin.timeOff.noteOf', request.FirstName)}
      title={note}
      onClick={open}
    />
  );
}

function NoteDialog({ data: request, hide }: DialogProps<PersonsTimeOffRequest>) {
  const text = useText<Key>();
  const dates = useDates();
  const { FirstName, PayTypeName, EmpNotes } = request;
  return (
    <DialogFrame
      title={text('vandrel.app.time.admin.timeOff.noteOf', FirstName)}
      actions={
        <QelButton
          kind="primary"
          text="vandrel.app.time.admin.timeOff.gotIt"
          onClick={() => hide()}
        />
      }
    >
      <p className="days-off-mark">
        {[PayTypeName, dates.period(daysOf(request))].filter(Boolean).join(', ')}
      </p>
      <p className="days-off-note">{EmpNotes}</p>
    </DialogFrame>
  );
}
