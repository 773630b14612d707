import { type DialogProps, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { useState } from 'react';
import { timesheetAnalytics } from './analytics';
import { type AutofillChoice, canFillFromPeriod } from './autofill';
import type { Key } from './texts/en';
import type { TimesheetController } from './timesheet-controller';

interface AutofillModel {
  periodLabel: Key;
  isFillFromPeriodEnabled: boolean;
}

/** Asks what the timesheet is to be filled with, and fills it. */
export async function chooseAutofill(controller: TimesheetController): Promise<void> {
  const { card, fill } = controller;
  timesheetAnalytics.AutofillInitiate(card);
  const data: AutofillModel = {
    periodLabel: `app.time.employee.timesheet.autofill.${card.view === 'week' ? 'previousWeek' : 'previousPeriod'}`,
    isFillFromPeriodEnabled: canFillFromPeriod(card.view, card.policy),
  };
  const dialog = inject(IVandrelDialogService).open<AutofillChoice | 'cancel' | '$closeButton'>({
    view: AutofillDialog,
    data,
    width: 343,
    showClose: true,
    closeByEscape: true,
  });
  const { value } = await dialog.closePromise;
  if (value === 'period' || value === 'schedule') {
    timesheetAnalytics.AutofillApply(card, value === 'schedule');
    await fill(value);
  } else timesheetAnalytics.AutofillCancel(card, value === 'cancel' ? 'Cancel' : 'X');
}

function AutofillDialog({ data, hide }: DialogProps<AutofillModel, AutofillChoice | 'cancel'>) {
  const text = useText<Key>();
  const [choice, setChoice] = useState<AutofillChoice>(data.isFillFromPeriodEnabled ? 'period' : 'schedule');
  const options: [AutofillChoice, Key][] = [['schedule', 'app.time.employee.timesheet.autofill.schedule']];
  if (data.isFillFromPeriodEnabled) options.unshift(['period', data.periodLabel]);
  return (
    <DialogFrame
      title={text('app.time.employee.timesheet.autofill')}
      autoId="timesheet.autofillOptions"
      actions={
        <>
          <QelButton
            kind="tertiary"
            text="qel.core.label.cancel"
            autoId="timesheet.autofillOptions.cancel"
            onClick={() => hide('cancel')}
          />
          <QelButton
            kind="primary"
            text={text('app.time.employee.timesheet.autofill.apply')}
            autoId="timesheet.autofillOptions.apply"
            onClick={() => hide(choice)}
          />
        </>
      }
    >
      <fieldset className="timesheet-sources">
        <legend>{text('app.time.employee.timesheet.autofill.text')}</legend>
        {options.map(([id, label]) => (
          <label key={id}>
            <input
              type="radio"
              name="timesheet-source"
              checked={choice === id}
              data-vndlautoid={`timesheet.autofillOptions.${id}`}
              onChange={() => setChoice(id)}
            />
            {text(label)}
          </label>
        ))}
      </fieldset>
    </DialogFrame>
  );
}
