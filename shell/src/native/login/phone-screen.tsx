import '../../login/login.css';
import './phone-login.css';
import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { userInfo } from '@vandrel/framework/user';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { Brand } from '../../frame/brand';
import { LanguageLink } from '../../login/language-link';
import { continueAs, type SignedInUser, setLoginData } from '../../login/sign-in';
import type { LoginKey } from '../../login/texts/en';
import { loginTexts } from '../../login/texts/texts';
import { whenLaunchLinkHandled } from '../links';
import { testServers } from '../phone-server';
import { FingerprintOffer } from './fingerprint-offer';
import { loginAnalytics } from './login-analytics';
import { registerLoginPreferences } from './login-preferences';
import { LoginViewTitle } from './login-view-title';
import { MoreLoginView } from './more-login-view';
import { PhoneForm } from './phone-form';
import { PhoneLogin } from './phone-login';
import { SecondFactorCard } from './second-factor-card';
import { ServerChoice } from './server-choice';
import { hideSplashScreenWhenReady } from './splash-screen';
import type { PhoneLoginKey } from './texts/en';
import { phoneLoginTexts } from './texts/texts';
import { useBackKey } from './use-back-key';

/** Shows the sign-in of the phone app. Resolves when the page can continue. */
export async function showLogin(onLoginReady: () => void): Promise<void> {
  const locale = inject(LocaleService);
  locale.setLocaleId(locale.getLocaleId());
  registerLoginPreferences();
  await Promise.all([locale.ready([loginTexts, phoneLoginTexts]), whenLaunchLinkHandled()]);
  const onReady = () => {
    onLoginReady();
    hideSplashScreenWhenReady();
  };
  const user = await new Promise<SignedInUser>((resolve) => {
    const root = createRoot(document.getElementById('login')!);
    root.render(<PhonePage onReady={onReady} onDone={resolve} />);
  });
  await continueAs(user);
}

/**
 * How often testers must tap on the logo to choose another server. It only works if the build names
 * test servers.
 */
const tapsToServers = 5;

const PhonePage = observer(function PhonePage({
  onReady,
  onDone,
}: {
  onReady(): void;
  onDone(user: SignedInUser): void;
}) {
  const login = useController(() => new PhoneLogin({ onDone }));
  const [showsMore, setShowsMore] = useState(false);
  const [taps, setTaps] = useState(0);
  useLayoutEffect(onReady, [onReady]);
  const openMore = () => {
    loginAnalytics.openMore();
    setShowsMore(true);
  };
  const closeMore = () => {
    loginAnalytics.leaveMore();
    setShowsMore(false);
  };
  const currentView = () => {
    const canChooseServer = taps >= tapsToServers && testServers().length > 0;
    if (canChooseServer && !login.isBusy) return <ServerChoice onBack={() => setTaps(0)} />;
    if (showsMore && !login.isBusy) return <MoreLoginView onBack={closeMore} />;
    return <LoginViews login={login} onMore={openMore} />;
  };
  return (
    <main className="login-card">
      {/* biome-ignore lint/a11y/noStaticElementInteractions: for testers only. */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the same. */}
      <div onClick={() => setTaps(taps + 1)}>
        <Brand />
      </div>
      {currentView()}
    </main>
  );
});

const LoginViews = observer(function LoginViews({
  login,
  onMore,
}: {
  login: PhoneLogin;
  onMore(): void;
}) {
  const text = useText<LoginKey | PhoneLoginKey>();
  useBackKey(login.state === 'mfa' ? login.cancelSecondFactor : undefined);
  if (login.isOffering) return <FingerprintOffer login={login} />;
  if (login.secondFactor) {
    return (
      <>
        <LoginViewTitle>{text('login.phone.verify')}</LoginViewTitle>
        <SecondFactorCard factor={login.secondFactor} onCancel={login.cancelSecondFactor} />
      </>
    );
  }
  return (
    <>
      <LoginViewTitle>{text('login.title')}</LoginViewTitle>
      <PhoneForm login={login} />
      <ZrtButton data-variant="tertiary" onClick={onMore}>
        {text('login.phone.more')}
      </ZrtButton>
      <LanguageLink />
    </>
  );
});

/** Loads the sign-in form for a page whose session has ended, with its texts. */
export async function fetchPhoneSignIn() {
  await inject(LocaleService).ready([loginTexts, phoneLoginTexts]);
  return PhoneSignInAgain;
}

const PhoneSignInAgain = observer(function PhoneSignInAgain({
  data: { onSignedIn },
}: DialogProps<{ onSignedIn(guid?: string): void }>) {
  const text = useText<LoginKey | PhoneLoginKey>();
  const login = useController(() => {
    const onSession = (user: SignedInUser) => {
      setLoginData(user);
      onSignedIn(user.guid);
    };
    return new PhoneLogin({ userToRenew: userInfo(), onSession });
  });
  return (
    <DialogFrame
      title={login.secondFactor ? 'login.phone.verify' : 'login.again.title'}
      testId="sign-in-again"
    >
      <div className="login-again">
        {login.secondFactor ? (
          <SecondFactorCard factor={login.secondFactor} onCancel={login.cancelSecondFactor} />
        ) : (
          <>
            <p>{text('login.again.text')}</p>
            <PhoneForm login={login} isAgain />
          </>
        )}
      </div>
    </DialogFrame>
  );
});
