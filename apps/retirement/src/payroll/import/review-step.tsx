import { useAction } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { isUnderWay, mayHaveArrived } from '@vandrel/framework/idempotent-requests';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { qelCurrency } from '@vandrel/framework/money';
import { observer } from 'mobx-react-lite';
import { sumOf } from '../../shared/amounts';
import type { ImportReview } from '../../shared/contribution-records';
import { LostAnswer } from '../../shared/lost-answer';
import { SumFoot } from '../../shared/sum-foot';
import { amountText } from '../../shared/typed-cell';
import { ids } from '../ids';
import { SubtotalSummary } from '../subtotals';
import { withdrawnFor } from '../sums';
import type { Key } from '../texts/en';
import { ImportStepBanner } from './step-banner';
import { useImportPayroll } from './wizard';

const id = ids.IMPORT_PAYROLL;
const messages = 'retirement.import.payroll.review';

/** The step that shows the total and the bank account before the payroll is sent. */
export const ReviewStep = observer(function ReviewStep() {
  const text = useText<Key>();
  const wizard = useImportPayroll();
  const { load } = useController(() => loadOnce(() => wizard.review()));
  const { payroll, steps } = wizard;
  const sending = useAction(() => wizard.send(), {
    id: messages,
    about: 'retirement.page.importPayroll',
  });
  const review = load.value;
  const total = review?.total ?? sumOf(payroll.employees.map(withdrawnFor));
  const { phase } = payroll;
  return (
    <>
      <ImportStepBanner
        icon="quon-i-document-docmoneyalert-01"
        title="retirement.import.payroll.review.banner.title"
        desc="retirement.import.payroll.review.banner.desc"
        isFixed
      />
      <QelLoad
        load={load}
        className="quon-layout-macro-col-one"
        skeleton={<QelSkeleton className="zrt-container" />}
      >
        {() => review && <Totals review={review} total={total} />}
      </QelLoad>
      <SumFoot
        label={text('retirement.import.reviewAndSubmit.totalsCard.totalWithdrawal')}
        sum={review ? amountText(total) : '--'}
        notices={
          <>
            <QelMessages id={messages} />
            <LostAnswer
              phase={phase}
              unknown="retirement.import.payroll.unknown"
              notArrived="retirement.import.payroll.notArrived"
              findOut={() => payroll.findOut()}
            />
          </>
        }
      >
        <div className="qel-step-foot">
          <QelButton
            text="qel.core.label.back"
            disabled={mayHaveArrived(phase)}
            onClick={() => void steps.back()}
          />
          <QelButton
            kind="primary"
            text="retirement.import.payroll.submit"
            autoId={id.SUBMIT}
            disabled={!review || phase === 'unknown' || payroll.incomplete.length > 0}
            loading={sending.isRunning || isUnderWay(phase)}
            onClick={() => void sending.run()}
          />
        </div>
      </SumFoot>
    </>
  );
});

function Totals({ review, total }: { review: ImportReview; total: number }) {
  const text = useText<Key>();
  const {
    totalSalary,
    totalHours,
    contributionAmounts = [],
    totalSocSecWages,
    maskedBankAccount,
  } = review;
  return (
    <>
      <SubtotalSummary
        title={text('retirement.import.reviewAndSubmit.totalsCard.title')}
        totalLabel={text('retirement.import.reviewAndSubmit.totalsCard.totalWithdrawal')}
        total={total}
        subtotals={[
          {
            name: 'salary',
            label: 'retirement.payrollHistoryDetails.totals.salary',
            value: amountText(totalSalary),
          },
          {
            name: 'hours',
            label: 'retirement.payrollHistoryDetails.totals.hours',
            value: qelCurrency(totalHours) || '--',
          },
          ...contributionAmounts.map(({ contributionCode, contributionType, amount }) => ({
            name: contributionCode,
            label: contributionType ?? contributionCode,
            value: amountText(amount),
          })),
          {
            name: 'socSecWages',
            label: 'retirement.payrollHistoryDetails.totals.socSecWages',
            value: amountText(totalSocSecWages),
          },
        ]}
        autoId={id.TOTALS}
      />
      <QelCard header="retirement.import.payroll.withdrawal">
        <Facts align="end" className="retirement-payroll-facts">
          <Fact label="retirement.import.payroll.account">{maskedBankAccount ?? '--'}</Fact>
          <Fact label="retirement.import.reviewAndSubmit.totalsCard.totalWithdrawal" isTotal>
            {amountText(total)}
          </Fact>
        </Facts>
      </QelCard>
    </>
  );
}
