import { useText } from '@vandrel/framework/locale';
import { openOutside } from '@vandrel/framework/open-outside';
import { pageVariables } from '@vandrel/framework/page';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { type FormEvent, type KeyboardEvent, useState } from 'react';
import { LoginField } from '../../login/login-form';
import type { LoginKey } from '../../login/texts/en';
import { portalUrl } from '../phone-server';
import { lockedUserAssistantOpener } from './assistant';
import { biometricsNameText } from './fingerprint';
import { BiometricGlyph } from './fingerprint-offer';
import { loginAnalytics } from './login-analytics';
import type { PhoneLogin } from './phone-login';
import type { PhoneLoginKey } from './texts/en';

/** The form for user name and password, with a button for fingerprint or face. */
export const PhoneForm = observer(function PhoneForm({
  login,
  isAgain,
}: {
  login: PhoneLogin;
  isAgain?: boolean;
}) {
  const text = useText<LoginKey | PhoneLoginKey>();
  const { username, password, rememberMe, refusal } = login;
  const isWrong = refusal?.kind.keepsUsername === true || undefined;
  const isSendingPassword = login.isBusy && !login.usesBiometrics;

  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (!login.canLogIn) return;
    // Closes the on-screen keyboard.
    (document.activeElement as HTMLElement | null)?.blur();
    login.logIn();
  };
  const goToPassword = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.key !== 'Enter') return;
    event.preventDefault();
    event.currentTarget.form?.querySelector<HTMLInputElement>('#password')?.focus();
  };

  return (
    <form className="login-form" onSubmit={submit} noValidate>
      <Refusal login={login} />
      <LoginField
        id="username"
        name="USER"
        label={text('login.username')}
        value={username}
        onChange={({ target }) => login.changeFields({ username: target.value })}
        onKeyDown={goToPassword}
        enterKeyHint="next"
        aria-invalid={isWrong}
        data-autofocus={username === '' || undefined}
      />
      <LoginField
        id="password"
        name="PASSWORD"
        label={text('login.password')}
        value={password}
        onChange={({ target }) => login.changeFields({ password: target.value })}
        enterKeyHint="go"
        aria-invalid={isWrong}
        data-autofocus={username !== '' || undefined}
      />
      {!isAgain && (
        <label className="phone-login-check">
          <input
            type="checkbox"
            checked={rememberMe}
            onChange={({ target }) => login.changeFields({ rememberMe: target.checked })}
          />
          {text('login.phone.rememberMe')}
        </label>
      )}
      <ZrtButton
        type="submit"
        data-variant="primary"
        aria-disabled={!login.canLogIn && !isSendingPassword}
        aria-busy={isSendingPassword}
      >
        {text('login.submit')}
      </ZrtButton>
      {login.offersBiometrics && (
        <ZrtButton
          onClick={login.useBiometrics}
          aria-disabled={isSendingPassword}
          aria-busy={login.isBusy && login.usesBiometrics}
        >
          <BiometricGlyph login={login} />
          {text('login.phone.use', biometricsNameText(login.biometrics))}
        </ZrtButton>
      )}
      <ForgottenLinks login={login} />
    </form>
  );
});

const Refusal = observer(function Refusal({ login: { refusal } }: { login: PhoneLogin }) {
  const text = useText<PhoneLoginKey>();
  const [hasAssistant, setHasAssistant] = useState(true);
  const askAssistant =
    refusal?.kind.text === 'login.phone.locked' && hasAssistant && lockedUserAssistantOpener();
  const textArgument =
    refusal?.kind.text === 'login.phone.trouble' ? refusal.code : portalUrl().host;
  return (
    refusal && (
      <p className="login-refusal" role="alert">
        {askAssistant ? (
          <>
            {text('login.phone.lockedOr')}{' '}
            <ZrtButton
              data-variant="inline"
              onClick={() => void askAssistant().then(setHasAssistant)}
            >
              {text('login.phone.lockedChat')}
            </ZrtButton>{' '}
            {text('login.phone.lockedHelp')}
          </>
        ) : (
          text(refusal.kind.text, textArgument)
        )}
      </p>
    )
  );
});

/** Links for a forgotten user name or password. They open in a window of the app. */
function ForgottenLinks({ login }: { login: PhoneLogin }) {
  const text = useText<PhoneLoginKey>();
  const siteAddress = pageVariables.jspVars.nativeurl?.['login.url'];
  if (!siteAddress) return null;
  const open = (page: 'forgot-username' | 'forgot-password') => {
    login.leaveForPage();
    openOutside(`${siteAddress}/selfhealing/index.html#${page}`).catch(() => undefined);
  };
  const openForgotUsername = () => {
    loginAnalytics.forgotUsername();
    open('forgot-username');
  };
  const openForgotPassword = () => {
    loginAnalytics.forgotPassword();
    open('forgot-password');
  };
  return (
    <div className="phone-login-links">
      <ZrtButton data-variant="inline" onClick={openForgotUsername}>
        {text('login.phone.forgotUsername')}
      </ZrtButton>
      <ZrtButton data-variant="inline" onClick={openForgotPassword}>
        {text('login.phone.forgotPassword')}
      </ZrtButton>
    </div>
  );
}
