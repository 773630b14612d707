import './void-check.css';
import { useController } from '@vandrel/framework/controller';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelDatePicker } from '@vandrel/framework/kit/date-picker';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { Failure } from '@vandrel/framework/kit/failure';
import { MoreRows } from '@vandrel/framework/kit/more-rows';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import type { Pages } from '@vandrel/framework/pages';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { format, parseISO } from 'date-fns';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect } from 'react';
import { DirectDepositAcknowledgement, SolvettaVoidAgreement } from './agreements';
import { checkAmount } from './check-amount';
import { CheckDatePeriodChoice } from './check-date-period-choice';
import { PayeePickerField } from './payee-picker';
import { type SubReasonCode, subReasonsOf } from './reasons';
import type { Key } from './texts/en';
import { checkTypeOf, isOutstandingSolvetta, VoidCheckController } from './void-check-controller';
import { VoidCompleteView } from './void-complete-view';
import { VoidReasonSelect } from './void-reason-select';
import { step, type VoidableCheck } from './voidable-checks';

const testId = 'vandrel.app.voidCheck';

export const VoidCheckStubApp = observer(function VoidCheckStubApp() {
  const controller = useController(() => new VoidCheckController());
  const { voided, source, company } = controller;
  return (
    <div className="void-check">
      <QelUnifiedHeader
        titleKey="void.title"
        breadcrumb={
          !voided && (
            <QelBackLink otherwise={{ title: 'void.toPayrollCenter', open: controller.leave }} />
          )
        }
      />
      {voided && (
        <VoidCompleteView
          checkType={checkTypeOf(voided.check)}
          isOutstandingSolvetta={isOutstandingSolvetta(voided.check)}
          voided={voided}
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
  const { company, payee, check, checks } = controller;
  useLayoutEffect(() => controller.registerLeaveGuard(), [controller]);
  return (
    <EditFields edit={controller.edit}>
      {() => (
        <>
          <section className="zrt-container">
            <PayeePickerField
              company={company!}
              payee={payee}
              dataTestId={`${testId}.payee`}
              onSelect={controller.choosePayee}
            />
            {checks && <CheckChoice controller={controller} checks={checks} />}
          </section>
          {check && <VoidDetails controller={controller} check={check} />}
        </>
      )}
    </EditFields>
  );
});

interface CheckChoiceProps {
  controller: VoidCheckController;
  checks: Pages<VoidableCheck>;
}

const CheckChoice = observer(function CheckChoice({ controller, checks }: CheckChoiceProps) {
  const text = useText<Key>();
  const { checkDate } = controller;
  const { rows, total = 0, isEmpty } = checks;
  return (
    <fieldset className="void-checks">
      <legend>{text('void.whichCheck')}</legend>
      {(total > step || checkDate) && (
        <QelDatePicker
          label="void.checkDate"
          typing={false}
          value={checkDate ? parseISO(checkDate) : null}
          onChange={(date) => controller.filterBy(date && format(date, 'yyyy-MM-dd'))}
        />
      )}
      <div className="void-check-rows">
        {rows.map((check) => (
          <CheckRow
            key={check.stubId}
            check={check}
            isChosen={check.stubId === controller.check?.stubId}
            onChoose={() => controller.chooseCheck(check)}
          />
        ))}
      </div>
      {isEmpty && <p role="status">{text(checkDate ? 'void.noCheckOnDay' : 'void.noChecks')}</p>}
      <MoreRows pages={checks} />
    </fieldset>
  );
});

function CheckRow({
  check,
  isChosen,
  onChoose,
}: {
  check: VoidableCheck;
  isChosen: boolean;
  onChoose(): void;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { checkNbr, checkDate } = check;
  const amount = checkAmount(check);
  const kind = text(`void.kind.${checkTypeOf(check)}`);
  const number = checkNbr && text('void.number', checkNbr);
  return (
    <label>
      <input
        type="radio"
        name="check"
        value={check.stubId}
        checked={isChosen}
        onChange={onChoose}
      />
      <span>
        <strong>{dates.day(checkDate) || '–'}</strong>
        <small>{[kind, number].filter(Boolean).join(' · ')}</small>
      </span>
      {amount && <span className="void-amount">{amount}</span>}
    </label>
  );
}

const VoidDetails = observer(function VoidDetails({
  controller,
  check,
}: {
  controller: VoidCheckController;
  check: VoidableCheck;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { edit, nextPayPeriod, payee } = controller;
  const { reason, subReason, hasAgreed } = edit.value;
  const type = checkTypeOf(check);
  const agreement = {
    testId,
    checked: hasAgreed,
    invalid: !hasAgreed && inject(FormManager).isWrong(edit.formId, 'agreement'),
    onChange: edit.field('hasAgreed').onChange,
  };
  return (
    <section className="zrt-container">
      <VoidReasonSelect
        label="void.reason"
        selectedOption={reason}
        context={{ id: `${testId}.reason` }}
        onSelect={(code) => edit.change({ reason: code, subReason: '' })}
      />
      {subReasonsOf(reason).length > 0 && (
        <VoidReasonSelect
          label="void.subReason"
          selectedOption={subReason}
          context={{ id: `${testId}.subReason`, voidReasonCode: reason }}
          onSelect={(code) => edit.change({ subReason: code as SubReasonCode })}
        />
      )}
      {nextPayPeriod.state === 'loading' && !nextPayPeriod.value ? (
        <ZrtSkeletalLoader />
      ) : (
        <CheckDatePeriodChoice
          originalPayPeriod={controller.originalPayPeriod!}
          nextPayPeriod={nextPayPeriod.value}
          selectedPayPeriod={controller.payPeriod}
          invalid={!controller.payPeriod && inject(FormManager).isWrong(edit.formId, 'check_date')}
          onChange={(payPeriod) => edit.change({ payPeriod })}
        />
      )}
      {nextPayPeriod.state === 'failed' && (
        <Failure
          header="void.noNextPayPeriod"
          text="void.noNextPayPeriodText"
          action={{ text: 'qel.core.label.retry', run: nextPayPeriod.reload }}
        />
      )}
      {type === 'DIRECT_DEPOSIT' && <DirectDepositAcknowledgement {...agreement} />}
      {type === 'SOLVETTA' && <SolvettaVoidAgreement {...agreement} />}
      <div className="void-actions">
        <p>{text('void.summary', payee!.name, dates.day(check.checkDate) || '–')}</p>
        <QelButton
          kind="primary"
          destructive
          type="submit"
          text="void.send"
          autoId={`${testId}.send`}
          loading={edit.isSending}
        />
      </div>
    </section>
  );
});
