import {
  type DialogHandle,
  type DialogProps,
  IVandrelDialogService,
} from '@vandrel/framework/dialogs';
import { onePress } from '@vandrel/framework/double-click-guard';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { Money } from '@vandrel/framework/kit/money';
import { useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import { isStaff } from '@vandrel/framework/runtime-config';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { PayChange } from './pay-change';
import type { ReviewPayrollViewController } from './review-payroll-view-controller';
import type { Key } from './texts/en';

/**
 * Shows the main totals and asks whether to submit. Its `closePromise` resolves with the value true
 * only if the user agrees.
 */
export const askToSubmit = (page: ReviewPayrollViewController): DialogHandle<boolean> =>
  inject(IVandrelDialogService).open({
    view: SubmitDialog,
    data: page,
    name: 'submit-payroll',
    width: 440,
    closeByEscape: true,
  });

function SubmitDialog({ data: page, hide }: DialogProps<ReviewPayrollViewController, boolean>) {
  const text = useText<Key>();
  const dates = useDates();
  const { totals, payment, banner, alerts } = page;
  const { totalEarningsAmount, totalCheckCount } = totals.value!;
  // True if the user works for several companies. They may have another one open in another tab, so
  // the dialog names the company.
  const hasSeveralCompanies =
    isStaff() || inject(GlobalStateService).getAvailable('clients').length > 1;
  const peopleCount = (count: number, one: Key, several: Key) =>
    count > 0 && <p>{text(count === 1 ? one : several, countText(count))}</p>;
  const paymentText = () => {
    if (payment.isDirectDepositBlocked) return text('payroll.review.payment.check');
    if (payment.isAsUsual) return text('payroll.review.payment.asUsual');
    return text(`payroll.review.payment.${payment.selection}`);
  };
  // On a phone, the dialog's buttons are where the pressed button was. `onePress` ignores the second
  // click of a double click.
  const decline = onePress(() => hide(false));
  const confirm = onePress(() => hide(true));
  const actions = (
    <>
      <ZrtButton data-variant="tertiary" data-autofocus onClick={decline}>
        {text('payroll.review.confirm.notYet')}
      </ZrtButton>
      <ZrtButton data-variant="primary" onClick={confirm}>
        {text(page.isSubmitted ? 'payroll.review.submitAgain' : 'payroll.review.submit')}
      </ZrtButton>
    </>
  );
  return (
    <DialogFrame title="payroll.review.confirm.title" actions={actions}>
      <Facts className="payroll-review-facts">
        {hasSeveralCompanies && (
          <Fact label="payroll.review.confirm.company">{page.payroll.companyName}</Fact>
        )}
        <Fact label="payroll.review.confirm.total">
          <Money amount={totalEarningsAmount} />
        </Fact>
        <Fact label="payroll.review.confirm.checks">{countText(totalCheckCount)}</Fact>
        <Fact label="payroll.review.confirm.date">
          {dates.day(page.payroll.checkDay, 'weekday')}
        </Fact>
        <Fact label="payroll.review.confirm.method">{paymentText()}</Fact>
      </Facts>
      <PayChange page={page} />
      {alerts.isAnybodyLeftOut &&
        peopleCount(
          alerts.withoutCheckCount,
          'payroll.review.alerts.withoutCheck',
          'payroll.review.alerts.withoutChecks',
        )}
      {peopleCount(
        alerts.peopleWithDoubtfulCheck.length,
        'payroll.review.alerts.doubtful',
        'payroll.review.alerts.doubtfulMany',
      )}
      <p>{text('payroll.review.confirm.text')}</p>
      {banner.isHeld && (
        <p>
          <strong>{banner.getPayrollSubmitSuccessHeader}.</strong>{' '}
          {banner.getPayrollSubmitSuccessBody1}
        </p>
      )}
    </DialogFrame>
  );
}
