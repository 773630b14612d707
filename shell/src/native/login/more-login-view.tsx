import { useText } from '@vandrel/framework/locale';
import { openOutside } from '@vandrel/framework/open-outside';
import { pageVariables } from '@vandrel/framework/page';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { loginAnalytics } from './login-analytics';
import { LoginViewTitle } from './login-view-title';
import type { PhoneLoginKey } from './texts/en';
import { useBackKey } from './use-back-key';

/** The firm's public website. Undefined if the build doesn't set it. */
const publicSite = import.meta.env.VITE_PUBLIC_SITE || undefined;

/** Credit bureaus at which users can place a fraud alert. Each bureau informs the others. */
const bureaus = [
  ['Equifax', '1-800-525-6285'],
  ['TransUnion', '1-800-680-7289'],
  ['Experian', '1-888-397-3742'],
] as const;

/** Links for visitors who have no account yet, such as signing up. */
export const MoreLoginView = observer(function MoreLoginView({ onBack }: { onBack(): void }) {
  const text = useText<PhoneLoginKey>();
  const [showsSecurity, showSecurity] = useState(false);
  const signUp = pageVariables.jspVars.nativeurl?.['signup.url'];
  const open = (report: () => void, address: string, target: '_blank' | '_system') => () => {
    report();
    openOutside(address, target).catch(() => undefined);
  };
  const closeSecurity = () => {
    loginAnalytics.leaveSecurity();
    showSecurity(false);
  };
  useBackKey(showsSecurity ? closeSecurity : onBack);
  if (showsSecurity) return <SecurityInfo onClose={closeSecurity} />;
  const openSecurity = () => {
    loginAnalytics.openSecurity();
    showSecurity(true);
  };
  const links: [PhoneLoginKey, (() => void) | undefined][] = [
    ['login.phone.security', openSecurity],
    [
      'login.phone.privacy',
      publicSite &&
        open(loginAnalytics.privacyPolicy, `${publicSite}/corporate/security/privacy`, '_system'),
    ],
    [
      'login.phone.terms',
      publicSite && open(loginAnalytics.termsOfUse, `${publicSite}/corporate/terms`, '_system'),
    ],
    [
      'login.phone.requestAccess',
      signUp ? open(loginAnalytics.requestAccess, signUp, '_blank') : undefined,
    ],
  ];
  return (
    <>
      <LoginViewTitle>{text('login.phone.more')}</LoginViewTitle>
      <div className="phone-login-links">
        {links.map(
          ([label, press]) =>
            press && (
              <ZrtButton key={label} data-variant="inline" onClick={press}>
                {text(label)}
              </ZrtButton>
            ),
        )}
      </div>
      <ZrtButton onClick={onBack}>{text('login.phone.back')}</ZrtButton>
    </>
  );
});

function SecurityInfo({ onClose }: { onClose(): void }) {
  const text = useText<PhoneLoginKey>();
  return (
    <>
      <LoginViewTitle>{text('login.phone.security')}</LoginViewTitle>
      <p>{text('login.phone.securityText')}</p>
      <div className="phone-login-links">
        {bureaus.map(([name, number]) => (
          <a
            key={name}
            href={`tel:${number}`}
            onClick={() => loginAnalytics.callBureau(name.toLowerCase())}
          >
            {text('login.phone.call', name, number)}
          </a>
        ))}
      </div>
      <ZrtButton onClick={onClose}>{text('login.phone.close')}</ZrtButton>
    </>
  );
}
