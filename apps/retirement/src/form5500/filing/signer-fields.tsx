import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { observer } from 'mobx-react-lite';
import { HelpText } from '../help-text';
import { ids } from './ids';
import { credentialHelp } from './settings';
import { anotherSignerName, type SignerType, type Signing } from './signing';
import type { Key } from './texts/en';

const id = ids.SUBMIT_FORM;

interface SignerProps {
  signing: Signing;
  type: SignerType;
}

/** The fields for the name, id and PIN of a signer. Their values are stored nowhere else. */
export const SignerCredentials = observer(function SignerCredentials({
  signing,
  type,
}: SignerProps) {
  const text = useText<Key>();
  const credentialErrorId = signing.isUnknownSigner ? `${type}_ERROR` : undefined;
  return (
    <div className="form5500-signer">
      <CredentialField
        name={`${type}_NAME`}
        label={text(
          'retirement.compliance.5500.submitForm.name.label',
          text(`form5500.signer.${type}`),
        )}
        placeholder={text('retirement.compliance.5500.submitForm.name.placeholder')}
        error="form5500.signer.nameMissing"
        maxLength={35}
        testId={testId(id.NAME, type)}
      />
      <CredentialField
        name={`${type}_ID`}
        label={text('retirement.compliance.5500.submitForm.id.label')}
        placeholder={text('retirement.compliance.5500.submitForm.id.placeholder')}
        error="form5500.signer.idMissing"
        maxLength={8}
        link="retirement.compliance.5500.submitForm.forgotId"
        testId={testId(id.ID, type)}
        credentialErrorId={credentialErrorId}
        onInput={signing.clearUnknownSigner}
      />
      <CredentialField
        isSecret
        name={`${type}_PIN`}
        label={text('retirement.compliance.5500.submitForm.pin.label')}
        placeholder={text('retirement.compliance.5500.submitForm.pin.placeholder')}
        error="form5500.signer.pinMissing"
        maxLength={4}
        link="retirement.compliance.5500.submitForm.forgotPin"
        testId={testId(id.PIN, type)}
        credentialErrorId={credentialErrorId}
        onInput={signing.clearUnknownSigner}
      />
      {credentialErrorId && (
        <ZrtFormError id={credentialErrorId} role="alert">
          <HelpText>{text('retirement.compliance.5500.signature.error')}</HelpText>
        </ZrtFormError>
      )}
    </div>
  );
});

interface CredentialFieldProps {
  name: string;
  label: string;
  placeholder: string;
  error: Key;
  maxLength: number;
  testId: string;
  isSecret?: boolean;
  /** The text of the link to the agency's help, shown below the field. */
  link?: Key;
  /** The id of the element that says that the agency doesn't know the signer. */
  credentialErrorId?: string;
  onInput?(): void;
}

function CredentialField({
  name,
  label,
  placeholder,
  error,
  maxLength,
  testId,
  isSecret,
  link,
  credentialErrorId,
  onInput,
}: CredentialFieldProps) {
  const text = useText<Key>();
  return (
    <div data-testid={`${testId}.field`}>
      <QelField name={name} label={label} required error={error}>
        {(control) => (
          <input
            {...control}
            type={isSecret ? 'password' : 'text'}
            placeholder={placeholder}
            maxLength={maxLength}
            // Otherwise, browsers would fill in the user's portal password.
            autoComplete={isSecret ? 'new-password' : 'off'}
            spellCheck={false}
            aria-invalid={credentialErrorId !== undefined || control['aria-invalid']}
            aria-describedby={credentialErrorId ?? control['aria-describedby']}
            data-testid={testId}
            onInput={onInput}
          />
        )}
      </QelField>
      {link && credentialHelp && (
        <a href={credentialHelp} target="_blank" rel="noreferrer">
          {text(link)}
        </a>
      )}
    </div>
  );
}

/** Asks whether the plan's sponsor signs, too. */
export const MoreSigners = observer(function MoreSigners({
  signing,
}: Pick<SignerProps, 'signing'>) {
  const text = useText<Key>();
  const { hasSponsor } = signing;
  return (
    <>
      <fieldset className="qel-radios">
        <legend>{text('retirement.compliance.5500.submitForm.moreSignersLabel')}</legend>
        <div className="form5500-choices">
          {(['yes', 'no'] as const).map((answer) => (
            <label key={answer} className="qel-check">
              <input
                type="radio"
                name={anotherSignerName}
                value={`${answer === 'yes'}`}
                checked={hasSponsor === (answer === 'yes')}
                data-testid={`${id.MORE_SIGNERS}.${answer}`}
                onChange={() => signing.signAlone(answer === 'no')}
              />
              {text(`retirement.compliance.5500.submitForm.moreSigners.${answer}`)}
            </label>
          ))}
        </div>
      </fieldset>
      {hasSponsor && <SignerCredentials signing={signing} type="SPONSOR" />}
    </>
  );
});
