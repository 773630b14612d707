import { lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { typedFigure } from '@vandrel/framework/money';
import { mapValues } from 'es-toolkit';
import { amountForInput, amountReaderFor, enteredAmount } from '../shared/amounts';
import { rels } from '../shared/codes';
import type { TotalsChange, YearTotals } from '../shared/contribution-records';
import type { PlanCompany } from '../shared/records';
import { ask } from '../shared/remote';
import { ids } from './ids';
import { loadTotals } from './payrolls';
import type { Key } from './texts/en';

export const TOTALS_CHANGED = 'vandrel.app.retirement.totals.changed';

interface TotalsDialogData {
  company: PlanCompany;
  totals: YearTotals;
}

export const editTotals = (data: TotalsDialogData) =>
  void openDialog(TotalsDialog, data, { width: 480 });

/** The highest possible number of hours, in a leap year. */
const maxHours = 366 * 24;
const enteredHours = (text: string) => {
  const hours = enteredAmount(text);
  return Number(hours) <= maxHours ? hours : undefined;
};

const figuresOf = ({ salary, hours, socSecWages }: YearTotals) =>
  mapValues({ salary, hours, socSecWages }, amountForInput);

const correctionForm = ({ data, hide }: DialogProps<TotalsDialogData>) => {
  const { company, totals } = data;
  const { employeeNumber, planYear } = totals;
  return new EditForm({
    start: figuresOf(totals),
    // A colleague or a new payroll may have changed other values.
    loadCurrent: async () => {
      const allTotals = await loadTotals(company, planYear);
      const currentTotals = allTotals.find((one) => one.employeeNumber === employeeNumber);
      return currentTotals && figuresOf(currentTotals);
    },
    async save(entered) {
      const figures = mapValues(entered, (text) => (text ? Number(typedFigure(text)) : undefined));
      const body: TotalsChange = { planYear, ...figures };
      await ask.done(company, rels.correctTotals, {
        suffix: `/${employeeNumber}`,
        method: 'PATCH',
        body,
        tells: TOTALS_CHANGED,
      });
      hide();
    },
    toast: 'retirement.annualTotals.saved',
  });
};

function TotalsDialog(props: DialogProps<TotalsDialogData>) {
  const text = useText<Key>();
  const { firstName, lastName, planYear } = props.data.totals;
  const edit = useController(() => correctionForm(props));
  const savedFigures = figuresOf(props.data.totals);
  /** Values that the plan doesn't have yet are optional. */
  const figure = (name: keyof typeof savedFigures, read = enteredAmount) => ({
    ...edit.field(name),
    required: savedFigures[name] !== '',
    read: amountReaderFor(savedFigures[name], read),
  });
  return (
    <EditDialog
      edit={edit}
      title={text(
        'retirement.annualTotals.editEntry.title',
        lastNameFirst(lastName, firstName),
        planYear,
      )}
      autoId={ids.ANNUAL_PAYROLL_TOTALS_APP.EDIT_ENTRY}
      onCancel={props.leave}
    >
      {() => (
        <>
          <QelFigureField
            {...figure('salary')}
            error="retirement.payrolls.amountWrong"
            label="retirement.annualTotals.editEntry.modal.salary"
          />
          <QelFigureField
            {...figure('hours', enteredHours)}
            error="retirement.annualTotals.hoursWrong"
            label="retirement.annualTotals.editEntry.modal.hours"
          />
          <QelFigureField
            {...figure('socSecWages')}
            error="retirement.payrolls.amountWrong"
            label="retirement.annualTotals.editEntry.modal.socSecWages"
          />
        </>
      )}
    </EditDialog>
  );
}
