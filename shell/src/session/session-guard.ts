import { onBroadcast } from '@vandrel/framework/eventing';
import type { Remover } from '@vandrel/framework/remover';
import { forgetSignIn } from '../login/web-login';

/**
 * A service that refuses us may have lost the session, or only its own: the shell's address decides, asked once.
 * Then the page starts again at the sign-in, and from there goes back to where it was.
 */
export function watchSession(): Remover {
  let asking = false;
  return onBroadcast('VANDREL_REQUEST_REFUSED', async () => {
    if (asking) return;
    asking = true;
    try {
      const answer = await fetch('/landing_remote/session');
      if (answer.status !== 401) return;
      forgetSignIn();
      location.reload();
    } catch {
      // Without a connection nobody can tell; the next refusal asks again.
    } finally {
      asking = false;
    }
  });
}
