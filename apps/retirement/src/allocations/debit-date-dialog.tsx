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
import { changeContribution, contributionsOf } from './contributions';
import { ids } from './ids';
import type { Key } from './texts/en';

interface Changed {
  company: PlanCompany;
  contribution: EmployerContribution;
}

export const editDebitDate = (data: Changed) => void openDialog(DebitDateDialog, data, { width: 480 });

const formOf = ({ achDate = '' }: EmployerContribution) => ({ achDate });

const dateOf = ({ data: { company, contribution }, hide }: DialogProps<Changed>) =>
  new EditForm<{ achDate: Day }>({
    start: formOf(contribution),
    now: async () => {
      const present = (await contributionsOf(company)).find(({ contributionId }) => contributionId === contribution.contributionId);
      return present && formOf(present);
    },
    async save(change) {
      await changeContribution(company, contribution, change).catch((error) => {
        // Only the bank knows its holidays, so the service may refuse a date that looks valid.
        throw httpStatusOf(error) === 422 ? objection('retirement.contribution.dateRefused') : error;
      });
      hide();
    },
    toast: 'retirement.contribution.dateSaved',
  });

function DebitDateDialog(props: DialogProps<Changed>) {
  const text = useText<Key>();
  const edit = useController(() => dateOf(props));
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
          <DayField {...edit.field('achDate')} label="retirement.erContributions.achDate" required min={addDays(today(), 1)} />
        </>
      )}
    </EditDialog>
  );
}
