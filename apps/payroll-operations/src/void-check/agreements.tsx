import { useText } from '@vandrel/framework/locale';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import type { InputHTMLAttributes } from 'react';
import type { Key } from './texts/en';

interface AgreementProps {
  testId: string;
  checked: boolean;
  invalid: boolean;
  onChange(isTicked: boolean): void;
}

/** Confirms that the user understands: voiding a direct deposit doesn't bring the money back. */
export function DirectDepositAcknowledgement(agreement: AgreementProps) {
  const text = useText<Key>();
  const { testId, invalid } = agreement;
  return (
    <div className="void-agreement" data-testid={`${testId}.directDepositCheckboxContainer`}>
      <label className="qel-check" data-testid={`${testId}.directDepositCheckboxLabel`}>
        <input
          {...boxOf(agreement, errorIds.directDeposit)}
          data-testid={`${testId}.directDepositCheckbox`}
        />
        {text('void.directDepositAcknowledgementCheckboxLabel')}
      </label>
      {invalid && (
        <ZrtFormError
          id={errorIds.directDeposit}
          data-testid={`${testId}.directDepositAcknowledgementError`}
        >
          {text('void.directDepositAgreementError')}
        </ZrtFormError>
      )}
    </div>
  );
}

export function SolvettaVoidAgreement(agreement: AgreementProps) {
  const text = useText<Key>();
  const { testId, invalid } = agreement;
  return (
    <fieldset className="void-agreement">
      <legend data-testid={`${testId}.label`}>{text('void.solvettaVoidAgreementHeader')}</legend>
      <label className="qel-check">
        <input {...boxOf(agreement, errorIds.solvetta)} data-testid={`${testId}.checkbox`} />
        <span data-testid={`${testId}.content`}>{text('void.solvettaVoidAgreement')}</span>
      </label>
      {invalid && (
        <ZrtFormError id={errorIds.solvetta} data-testid={`${testId}.error`}>
          {text('void.solvettaAgreementError')}
        </ZrtFormError>
      )}
    </fieldset>
  );
}

const errorIds = {
  directDeposit: 'direct-deposit-acknowledgement-error',
  solvetta: 'solvetta-agreement-error',
};

const boxOf = (
  { checked, invalid, onChange }: AgreementProps,
  errorId: string,
): InputHTMLAttributes<HTMLInputElement> => ({
  type: 'checkbox',
  name: 'agreement',
  required: true,
  checked,
  'aria-invalid': invalid,
  'aria-describedby': invalid ? errorId : undefined,
  onChange: ({ target }) => onChange(target.checked),
});
