import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { biometricsNameText } from './fingerprint';
import { LoginViewTitle } from './login-view-title';
import type { PhoneLogin } from './phone-login';
import type { PhoneLoginKey } from './texts/en';

/** Asks whether the user wants to sign in by fingerprint or face from now on. */
export const FingerprintOffer = observer(function FingerprintOffer({
  login,
}: {
  login: PhoneLogin;
}) {
  const text = useText<PhoneLoginKey>();
  const [showsTerms, setShowsTerms] = useState(false);
  const [isAccepted, setIsAccepted] = useState(false);
  const name = biometricsNameText(login.biometrics);
  // True after the user's choice, while the portal is loading.
  const isDone = login.state !== 'activatingTouchId';
  return (
    <div className="login-form" key={String(showsTerms)}>
      <LoginViewTitle>
        {text(showsTerms ? 'login.phone.disclaimer' : 'login.phone.setup', name)}
      </LoginViewTitle>
      {showsTerms ? (
        <>
          <p>{text('login.phone.disclaimerText', name)}</p>
          <label className="phone-login-check">
            <input
              type="checkbox"
              checked={isAccepted}
              onChange={({ target }) => setIsAccepted(target.checked)}
            />
            {text('login.phone.accept')}
          </label>
          <ZrtButton
            data-variant="primary"
            aria-disabled={!isAccepted}
            aria-busy={isDone}
            onClick={login.setUpTouchId}
          >
            {text('login.phone.use', name)}
          </ZrtButton>
        </>
      ) : (
        <>
          <BiometricGlyph login={login} />
          <p>
            {text(
              login.isUsedBySomebodyElse ? 'login.phone.setupOther' : 'login.phone.setupText',
              name,
            )}
          </p>
          <ZrtButton data-variant="primary" aria-busy={isDone} onClick={() => setShowsTerms(true)}>
            {text('login.phone.next')}
          </ZrtButton>
        </>
      )}
      <ZrtButton aria-disabled={isDone} onClick={login.skipTouchId}>
        {text('login.phone.skip')}
      </ZrtButton>
    </div>
  );
});

export const BiometricGlyph = observer(function BiometricGlyph({ login }: { login: PhoneLogin }) {
  return (
    <svg zrt-glyph="" aria-hidden="true">
      <use href={`#zarnet-g-glyph-${login.biometrics === 'FACE' ? 'face-scan' : 'fingerprint'}`} />
    </svg>
  );
});
