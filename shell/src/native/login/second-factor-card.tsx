import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { type FormEvent, type ReactNode, useEffect, useState } from 'react';
import { LoginField } from '../../login/login-form';
import type { DeliveryMethod, PhoneChoice } from './login-library';
import { takeFocus } from './login-view-title';
import type { SecondFactor } from './second-factor';
import type { PhoneLoginKey } from './texts/en';

/**
 * Shows one step of the two-factor authentication: a question, the choice of delivery, or a code.
 */
export const SecondFactorCard = observer(function SecondFactorCard({
  factor,
  onCancel,
}: {
  factor: SecondFactor;
  onCancel(): void;
}) {
  const text = useText<PhoneLoginKey>();
  const Section = { VERIFY_SECQ: Question, CHOOSE_DEL: Delivery, VERIFY_OTP: Code }[factor.section];
  return (
    <>
      <Section key={factor.section} factor={factor} />
      <ZrtButton data-variant="tertiary" onClick={onCancel}>
        {text('login.phone.cancel')}
      </ZrtButton>
    </>
  );
});

interface SectionFormProps {
  factor: SecondFactor;
  canContinue: boolean;
  onSubmit(): void;
  children: ReactNode;
}

const SectionForm = observer(function SectionForm({
  factor,
  canContinue,
  onSubmit,
  children,
}: SectionFormProps) {
  const text = useText<PhoneLoginKey>();
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (canContinue && !factor.isBusy) onSubmit();
  };
  return (
    <form className="login-form" onSubmit={submit} noValidate>
      {children}
      <ZrtButton
        type="submit"
        data-variant="primary"
        aria-disabled={!canContinue}
        aria-busy={factor.isBusy}
      >
        {text('login.phone.continue')}
      </ZrtButton>
    </form>
  );
});

interface EntryFieldProps {
  factor: SecondFactor;
  label: string;
  isCode?: boolean;
}

const EntryField = observer(function EntryField({ factor, label, isCode }: EntryFieldProps) {
  const text = useText<PhoneLoginKey>();
  return (
    <LoginField
      id={isCode ? 'mfa-otp-input' : 'mfa-sec-input'}
      label={label}
      fault={factor.failure && text(factor.failure)}
      value={factor.input}
      onChange={({ target }) => factor.enter(target.value)}
      autoComplete={isCode ? 'one-time-code' : 'off'}
      inputMode={isCode ? 'numeric' : undefined}
      enterKeyHint="go"
      data-autofocus
      autoFocus
    />
  );
});

const Question = observer(function Question({ factor }: { factor: SecondFactor }) {
  const { securityQuestion = '' } = factor.loginAnswer;
  return (
    <SectionForm factor={factor} canContinue={factor.input.trim() !== ''} onSubmit={factor.answer}>
      <EntryField factor={factor} label={securityQuestion} />
      <RememberDevice factor={factor} />
    </SectionForm>
  );
});

const deliveryMethods: readonly { method: DeliveryMethod; label: PhoneLoginKey }[] = [
  { method: 'SMS', label: 'login.phone.sms' },
  { method: 'VOICE', label: 'login.phone.voice' },
];

const Delivery = observer(function Delivery({ factor }: { factor: SecondFactor }) {
  const text = useText<PhoneLoginKey>();
  const phones: PhoneChoice[] = factor.loginAnswer.phones?.secondaryPhone
    ? ['PRIMARY', 'SECONDARY']
    : ['PRIMARY'];
  return (
    <SectionForm factor={factor} canContinue onSubmit={factor.sendCode}>
      {factor.failure && (
        <p className="login-refusal" role="alert">
          {text(factor.failure)}
        </p>
      )}
      <fieldset className="phone-login-choice">
        <legend>{text('login.phone.howToSend')}</legend>
        {deliveryMethods.map(({ method, label }) => (
          <label key={method} className="phone-login-check">
            <input
              type="radio"
              name="method"
              checked={factor.method === method}
              onChange={() => factor.choose({ method })}
              ref={factor.method === method ? takeFocus : undefined}
            />
            {text(label)}
          </label>
        ))}
      </fieldset>
      <div className="login-field">
        {phones.length === 1 ? (
          <p>{factor.numberOf('PRIMARY')}</p>
        ) : (
          <>
            <label htmlFor="mfa-number">{text('login.phone.number')}</label>
            <select
              id="mfa-number"
              value={factor.phone}
              onChange={({ target }) => factor.choose({ phone: target.value as PhoneChoice })}
            >
              {phones.map((phone) => (
                <option key={phone} value={phone}>
                  {factor.numberOf(phone)}
                </option>
              ))}
            </select>
          </>
        )}
      </div>
    </SectionForm>
  );
});

const Code = observer(function Code({ factor }: { factor: SecondFactor }) {
  const text = useText<PhoneLoginKey>();
  const secondsLeft = useSecondsUntil(factor.expiresAt);
  const isExpired = secondsLeft === 0;
  const time = `${Math.floor(secondsLeft / 60)}:${String(secondsLeft % 60).padStart(2, '0')}`;
  return (
    <SectionForm
      factor={factor}
      canContinue={!isExpired && factor.input.trim() !== ''}
      onSubmit={factor.checkCode}
    >
      <p>
        {text(
          factor.method === 'SMS' ? 'login.phone.sentSms' : 'login.phone.sentVoice',
          factor.numberOf(),
        )}
      </p>
      <EntryField factor={factor} label={text('login.phone.code')} isCode />
      {isExpired ? (
        <p role="status">
          {text('login.phone.expired')}{' '}
          <ZrtButton data-variant="inline" onClick={factor.resend}>
            {text('login.phone.resend')}
          </ZrtButton>
        </p>
      ) : (
        <p className={secondsLeft <= 30 ? 'timer-warning-color' : undefined}>
          {text('login.phone.timeLeft', time)}
        </p>
      )}
      <ZrtButton data-variant="inline" onClick={factor.chooseOtherWay}>
        {text('login.phone.otherWay')}
      </ZrtButton>
      <RememberDevice factor={factor} />
    </SectionForm>
  );
});

/**
 * Returns the seconds that are left. It reads the clock instead of counting, because timers stop
 * while the phone sleeps.
 */
function useSecondsUntil(end: number): number {
  const readSecondsLeft = () => Math.max(0, Math.ceil((end - Date.now()) / 1000));
  const [, renderAgain] = useState(0);
  const seconds = readSecondsLeft();
  const isRunning = seconds > 0;
  useEffect(() => {
    if (!isRunning) return;
    const timer = setInterval(() => renderAgain((count) => count + 1), 1000);
    return () => clearInterval(timer);
  }, [isRunning]);
  return seconds;
}

/** How long the explanation is visible, in milliseconds. */
const explanationTime = 10_000;

const RememberDevice = observer(function RememberDevice({ factor }: { factor: SecondFactor }) {
  const text = useText<PhoneLoginKey>();
  const [isExplained, setIsExplained] = useState(false);
  useEffect(() => {
    if (!isExplained) return;
    const timer = setTimeout(() => setIsExplained(false), explanationTime);
    return () => clearTimeout(timer);
  }, [isExplained]);
  const { hideRememberMe, securityLevel } = factor.loginAnswer;
  if (hideRememberMe) return null;
  const isForbidden = securityLevel === 'LEVEL_THREE';
  return (
    <div className="phone-login-device">
      <label className="phone-login-check" aria-disabled={isForbidden}>
        <input
          id="mfa-remember-device"
          type="checkbox"
          checked={factor.remembersDevice}
          disabled={isForbidden}
          onChange={({ target }) => factor.choose({ remembersDevice: target.checked })}
        />
        {text('login.phone.rememberDevice')}
      </label>
      {isForbidden && (
        <ZrtButton
          data-variant="inline"
          aria-expanded={isExplained}
          onClick={() => setIsExplained(!isExplained)}
        >
          {text('login.phone.whyNotRemember')}
        </ZrtButton>
      )}
      <p className="phone-login-reason" role="status">
        {isExplained && text('login.phone.levelThree')}
      </p>
    </div>
  );
});
