import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { changeServer, portalUrl, testServers } from '../phone-server';
import { LoginViewTitle } from './login-view-title';
import type { PhoneLoginKey } from './texts/en';
import { useBackKey } from './use-back-key';

/** Lets testers connect the app to another environment. */
export const ServerChoice = observer(function ServerChoice({ onBack }: { onBack(): void }) {
  const text = useText<PhoneLoginKey>();
  useBackKey(onBack);
  return (
    <>
      <LoginViewTitle>{text('login.phone.servers')}</LoginViewTitle>
      <p>{text('login.phone.serverNow', portalUrl().host)}</p>
      <div className="phone-login-links">
        <ZrtButton data-variant="inline" onClick={() => changeServer()}>
          {text('login.phone.usualServer')}
        </ZrtButton>
        {testServers().map((address) => (
          <ZrtButton key={address} data-variant="inline" onClick={() => changeServer(address)}>
            {address}
          </ZrtButton>
        ))}
      </div>
      <ZrtButton onClick={onBack}>{text('login.phone.back')}</ZrtButton>
    </>
  );
});
