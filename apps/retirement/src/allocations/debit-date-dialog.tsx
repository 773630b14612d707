import { addDays, type Day, today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { logAndSwallow, objection, statusOf } from '@vandrel/framework/errors';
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
      await changeContribution(company, contribution, change).catch(async (error) => {
        if (statusOf(error) !== 422) throw error;
        const all = await contributionsOf(company).catch(logAndSwallow('The date is the likelier reason.'));
        const present = all?.find(({ contributionId }) => contributionId === contribution.contributionId);
        // Somebody may have canceled it meanwhile. Otherwise only the bank knows its holidays.
        const isClosed = present?.isAchDateUpdateAllowed === false;
        throw objection(isClosed ? 'retirement.contribution.closed' : 'retirement.contribution.dateRefused');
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
      title={text('retirement.contribution.changeDate')}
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
