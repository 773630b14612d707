import './payroll.css';
import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelRadios } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { retirementApps } from '../shared/codes';
import type { NewPayrollFacts } from '../shared/contribution-records';
import type { CurrentSelection } from '../shared/current-selection';
import { RetirementPageFrame } from '../shared/page-frame';
import { hidesPay } from '../shared/pay-figures';
import { ChosenDate } from './chosen-date';
import { ids } from './ids';
import { PayrollImports, type SubmissionType } from './import/payroll-import';
import { UnfinishedImport } from './import/unfinished';
import { ManualPayrollOnly } from './manual-payroll-only';
import { loadNewPayrollFacts } from './payrolls';
import { SubmissionSelector } from './submission-selector';
import type { Key } from './texts/en';

/** The page on which the user chooses a check date, and how to enter the payroll. */
export function NewPayrollApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame>
      {(current) => (
        <ManualPayrollOnly company={current.company}>
          <UnfinishedImport current={current} />
          <NewPayroll current={current} />
        </ManualPayrollOnly>
      )}
    </RetirementPageFrame>
  );
}

function NewPayroll({ current }: { current: CurrentSelection }) {
  const { load } = useController(() => loadOnce(() => loadNewPayrollFacts(current.company)));
  return (
    <QelLoad load={load} skeleton={<QelSkeleton className="zrt-container" />}>
      {(facts) => <NewPayrollCard current={current} facts={facts} />}
    </QelLoad>
  );
}

/** The values of the form. */
class NewPayrollForm {
  submissionType: SubmissionType = 'file';
  readonly date = new ChosenDate((checkDate) => this.beginImport(checkDate));

  constructor(private readonly current: CurrentSelection) {
    observed(this);
  }

  choose(submissionType: SubmissionType): void {
    this.submissionType = submissionType;
  }
  private async beginImport(checkDate: Day) {
    const payroll = inject(PayrollImports).importOf(this.current);
    const canDismiss = await payroll.askToDismiss();
    if (!canDismiss) return;
    payroll.begin(checkDate, this.submissionType);
    openApp(retirementApps.importPayroll);
  }
}

const formId = 'retirement.new.payroll';
/** Users can leave without a question, as these values are quickly entered again. */
const isNeverDirty = () => false;

const NewPayrollCard = observer(function NewPayrollCard({
  current,
  facts,
}: {
  current: CurrentSelection;
  facts: NewPayrollFacts;
}) {
  const text = useText<Key>();
  const [form] = useState(() => new NewPayrollForm(current));
  const { date, submissionType } = form;
  const fileOption = [
    'file',
    'retirement.new.payroll.file' satisfies Key,
    <small key="file">{text('retirement.new.payroll.file.desc')}</small>,
  ] as const;
  const peopleOption = [
    'people',
    'retirement.new.payroll.people' satisfies Key,
    <small key="people">{text('retirement.new.payroll.people.desc')}</small>,
  ] as const;
  return (
    <QelForm
      id={formId}
      className="retirement-new-payroll"
      isDirty={isNeverDirty}
      onSubmit={date.submit}
    >
      <QelCard
        header="retirement.new.payroll.title"
        description="retirement.new.payroll.desc"
        actions={
          <QelButton
            kind="primary"
            type="submit"
            text="qel.core.label.continue"
            loading={date.isAwaited}
          />
        }
      >
        {facts.hasBankAccount === false && (
          <QelAlert status="WARNING" text="retirement.new.payroll.noBankAccount" />
        )}
        <SubmissionSelector
          vndlDeferralStartDate={facts.vndlDeferralStartDate}
          priorCheckDates={facts.priorCheckDates ?? []}
          isPEP={current.plan.isPooledEmployerPlan === true}
          onCheckDateChange={date.setCheckDate}
        />
        {date.isRepeated && <QelAlert status="WARNING" text="retirement.new.payroll.repeated" />}
        {date.isLate && <QelAlert status="WARNING" text="retirement.new.payroll.late" />}
        <QelRadios<SubmissionType>
          name="submissionType"
          label="retirement.new.payroll.how"
          value={submissionType}
          // With selected people, the service calculates amounts from pay. So that option is hidden
          // from users who may not see pay.
          options={hidesPay(current.company) ? [fileOption] : [fileOption, peopleOption]}
          autoId={ids.NEW_PAYROLL_APP.SUBMISSION_TYPE}
          onChange={form.choose}
        />
      </QelCard>
    </QelForm>
  );
});
