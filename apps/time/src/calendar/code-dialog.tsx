import type { DialogProps } from '@vandrel/framework/dialogs';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { useText } from '@vandrel/framework/locale';
import { Tracker } from '@vandrel/framework/tracking';
import { reasonOf, type TimeAccount } from '@vandrel/time/account';
import { useState } from 'react';
import type { Key } from './texts/en';

/** What has become of the registration; true when it was given up. */
export type CodeAnswer = { Status: number } | true;
interface CodeData {
  account: TimeAccount;
  emailAddress: string;
  employeeCalendarInfoId: number;
}
const form = 'appleVerificationForm';

/** Apple sends a code to make sure who asks. */
export function CodeDialog({ data, hide, cancel }: DialogProps<CodeData, CodeAnswer>) {
  const { account, emailAddress, employeeCalendarInfoId: EmployeeCalendarInfoId } = data;
  const text = useText<Key>();
  const [code, setCode] = useState('');
  const [busy, setBusy] = useState<'code' | 'removal'>();
  const [failure, setFailure] = useState<string>();
  const send = async (what: 'code' | 'removal', work: () => Promise<CodeAnswer>) => {
    if (busy) return;
    setBusy(what);
    setFailure(undefined);
    try {
      hide(await work());
    } catch (error) {
      Tracker.errors.log(error);
      setFailure(reasonOf(error) ?? 'app.time.sync.error');
    }
    setBusy(undefined);
  };
  const verify = () =>
    send('code', () =>
      account.call('EMPLOYEE.CALENDARINTEGRATION.VERIFY_CALENDAR', { EmployeeCalendarInfoId, VerificationCode: code.trim() }),
    );
  const remove = () =>
    send('removal', async () => {
      await account.call('EMPLOYEE.CALENDARINTEGRATION.UNREGISTER_CALENDAR', { EmployeeCalendarInfoId });
      return true;
    });
  const actions = (
    <>
      <QelButton kind="tertiary" text="app.time.sync.remove" loading={busy === 'removal'} onClick={() => void remove()} />
      <QelButton text="qel.core.label.cancel" onClick={() => cancel()} />
      <QelButton kind="primary" type="submit" form={form} text="app.time.sync.verify" loading={busy === 'code'} />
    </>
  );
  return (
    <DialogFrame title={text('app.time.sync.codeTitle')} actions={actions} autoId="appleVerificationPrompt">
      <QelForm id={form} onSubmit={verify}>
        <p>{text('app.time.sync.codeText', emailAddress)}</p>
        {failure && <QelAlert status="ERROR" text={failure} />}
        <QelField
          name="code"
          label={text('app.time.sync.code')}
          required
          error={text('app.time.sync.codeMissing')}
          value={code}
          onChange={setCode}
        >
          {(control) => <input {...control} inputMode="numeric" autoComplete="one-time-code" />}
        </QelField>
      </QelForm>
    </DialogFrame>
  );
}
