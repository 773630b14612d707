import './login.css';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { type ComponentProps, type FormEvent, useRef, useState } from 'react';
import { type SignedInUser, type SignInRefusal, signIn } from './sign-in';
import type { LoginKey } from './texts/en';

const requiredFields = ['username', 'password'] as const;
type Field = (typeof requiredFields)[number];

export interface LoginFormProps {
  /** The most likely user. Then only the password is missing. */
  username?: string;
  /** The id of a sign-in that was started on another page. */
  transactionId?: string;
  onSignedIn(user: SignedInUser): void;
}

/** The form for user name and password. It stays until the session is open. */
export function LoginForm({ username, transactionId, onSignedIn }: LoginFormProps) {
  const text = useText<LoginKey>();
  const form = useRef<HTMLFormElement>(null);
  const [missingFields, setMissingFields] = useState<Field[]>([]);
  const [refusal, setRefusal] = useState<SignInRefusal>();
  const [isBusy, setIsBusy] = useState(false);
  const firstField: Field = username ? 'password' : 'username';

  async function submit(event: FormEvent) {
    event.preventDefault();
    if (isBusy) return;
    const fields = new FormData(form.current!);
    const credentials = {
      username: String(fields.get('username')).trim(),
      password: String(fields.get('password')),
    };
    const missing = requiredFields.filter((name) => credentials[name] === '');
    setMissingFields(missing);
    setRefusal(undefined);
    if (missing[0]) return focus(form.current, missing[0]);
    setIsBusy(true);
    const trnid = fields.get('trnid');
    const result = await signIn(trnid ? { ...credentials, trnid: String(trnid) } : credentials);
    if (typeof result === 'object') return onSignedIn(result);
    setIsBusy(false);
    setRefusal(result);
    focus(form.current, 'password');
  }

  const field = (name: Field) => (
    <LoginField
      id={name}
      name={name}
      label={text(`login.${name}`)}
      fault={missingFields.includes(name) && text(`login.${name}Missing`)}
      defaultValue={name === 'username' ? username : undefined}
      data-autofocus={name === firstField || undefined}
    />
  );

  return (
    <form className="login-form" ref={form} onSubmit={submit} noValidate>
      {refusal && (
        <p className="login-refusal" role="alert">
          {text(`login.${refusal}`)}
        </p>
      )}
      {field('username')}
      {field('password')}
      {transactionId && <input type="hidden" name="trnid" value={transactionId} />}
      <ZrtButton type="submit" data-variant="primary" aria-disabled={isBusy}>
        {text('login.submit')}
      </ZrtButton>
    </form>
  );
}

interface LoginFieldProps extends ComponentProps<'input'> {
  id: string;
  label: string;
  fault?: string | false;
}

export function LoginField({ id, label, fault, ...input }: LoginFieldProps) {
  return (
    <div className="login-field">
      <label htmlFor={id}>{label}</label>
      <input
        id={id}
        type={id === 'password' ? 'password' : 'text'}
        autoComplete={id === 'password' ? 'current-password' : 'username'}
        autoCapitalize="none"
        spellCheck={false}
        aria-invalid={Boolean(fault)}
        aria-describedby={fault ? `${id}-fault` : undefined}
        {...input}
      />
      {fault && (
        <p className="login-fault" id={`${id}-fault`}>
          {fault}
        </p>
      )}
    </div>
  );
}

function focus(form: HTMLFormElement | null, name: Field) {
  const input = form?.elements.namedItem(name) as HTMLInputElement | null;
  input?.focus();
  input?.select();
}
