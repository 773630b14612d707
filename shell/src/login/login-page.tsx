import { inject } from '@vandrel/framework/injector';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { pageVariables } from '@vandrel/framework/page';
import { useLayoutEffect } from 'react';
import { createRoot } from 'react-dom/client';
import { Brand } from '../frame/brand';
import { OtherTabs } from '../session/other-tabs';
import { LanguageLink } from './language-link';
import { LoginForm } from './login-form';
import { continueAs, type SignedInUser } from './sign-in';
import type { LoginKey } from './texts/en';
import { loginTexts } from './texts/texts';

/** Shows the sign-in form, and resolves when the user has signed in. */
export async function showLogin(onReady: () => void): Promise<void> {
  const locale = inject(LocaleService);
  locale.setLocaleId(locale.getLocaleId());
  locale.addTranslationPath(loginTexts);
  await locale.ready();
  const tabs = inject(OtherTabs);
  const stopListening = tabs.listen('signedIn', () => location.reload());
  const user = await new Promise<SignedInUser>((resolve) => {
    const root = createRoot(document.getElementById('login')!);
    root.render(<LoginPage onReady={onReady} onSignedIn={resolve} />);
  });
  stopListening();
  tabs.send('signedIn', user.guid);
  await continueAs(user);
}

function LoginPage({
  onReady,
  onSignedIn,
}: {
  onReady(): void;
  onSignedIn(user: SignedInUser): void;
}) {
  const text = useText<LoginKey>();
  useLayoutEffect(() => {
    onReady();
    document.getElementById('username')?.focus();
  }, [onReady]);
  return (
    <main className="login-card">
      <Brand />
      <h1>{text('login.title')}</h1>
      {pageVariables.jspVars.authreq === 'dnld' && (
        <p role="alert">{text('login.documentFirst')}</p>
      )}
      <LoginForm transactionId={pageVariables.get<string>('trnId')} onSignedIn={onSignedIn} />
      <LanguageLink />
    </main>
  );
}
