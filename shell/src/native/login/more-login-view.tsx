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
  { name: 'Equifax', phone: '1-800-525-6285' },
  { name: 'TransUnion', phone: '1-800-680-7289' },
  { name: 'Experian', phone: '1-888-397-3742' },
];

/** Links for visitors who have no account yet, such as signing up. */
export const MoreLoginView = observer(function MoreLoginView({ onBack }: { onBack(): void }) {
  const text = useText<PhoneLoginKey>();
  const [showsSecurity, setShowsSecurity] = useState(false);
  const signUpAddress = pageVariables.jspVars.nativeurl?.['signup.url'];
  const open = (report: () => void, address: string, target: '_blank' | '_system') => () => {
    report();
    openOutside(address, target).catch(() => undefined);
  };
  const closeSecurity = () => {
    loginAnalytics.leaveSecurity();
    setShowsSecurity(false);
  };
  useBackKey(showsSecurity ? closeSecurity : onBack);
  if (showsSecurity) return <SecurityInfo onClose={closeSecurity} />;
  const openSecurity = () => {
    loginAnalytics.openSecurity();
    setShowsSecurity(true);
  };
  const { privacyPolicy, termsOfUse, requestAccess } = loginAnalytics;
  const links: { label: PhoneLoginKey; onClick: () => void }[] = [
    { label: 'login.phone.security', onClick: openSecurity },
  ];
  if (publicSite) {
    const privacyAddress = `${publicSite}/corporate/security/privacy`;
    const termsAddress = `${publicSite}/corporate/terms`;
    links.push(
      { label: 'login.phone.privacy', onClick: open(privacyPolicy, privacyAddress, '_system') },
      { label: 'login.phone.terms', onClick: open(termsOfUse, termsAddress, '_system') },
    );
  }
  if (signUpAddress) {
    const onClick = open(requestAccess, signUpAddress, '_blank');
    links.push({ label: 'login.phone.requestAccess', onClick });
  }
  return (
    <>
      <LoginViewTitle>{text('login.phone.more')}</LoginViewTitle>
      <div className="phone-login-links">
        {links.map(({ label, onClick }) => (
          <ZrtButton key={label} data-variant="inline" onClick={onClick}>
            {text(label)}
          </ZrtButton>
        ))}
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
        {bureaus.map(({ name, phone }) => (
          <a
            key={name}
            href={`tel:${phone}`}
            onClick={() => loginAnalytics.callBureau(name.toLowerCase())}
          >
            {text('login.phone.call', name, phone)}
          </a>
        ))}
      </div>
      <ZrtButton onClick={onClose}>{text('login.phone.close')}</ZrtButton>
    </>
  );
}
