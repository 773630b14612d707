import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ChosenDate } from '../chosen-date';
import { loadNewPayrollFacts } from '../payrolls';
import { SubmissionSelector } from '../submission-selector';
import type { Key } from '../texts/en';
import type { ImportWizard } from './wizard';

/**
 * Opens the dialog that changes the check date. The import then starts again, as its results are
 * only valid for the old date.
 */
export const editCheckDate = (data: ImportWizard) =>
  void openDialog(CheckDateDialog, data, { width: 480 });

const formId = 'retirement.import.payroll.checkDate';
/** Users can leave without a question, as a date is quickly entered again. */
const isNeverDirty = () => false;

const CheckDateDialog = observer(function CheckDateDialog({
  data: wizard,
  hide,
  cancel,
}: DialogProps<ImportWizard>) {
  const text = useText<Key>();
  const { current, payroll } = wizard;
  const { load } = useController(() => loadOnce(() => loadNewPayrollFacts(current.company)));
  const change = async (checkDate: Day) => {
    const isNewDate = checkDate !== payroll.draft!.checkDate;
    const canChange = !isNewDate || (await payroll.askToDismiss());
    if (!canChange) return;
    hide();
    await wizard.changeDate(checkDate);
  };
  const [date] = useState(() => new ChosenDate(change));
  return (
    <DialogFrame
      title="retirement.import.payroll.edit.check.date"
      actions={
        <>
          <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => cancel()} />
          <QelButton
            kind="primary"
            type="submit"
            form={formId}
            text="qel.core.label.save"
            loading={date.isAwaited}
          />
        </>
      }
    >
      <QelLoad load={load}>
        {(facts) => (
          <QelForm id={formId} isDirty={isNeverDirty} onSubmit={date.submit}>
            <p>{text('retirement.import.payroll.edit.check.date.desc')}</p>
            <SubmissionSelector
              vndlDeferralStartDate={facts.vndlDeferralStartDate}
              priorCheckDates={facts.priorCheckDates ?? []}
              defaultCheckDate={payroll.draft!.checkDate}
              isPEP={current.plan.isPooledEmployerPlan === true}
              onCheckDateChange={date.setCheckDate}
            />
            {date.isRepeated && (
              <QelAlert status="WARNING" text="retirement.new.payroll.repeated" />
            )}
            {date.isLate && <QelAlert status="WARNING" text="retirement.new.payroll.late" />}
          </QelForm>
        )}
      </QelLoad>
    </DialogFrame>
  );
});
