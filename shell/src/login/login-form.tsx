import './login.css';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { type ComponentProps, type FormEvent, useRef, useState } from 'react';
import { type SignedInUser, type SignInRefusal, signIn } from './sign-in';
import type { LoginKey } from './texts/en';

const required = ['username', 'password'] as const;
type Field = (typeof required)[number];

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
  const [missing, setMissing] = useState<Field[]>([]);
  const [refusal, setRefusal] = useState<SignInRefusal>();
  const [busy, setBusy] = useState(false);
  const first: Field = username ? 'password' : 'username';

  async function submit(event: FormEvent) {
    event.preventDefault();
    if (busy) return;
    const fields = new FormData(form.current!);
    const typed = {
      username: String(fields.get('username')).trim(),
      password: String(fields.get('password')),
    };
    const empty = required.filter((name) => typed[name] === '');
    setMissing(empty);
    setRefusal(undefined);
    if (empty[0]) return focus(form.current, empty[0]);
    setBusy(true);
    const trnid = fields.get('trnid');
    const answer = await signIn({ ...typed, ...(trnid && { trnid: String(trnid) }) });
    if (typeof answer === 'object') return onSignedIn(answer);
    setBusy(false);
    setRefusal(answer);
    focus(form.current, 'password');
  }

  const field = (name: Field) => (
    <LoginField
      id={name}
      name={name}
      label={text(`login.${name}`)}
      fault={missing.includes(name) && text(`login.${name}Missing`)}
      defaultValue={name === 'username' ? username : undefined}
      data-autofocus={name === first || undefined}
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
      <ZrtButton type="submit" data-variant="primary" aria-disabled={busy}>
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
