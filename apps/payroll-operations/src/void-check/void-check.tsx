import './void-check.css';
import { useController } from '@vandrel/framework/controller';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelDatePicker } from '@vandrel/framework/kit/date-picker';
import { useDates } from '@vandrel/framework/kit/dates';
import { Failure } from '@vandrel/framework/kit/failure';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelTrail } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { qelCurrency } from '@vandrel/framework/money';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { format, parseISO } from 'date-fns';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect } from 'react';
import { DirectDepositAcknowledgement, SolvettaVoidAgreement } from './agreements';
import { CheckDatePeriodChoice } from './check-date-period-choice';
import { PayeePickerField } from './payee-picker';
import { type SubReasonCode, subReasonsOf } from './reasons';
import type { Key } from './texts/en';
import { formId, isOutstanding, typeOf, VoidCheckController } from './void-check-controller';
import { VoidCompleteView } from './void-complete-view';
import { VoidReasonSelect } from './void-reason-select';
import type { VoidableCheck, VoidableChecks } from './voidable-checks';

const testId = 'vandrel.app.voidCheck';

/** Takes back a check that has been paid out already. */
export const VoidCheckStubApp = observer(function VoidCheckStubApp() {
  const controller = useController(() => new VoidCheckController());
  const { voided, source, company } = controller;
  return (
    <div className="void-check">
      <QelUnifiedHeader
        titleKey="void.title"
        breadcrumb={!voided && <QelTrail otherwise={{ title: 'void.toPayrollCenter', open: controller.leave }} />}
      />
      {voided && (
        <VoidCompleteView
          checkType={typeOf(voided)}
          isOutstandingSolvetta={isOutstanding(voided)}
          source={source}
          returnAction={controller.leave}
          testId={testId}
        >
          <QelButton text="void.another" onClick={controller.restart} />
        </VoidCompleteView>
      )}
      {!voided && company && <VoidForm controller={controller} />}
    </div>
  );
});

const VoidForm = observer(function VoidForm({ controller }: { controller: VoidCheckController }) {
  const { company, payee, check, checks, isSending } = controller;
  useLayoutEffect(() => controller.guard(), [controller]);
  return (
    <>
      <QelMessages id={formId} />
      <QelForm id={formId} onSubmit={controller.send}>
        <section className="zrt-container" inert={isSending}>
          <PayeePickerField company={company!} payee={payee} dataTestId={`${testId}.payee`} onSelect={controller.choosePayee} />
          {checks && <CheckChoice controller={controller} checks={checks} />}
        </section>
        {check && <VoidDetails controller={controller} check={check} />}
      </QelForm>
    </>
  );
});

const CheckChoice = observer(function CheckChoice({ controller, checks }: { controller: VoidCheckController; checks: VoidableChecks }) {
  const text = useText<Key>();
  const { shown, state, error, hasMore, checkDate } = checks;
  const isEmpty = state === 'idle' && shown.length === 0;
  return (
    <fieldset className="void-checks">
      <legend>{text('void.whichCheck')}</legend>
      {(checks.isLong || checkDate) && (
        <QelDatePicker
          label="void.checkDate"
          typing={false}
          value={checkDate ? parseISO(checkDate) : null}
          onChange={(date) => controller.filterBy(date && format(date, 'yyyy-MM-dd'))}
        />
      )}
      <div className="void-check-rows">
        {shown.map((check) => (
          <CheckRow
            key={check.stubId}
            check={check}
            isChosen={check.stubId === controller.check?.stubId}
            onChoose={() => controller.chooseCheck(check)}
          />
        ))}
      </div>
      {state === 'loading' && shown.length === 0 && <ZrtSkeletalLoader />}
      {isEmpty && <p role="status">{text(checkDate ? 'void.noCheckOnDay' : 'void.noChecks')}</p>}
      {state === 'failed' && <Failure error={error} action={{ text: 'qel.core.label.retry', run: checks.loadMoreChecks }} />}
      {hasMore && state !== 'failed' && shown.length > 0 && (
        <QelButton
          kind="tertiary"
          text="void.showMore"
          autoId={`${testId}.showMore`}
          loading={state === 'loading'}
          onClick={() => void checks.loadMoreChecks()}
        />
      )}
    </fieldset>
  );
});

function CheckRow({ check, isChosen, onChoose }: { check: VoidableCheck; isChosen: boolean; onChoose(): void }) {
  const text = useText<Key>();
  const dates = useDates();
  const { checkNbr, checkDate, netPayAmount } = check;
  return (
    <label>
      <input type="radio" name="check" value={check.stubId} checked={isChosen} onChange={onChoose} />
      <span>
        <strong>{dates.day(checkDate)}</strong>
        <small>{[text(`void.kind.${typeOf(check)}`), checkNbr && text('void.number', checkNbr)].filter(Boolean).join(' · ')}</small>
      </span>
      {netPayAmount !== null && netPayAmount !== undefined && <span className="void-amount">{`$${qelCurrency(netPayAmount)}`}</span>}
    </label>
  );
}

const VoidDetails = observer(function VoidDetails({ controller, check }: { controller: VoidCheckController; check: VoidableCheck }) {
  const text = useText<Key>();
  const dates = useDates();
  const { reason, subReason, nextPayPeriod, hasAgreed, isSending, payee } = controller;
  const type = typeOf(check);
  const agreement = {
    testId,
    checked: hasAgreed,
    invalid: !hasAgreed && inject(FormManager).isWrong(formId, 'agreement'),
    onChange: controller.agree,
  };
  return (
    <section className="zrt-container" inert={isSending}>
      <VoidReasonSelect
        label="void.reason"
        selectedOption={reason}
        context={{ id: `${testId}.reason` }}
        onSelect={controller.chooseReason}
      />
      {subReasonsOf(reason).length > 0 && (
        <VoidReasonSelect
          label="void.subReason"
          selectedOption={subReason}
          context={{ id: `${testId}.subReason`, voidReasonCode: reason }}
          onSelect={(code) => controller.chooseSubReason(code as SubReasonCode)}
        />
      )}
      {nextPayPeriod.state === 'loading' && !nextPayPeriod.value ? (
        <ZrtSkeletalLoader />
      ) : (
        <CheckDatePeriodChoice
          originalPayPeriod={controller.originalPayPeriod!}
          nextPayPeriod={nextPayPeriod.value}
          selectedPayPeriod={controller.payPeriod}
          invalid={!controller.payPeriod && inject(FormManager).isWrong(formId, 'check_date')}
          onChange={controller.choosePayPeriod}
        />
      )}
      {nextPayPeriod.state === 'failed' && (
        <Failure
          header="void.noNextPayPeriod"
          text="void.noNextPayPeriodText"
          action={{ text: 'qel.core.label.retry', run: nextPayPeriod.again }}
        />
      )}
      {type === 'DIRECT_DEPOSIT' && <DirectDepositAcknowledgement {...agreement} />}
      {type === 'SOLVETTA' && <SolvettaVoidAgreement {...agreement} />}
      <div className="void-actions">
        <p>{text('void.summary', payee!.name, dates.day(check.checkDate))}</p>
        <QelButton kind="primary" destructive type="submit" text="void.send" autoId={`${testId}.send`} loading={isSending} />
      </div>
    </section>
  );
});
