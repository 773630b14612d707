import { lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { FigureInput, QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { amountForInput, amountReaderFor } from '../../shared/amounts';
import { type ImportedEmployee, importColumns } from '../../shared/contribution-records';
import { loanColumnCount, loansInOrder } from '../sums';
import type { Key } from '../texts/en';
import { loanColumnsOf } from './columns';
import { changeOf, type EnteredFigures, enteredFiguresOf } from './entry';
import type { PayrollImport } from './payroll-import';

interface EntryDialogData {
  payroll: PayrollImport;
  employee: ImportedEmployee;
}

export const editEntry = (data: EntryDialogData) =>
  void openDialog(EntryDialog, data, { width: 560 });

const entryForm = ({ data, hide }: DialogProps<EntryDialogData>) => {
  const { payroll, employee } = data;
  const { employeeNumber } = employee;
  const currentEntry = () =>
    payroll.employees.find((one) => one.employeeNumber === employeeNumber) ?? employee;
  return new EditForm<EnteredFigures>({
    start: enteredFiguresOf(employee),
    async loadCurrent() {
      await payroll.refresh();
      return enteredFiguresOf(currentEntry());
    },
    async save(entered) {
      await payroll.change(employeeNumber, changeOf(currentEntry(), entered));
      hide();
    },
  });
};

const wages = [
  {
    name: 'salary',
    label: 'retirement.annualTotals.editEntry.modal.salary',
    column: importColumns.SALARY,
  },
  {
    name: 'hours',
    label: 'retirement.annualTotals.editEntry.modal.hours',
    column: importColumns.HOURS,
  },
  {
    name: 'socSecWages',
    label: 'retirement.annualTotals.editEntry.modal.socSecWages',
    column: importColumns.SOC_SEC_WAGES,
  },
] as const satisfies { name: string; label: Key; column: string }[];

const error = 'retirement.payrolls.amountWrong';

function EntryDialog(props: DialogProps<EntryDialogData>) {
  const { employee } = props.data;
  const { firstName, lastName, contributions = [], loans = [], impactedColumns = [] } = employee;
  const edit = useController(() => entryForm(props));
  const initialFigures = enteredFiguresOf(employee);
  const figure = (name: string) => ({
    ...edit.field(name),
    read: amountReaderFor(initialFigures[name]),
    error,
  });
  const areContributionsWrong = impactedColumns.includes(importColumns.CONTRIBUTIONS);
  const isTooMuchRepaid = loans.some(
    (loan) => loan.loanAmount && impactedColumns.includes(loanColumnsOf(loan).amount),
  );
  return (
    <EditDialog
      edit={edit}
      title={lastNameFirst(lastName, firstName) || 'retirement.payrolls.employee'}
      onCancel={props.leave}
    >
      {() => (
        <>
          {areContributionsWrong && (
            <QelAlert status="WARNING" text="retirement.import.payroll.contributionsWrong" />
          )}
          {isTooMuchRepaid && (
            <QelAlert status="WARNING" text="retirement.import.payroll.loanAmountWrong" />
          )}
          <div className="retirement-payroll-fields">
            {wages.map(({ name, label, column }) => (
              <QelFigureField
                key={name}
                {...figure(name)}
                label={label}
                required={impactedColumns.includes(column)}
              />
            ))}
            {contributions.map(({ contributionCode, contributionType }) => (
              <QelFigureField
                key={contributionCode}
                {...figure(`contribution-${contributionCode}`)}
                label={contributionType ?? contributionCode}
                required={areContributionsWrong}
              />
            ))}
            <LoanFields {...props.data} edit={edit} />
          </div>
        </>
      )}
    </EditDialog>
  );
}

interface LoanFieldsProps extends EntryDialogData {
  edit: EditForm<EnteredFigures>;
}

/**
 * The fields for an employee's loans. The loan number can only be changed if the service has
 * reported it as wrong.
 */
const LoanFields = observer(function LoanFields({ payroll, employee, edit }: LoanFieldsProps) {
  const text = useText<Key>();
  const { impactedColumns = [] } = employee;
  const loanCount = loanColumnCount([employee], payroll.status?.planMaxAllowedLoans);
  const initialFigures = enteredFiguresOf(employee);
  /** True until the user changes a value that the service has reported as wrong. */
  const isStillWrong = (name: string, column: string) =>
    impactedColumns.includes(column) && edit.value[name] === initialFigures[name];
  return loansInOrder(employee)
    .slice(0, loanCount)
    .map((loan) => {
      const { loanColumn, loanAmountDefault } = loan;
      const columns = loanColumnsOf(loan);
      const isNumberWrong = impactedColumns.includes(columns.number);
      const number = edit.field(`loanNumber-${loanColumn}`);
      const amount = edit.field(`loanAmount-${loanColumn}`);
      const readAmount = amountReaderFor(initialFigures[amount.name]);
      return (
        <div key={loanColumn} className="retirement-payroll-loan">
          <QelField
            {...number}
            label={text(
              'retirement.import.payroll.addInfo.editModal.inputLabel.loanNumber',
              loanColumn,
            )}
            required={isNumberWrong}
            disabled={!isNumberWrong}
            error="retirement.import.payroll.loanNumber.missing"
          >
            {(control) => (
              <input
                {...control}
                aria-invalid={control['aria-invalid'] || isStillWrong(number.name, columns.number)}
                inputMode="numeric"
                pattern="\d+"
              />
            )}
          </QelField>
          <QelField
            {...amount}
            label={text(
              'retirement.import.payroll.addInfo.editModal.inputLabel.loanAmount',
              loanColumn,
            )}
            required={impactedColumns.includes(columns.amount)}
            error={error}
          >
            {(control) => (
              <FigureInput
                {...control}
                aria-invalid={control['aria-invalid'] || isStillWrong(amount.name, columns.amount)}
                isWrong={amount.value !== '' && readAmount(amount.value) === undefined}
                // Fills in the usual payment and selects it, so that typing replaces it.
                onFocus={({ currentTarget: field }) => {
                  if (amount.value !== '' || loanAmountDefault === undefined) return;
                  amount.onChange(amountForInput(loanAmountDefault));
                  // The value can only be selected after it is drawn.
                  queueMicrotask(() => field.select());
                }}
              />
            )}
          </QelField>
        </div>
      );
    });
});
