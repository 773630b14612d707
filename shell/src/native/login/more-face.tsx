import { useText } from '@vandrel/framework/locale';
import { openOutside } from '@vandrel/framework/open-outside';
import { pageVariables } from '@vandrel/framework/page';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { FaceTitle } from './face-title';
import { loginReports } from './login-analytics';
import type { PhoneLoginKey } from './texts/en';
import { useBackKey } from './use-back-key';

/** The firm's pages for everybody, if the build names them. */
const publicSite = import.meta.env.VITE_PUBLIC_SITE || undefined;

/** For placing a fraud alert; each of them tells the others. */
const bureaus = [
  ['Equifax', '1-800-525-6285'],
  ['TransUnion', '1-800-680-7289'],
  ['Experian', '1-888-397-3742'],
] as const;

/** The other side of the sign-in: what somebody may want who has no business in the portal yet. */
export const MoreFace = observer(function MoreFace({ onBack }: { onBack(): void }) {
  const text = useText<PhoneLoginKey>();
  const [showsSecurity, showSecurity] = useState(false);
  const signUp = pageVariables.jspVars.nativeurl?.['signup.url'];
  const open = (report: () => void, address: string, target: '_blank' | '_system') => () => {
    report();
    openOutside(address, target).catch(() => undefined);
  };
  const closeSecurity = () => {
    loginReports.leaveSecurity();
    showSecurity(false);
  };
  useBackKey(showsSecurity ? closeSecurity : onBack);
  if (showsSecurity) return <SecurityInfo onClose={closeSecurity} />;
  const openSecurity = () => {
    loginReports.openSecurity();
    showSecurity(true);
  };
  const links: [PhoneLoginKey, (() => void) | undefined][] = [
    ['login.phone.security', openSecurity],
    ['login.phone.privacy', publicSite && open(loginReports.privacyPolicy, `${publicSite}/corporate/security/privacy`, '_system')],
    ['login.phone.terms', publicSite && open(loginReports.termsOfUse, `${publicSite}/corporate/terms`, '_system')],
    ['login.phone.requestAccess', signUp ? open(loginReports.requestAccess, signUp, '_blank') : undefined],
  ];
  return (
    <>
      <FaceTitle>{text('login.phone.more')}</FaceTitle>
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
      <FaceTitle>{text('login.phone.security')}</FaceTitle>
      <p>{text('login.phone.securityText')}</p>
      <div className="phone-login-links">
        {bureaus.map(([name, number]) => (
          <a key={name} href={`tel:${number}`} onClick={() => loginReports.callBureau(name.toLowerCase())}>
            {text('login.phone.call', name, number)}
          </a>
        ))}
      </div>
      <ZrtButton onClick={onClose}>{text('login.phone.close')}</ZrtButton>
    </>
  );
}
