import type { DialogProps } from '@vandrel/framework/dialogs';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { useEffect, useEffectEvent, useRef } from 'react';
import { fetchSession, type Session } from '../session/fetch-session';
import { LoginConstants } from '../session/login-constants';
import { LoginForm } from './login-form';
import { setLoginData } from './sign-in';
import type { LoginKey } from './texts/en';

interface SignInAgainData {
  username: string;
  isStaff: boolean;
  /** Called after the sign-in, with the user's id if it is known. */
  onSignedIn(guid?: string): void;
}

/** The sign-in dialog that opens over the page when the session has ended. */
export function SignInAgain({
  data: { username, isStaff, onSignedIn },
}: DialogProps<SignInAgainData>) {
  const text = useText<LoginKey>();
  return (
    <DialogFrame title="login.again.title" testId="sign-in-again">
      <div className="login-again">
        <p>{text('login.again.text')}</p>
        {isStaff ? (
          <StaffSignIn onSignedIn={({ guid }) => onSignedIn(guid)} />
        ) : (
          <LoginForm
            username={username}
            onSignedIn={(user) => {
              setLoginData(user);
              onSignedIn(user.guid);
            }}
          />
        )}
      </div>
    </DialogFrame>
  );
}

const checkPeriod = 2000;

/**
 * Staff sign in on a page of their own server. It opens in a new window, while this one checks for
 * the new session.
 */
function StaffSignIn({ onSignedIn }: { onSignedIn(session: Session): void }) {
  const text = useText<LoginKey>();
  const signInWindow = useRef<Window>(null);
  const checkSession = useEffectEvent(async () => {
    const session = await fetchSession().catch(() => undefined);
    if (session) onSignedIn(session);
  });
  useEffect(() => {
    const timer = setInterval(checkSession, checkPeriod);
    return () => {
      clearInterval(timer);
      signInWindow.current?.close();
    };
  }, []);
  const open = () => {
    signInWindow.current = window.open(
      LoginConstants.STAFF_SIGN_IN_URI,
      'sign-in',
      'popup,width=520,height=720',
    );
  };
  return (
    <>
      <p>{text('login.again.staff')}</p>
      <ZrtButton data-variant="primary" data-autofocus onClick={open}>
        {text('login.again.open')}
      </ZrtButton>
    </>
  );
}
