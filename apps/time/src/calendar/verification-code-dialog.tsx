import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { calendarStatuses } from '@vandrel/time/codes';
import type { CalendarSync } from './calendar-sync';
import type { Key } from './texts/en';

type CodeOutcome = 'registered' | 'unregistered';

const verification = ({ data: sync, hide }: DialogProps<CalendarSync, CodeOutcome>) =>
  new EditForm({
    start: { code: '' },
    save: async ({ code }) => {
      await sync.verify(code.trim());
      hide(sync.info.StatusType === calendarStatuses.WORKING ? 'registered' : undefined);
    },
  });

/** Asks for the code that Apple sends to verify the user. */
export function VerificationCodeDialog(props: DialogProps<CalendarSync, CodeOutcome>) {
  const text = useText<Key>();
  const { data: sync, hide, cancel } = props;
  const edit = useController(() => verification(props));
  const remove = () => edit.send(() => sync.unregister().then(() => hide('unregistered')));
  return (
    <EditDialog
      edit={edit}
      title="app.time.sync.codeTitle"
      save="app.time.sync.verify"
      actions={
        <QelButton kind="tertiary" text="app.time.sync.remove" onClick={() => void remove()} />
      }
      autoId="appleVerificationPrompt"
      onCancel={cancel}
    >
      {() => (
        <>
          <p>{text('app.time.sync.codeText', sync.info.Email)}</p>
          <QelField
            {...edit.field('code')}
            label="app.time.sync.code"
            required
            error="app.time.sync.codeMissing"
          >
            {(control) => <input {...control} inputMode="numeric" autoComplete="one-time-code" />}
          </QelField>
        </>
      )}
    </EditDialog>
  );
}
