import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { useText } from '@vandrel/framework/locale';
import { timesheetAnalytics } from '../time-card/timesheet-analytics';
import { type AutofillChoice, canFillFromPeriod } from './autofill';
import type { Key } from './texts/en';
import type { TimesheetController } from './timesheet-controller';

type Options = [AutofillChoice, Key][];

/** Asks for the source of the automatic entries, and fills in the timesheet. */
export async function chooseAutofill({
  card,
  isBusy,
  filling,
}: TimesheetController): Promise<void> {
  if (isBusy) return;
  timesheetAnalytics.openAutofill(card);
  const options: Options = [['schedule', 'app.time.employee.timesheet.autofill.schedule']];
  const before = card.view === 'week' ? 'previousWeek' : 'previousPeriod';
  if (canFillFromPeriod(card))
    options.unshift(['period', `app.time.employee.timesheet.autofill.${before}`]);
  const chosen = await openDialog(AutofillDialog, options, { width: 343, showClose: true });
  if (chosen === 'period' || chosen === 'schedule') {
    timesheetAnalytics.autofill(card, chosen === 'schedule');
    await filling.run(chosen);
  } else timesheetAnalytics.cancelAutofill(card, chosen === 'cancel' ? 'Cancel' : 'X');
}

const autoId = 'timesheet.autofillOptions';

function AutofillDialog({ data: options, hide }: DialogProps<Options, AutofillChoice | 'cancel'>) {
  const text = useText<Key>();
  const edit = useController(
    () => new EditForm({ start: { source: options[0]![0] }, save: ({ source }) => hide(source) }),
  );
  return (
    <EditDialog
      edit={edit}
      title="app.time.employee.timesheet.autofill"
      save="app.time.employee.timesheet.autofill.apply"
      autoId={autoId}
      onCancel={() => hide('cancel')}
    >
      {({ source }) => (
        <fieldset className="timesheet-sources">
          <legend>{text('app.time.employee.timesheet.autofill.text')}</legend>
          {options.map(([id, label]) => (
            <label key={id}>
              <input
                type="radio"
                name="source"
                checked={source === id}
                data-vndlautoid={`${autoId}.${id}`}
                onChange={() => edit.change({ source: id })}
              />
              {text(label)}
            </label>
          ))}
        </fieldset>
      )}
    </EditDialog>
  );
}
