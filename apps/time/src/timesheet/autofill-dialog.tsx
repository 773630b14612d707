import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { useText } from '@vandrel/framework/locale';
import { timesheetAnalytics } from '../time-card/timesheet-analytics';
import { type AutofillChoice, canFillFromPeriod } from './autofill';
import type { Key } from './texts/en';
import type { TimesheetController } from './timesheet-controller';

type Options = { source: AutofillChoice; label: Key }[];

/** Asks for the source of the automatic entries, and fills in the timesheet. */
export async function chooseAutofill({
  card,
  isBusy,
  filling,
}: TimesheetController): Promise<void> {
  if (isBusy) return;
  timesheetAnalytics.openAutofill(card);
  const options: Options = [
    { source: 'schedule', label: 'app.time.employee.timesheet.autofill.schedule' },
  ];
  const previousRange = card.view === 'week' ? 'previousWeek' : 'previousPeriod';
  if (canFillFromPeriod(card)) {
    options.unshift({
      source: 'period',
      label: `app.time.employee.timesheet.autofill.${previousRange}`,
    });
  }
  const choice = await openDialog(AutofillDialog, options, { width: 343, showClose: true });
  if (choice === 'period' || choice === 'schedule') {
    timesheetAnalytics.autofill(card, choice === 'schedule');
    await filling.run(choice);
  } else timesheetAnalytics.cancelAutofill(card, choice === 'cancel' ? 'Cancel' : 'X');
}

const autoId = 'timesheet.autofillOptions';

function AutofillDialog({ data: options, hide }: DialogProps<Options, AutofillChoice | 'cancel'>) {
  const text = useText<Key>();
  const edit = useController(
    () =>
      new EditForm({
        start: { source: options[0]!.source },
        save: ({ source }) => hide(source),
      }),
  );
  return (
    <EditDialog
      edit={edit}
      title="app.time.employee.timesheet.autofill"
      save="app.time.employee.timesheet.autofill.apply"
      autoId={autoId}
      onCancel={() => hide('cancel')}
    >
      {({ source: chosen }) => (
        <fieldset className="timesheet-sources">
          <legend>{text('app.time.employee.timesheet.autofill.text')}</legend>
          {options.map(({ source, label }) => (
            <label key={source}>
              <input
                type="radio"
                name="source"
                checked={source === chosen}
                data-vndlautoid={`${autoId}.${source}`}
                onChange={() => edit.change({ source })}
              />
              {text(label)}
            </label>
          ))}
        </fieldset>
      )}
    </EditDialog>
  );
}
