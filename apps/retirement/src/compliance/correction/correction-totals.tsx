import { QelCard } from '@vandrel/framework/kit/card';
import { Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { amountText } from '../../shared/typed-cell';
import { ids } from '../ids';
import type { Key } from '../texts/en';

const id = ids.COMPLIANCE_APP.STEP_THREE_AMOUNTS;

interface TotalsProps {
  subtotal: number;
  forfeitureAmount: number;
  totalPayment: number;
  maskedAccountNbr: string | undefined;
}

/**
 * Shows the total of a contribution, and how much is taken from forfeitures and from the bank
 * account.
 */
export function CorrectionTotals({
  subtotal,
  forfeitureAmount,
  totalPayment,
  maskedAccountNbr,
}: TotalsProps) {
  const text = useText<Key>();
  return (
    <QelCard header="retirement.correction.sums">
      <Facts align="end" className="correction-totals">
        <div>
          <dt>{text('retirement.corrections.stepThree.subTotal')}</dt>
          <dd data-testid={id.SUBTOTAL}>{amountText(subtotal)}</dd>
        </div>
        <div>
          <dt>
            {text('retirement.corrections.stepThree.priorYearForfeitures')}{' '}
            <ZrtTooltip>{text('retirement.correction.forfeitures.tooltip')}</ZrtTooltip>
          </dt>
          <dd data-testid={id.PRIOR_YEAR_FORFEITURES}>- {amountText(forfeitureAmount)}</dd>
        </div>
        <div data-total>
          <dt>{text('retirement.corrections.stepThree.totalBanner.header')}</dt>
          <dd data-testid={id.TOTAL}>{amountText(totalPayment)}</dd>
        </div>
      </Facts>
      {maskedAccountNbr && (
        <p className="correction-account" data-testid={id.BANK_ACCOUNT}>
          {text('retirement.corrections.stepThree.totalBanner.description', maskedAccountNbr)}
        </p>
      )}
    </QelCard>
  );
}
