import './login.css';
import { inject } from '@vandrel/framework/injector';
import { fallbackLanguage, queryWithLanguage, rememberLanguage } from '@vandrel/framework/language';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { pageVariables } from '@vandrel/framework/page';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { type FormEvent, useLayoutEffect, useRef, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { Brand } from '../frame/brand';
import { OtherTabs } from '../session/other-tabs';
import { type Refusal, type SignedIn, setLoginData, signIn } from './sign-in';
import type { LoginKey } from './texts/en';

const texts = (locale: string) => (locale === 'es' ? import('./texts/es').then(({ es }) => es) : import('./texts/en').then(({ en }) => en));

/** Draws the form and settles when somebody has signed in. */
export async function showLogin(ready: () => void): Promise<void> {
  const locale = inject(LocaleService);
  locale.setLocaleId(locale.getLocaleId());
  locale.addTranslationPath(texts);
  await locale.ready();
  const tabs = inject(OtherTabs);
  const endHearing = tabs.hear('signedIn', () => location.reload());
  const user = await new Promise<SignedIn>((resolve) => {
    const root = createRoot(document.getElementById('login')!);
    root.render(<LoginForm onReady={ready} onSignedIn={resolve} />);
  });
  endHearing();
  tabs.tell('signedIn', user.guid);
  setLoginData(user.key, user.lastLogin, user.guid, user.username);
  // Staff work on a page of their own kind, which the server makes out anew.
  if (!user.isExternalUser) {
    location.reload();
    await new Promise(() => undefined);
  }
}

const required = ['username', 'password'] as const;
type Field = (typeof required)[number];

function LoginForm({ onReady, onSignedIn }: { onReady(): void; onSignedIn(user: SignedIn): void }) {
  const text = useText<LoginKey>();
  const form = useRef<HTMLFormElement>(null);
  const [missing, setMissing] = useState<Field[]>([]);
  const [refusal, setRefusal] = useState<Refusal>();
  const [busy, setBusy] = useState(false);
  const transaction = pageVariables.get<string>('trnId');
  const asDocument = pageVariables.jspVars.authreq === 'dnld';

  useLayoutEffect(() => {
    onReady();
    focus(form.current, 'username');
  }, [onReady]);

  async function submit(event: FormEvent) {
    event.preventDefault();
    if (busy) return;
    const fields = new FormData(form.current!);
    const typed = { username: String(fields.get('username')).trim(), password: String(fields.get('password')) };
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
    <div className="login-field">
      <label htmlFor={name}>{text(`login.${name}`)}</label>
      <input
        id={name}
        name={name}
        type={name === 'password' ? 'password' : 'text'}
        autoComplete={name === 'password' ? 'current-password' : 'username'}
        autoCapitalize="none"
        spellCheck={false}
        aria-invalid={missing.includes(name)}
        aria-describedby={missing.includes(name) ? `${name}-fault` : undefined}
      />
      {missing.includes(name) && (
        <p className="login-fault" id={`${name}-fault`}>
          {text(`login.${name}Missing`)}
        </p>
      )}
    </div>
  );

  return (
    <main className="login-card">
      <Brand />
      <h1>{text('login.title')}</h1>
      {asDocument && <p role="alert">{text('login.documentFirst')}</p>}
      <form ref={form} onSubmit={submit} noValidate>
        {refusal && (
          <p className="login-refusal" role="alert">
            {text(`login.${refusal}`)}
          </p>
        )}
        {field('username')}
        {field('password')}
        {transaction && <input type="hidden" name="trnid" value={transaction} />}
        <ZrtButton type="submit" data-variant="primary" aria-disabled={busy}>
          {text('login.submit')}
        </ZrtButton>
      </form>
      <LanguageLink />
    </main>
  );
}

function LanguageLink() {
  const text = useText<LoginKey>();
  const other = inject(LocaleService).getLocaleId() === fallbackLanguage ? 'es' : 'en';
  return (
    <a className="login-language" lang={other} href={`${queryWithLanguage(other)}${location.hash}`} onClick={() => rememberLanguage(other)}>
      {text('login.otherLanguage')}
    </a>
  );
}

function focus(form: HTMLFormElement | null, name: string) {
  const input = form?.elements.namedItem(name) as HTMLInputElement | null;
  input?.focus();
  input?.select();
}
