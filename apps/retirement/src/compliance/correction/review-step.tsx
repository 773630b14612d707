import { useAction } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { isUnderWay, mayHaveArrived } from '@vandrel/framework/idempotent-requests';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { NoBankAccountMessage } from '../../allocations/no-bank-account-message';
import { allocationTotals } from '../../allocations/rows';
import { rels } from '../../shared/codes';
import { LostAnswer } from '../../shared/lost-answer';
import { can } from '../../shared/remote';
import { SumFoot } from '../../shared/sum-foot';
import { amountText } from '../../shared/typed-cell';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { CorrectionTotals } from './correction-totals';
import { CorrectionEmployeeTable } from './employee-table';
import { useCorrection } from './wizard';

const messages = 'retirement.correction.saving';

/** The step in which the user checks the correction before sending it. */
export const ReviewStep = observer(function ReviewStep() {
  const text = useText<Key>();
  const wizard = useCorrection();
  const { offer, method, phase, steps, isQnecToBeFunded } = wizard;
  const { load } = useController(() => loadOnce(wizard.loadAllocation));
  const sending = useAction(() => wizard.save(load.reload), {
    id: messages,
    about: 'retirement.page.correction',
  });
  const isRefund = method === 'refund';
  const allocation = load.value;
  const totals = allocation && allocationTotals(allocation);
  const amount = totals ? totals.funded : wizard.amountFor(method);
  const account = offer.maskedAccountNbr ?? allocation?.maskedBankAccount;
  // An allocation without any links doesn't tell whether there is a bank account.
  const hasLinks = Boolean(allocation?.links?.length);
  const lacksAccount = !account && hasLinks && !can(allocation ?? undefined, rels.bankInfo);
  return (
    <>
      <QelLoad
        load={load}
        className="correction-step"
        skeleton={<QelSkeleton className="zrt-container" />}
      >
        {() =>
          allocation && totals ? (
            <>
              {lacksAccount && <NoBankAccountMessage />}
              <CorrectionTotals
                subtotal={totals.total}
                forfeitureAmount={totals.forfeited}
                totalPayment={totals.funded}
                maskedAccountNbr={account}
              />
              {!isQnecToBeFunded && <CorrectionEmployeeTable rows={wizard.rowsOf(allocation)} />}
            </>
          ) : (
            isRefund && (
              <QelCard header="retirement.correction.refund">
                {text('retirement.correction.refundedText')}
              </QelCard>
            )
          )
        }
      </QelLoad>
      <SumFoot
        label={text(
          isRefund
            ? 'retirement.correction.refunded'
            : 'retirement.corrections.stepThree.totalBanner.header',
        )}
        sum={amountText(amount)}
        notices={
          <>
            <QelMessages id={messages} />
            <LostAnswer
              phase={phase}
              unknown="retirement.correction.unknown"
              notArrived="retirement.correction.notArrived"
              findOut={wizard.findOut}
            />
          </>
        }
      >
        <div className="qel-step-foot">
          <QelButton
            text="retirement.correctComplianceTest.button.back"
            disabled={mayHaveArrived(phase)}
            onClick={() => void steps.back()}
          />
          <QelButton
            kind="primary"
            text="retirement.correction.save"
            autoId={ids.CORRECTION.SAVE}
            disabled={
              load.state !== 'loaded' || amount === undefined || phase === 'unknown' || lacksAccount
            }
            loading={sending.isRunning || isUnderWay(phase)}
            onClick={() => void sending.run()}
          />
        </div>
      </SumFoot>
    </>
  );
});
