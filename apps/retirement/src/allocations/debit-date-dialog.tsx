import { addDays, type Day, today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { httpStatusOf, objection } from '@vandrel/framework/errors';
import { DayField } from '@vandrel/framework/kit/day-field';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { useText } from '@vandrel/framework/locale';
import type { EmployerContribution } from '../shared/contribution-records';
import type { PlanCompany } from '../shared/records';
import { changeContribution, loadContributions } from './contributions';
import { ids } from './ids';
import type { Key } from './texts/en';

interface DebitDateData {
  company: PlanCompany;
  contribution: EmployerContribution;
}

export const editDebitDate = (data: DebitDateData) =>
  void openDialog(DebitDateDialog, data, { width: 480 });

const valuesOf = ({ achDate = '' }: EmployerContribution) => ({ achDate });
const invalidValue = 422;

const debitDateForm = ({ data: { company, contribution }, hide }: DialogProps<DebitDateData>) =>
  new EditForm<{ achDate: Day }>({
    start: valuesOf(contribution),
    loadCurrent: async () => {
      const contributions = await loadContributions(company);
      const present = contributions.find(
        ({ contributionId }) => contributionId === contribution.contributionId,
      );
      return present && valuesOf(present);
    },
    async save(change) {
      try {
        await changeContribution(company, contribution, change);
      } catch (error) {
        // Only the bank knows its holidays, so the service may refuse a date that looks valid.
        if (httpStatusOf(error) === invalidValue)
          throw objection('retirement.contribution.dateRefused');
        throw error;
      }
      hide();
    },
    toast: 'retirement.contribution.dateSaved',
  });

function DebitDateDialog(props: DialogProps<DebitDateData>) {
  const text = useText<Key>();
  const edit = useController(() => debitDateForm(props));
  return (
    <EditDialog
      edit={edit}
      title="retirement.contribution.changeDate"
      autoId={ids.PLAN_INFO.ER_CONTRIBUTIONS.CHANGE_DATE_DIALOG.SAVE}
      onCancel={props.leave}
    >
      {() => (
        <>
          <p>{text('retirement.contribution.changeDateText')}</p>
          <DayField
            {...edit.field('achDate')}
            label="retirement.erContributions.achDate"
            required
            min={addDays(today(), 1)}
          />
        </>
      )}
    </EditDialog>
  );
}
