import { inject } from '@vandrel/framework/injector';
import { useText } from '@vandrel/framework/locale';
import { createRoot } from 'react-dom/client';
import type { Key } from '../texts/en';
import { LogoutService } from './logout';

/**
 * Replaces the page after an error from which the portal can't recover. It uses as little other
 * code as possible.
 */
export function drawCriticalError(supportId: string): void {
  document.getElementById('appContainer')?.remove();
  document.getElementById('loginContainer')?.remove();
  const container = document.body.appendChild(document.createElement('div'));
  createRoot(container).render(<CriticalError supportId={supportId} />);
}

function CriticalError({ supportId }: { supportId: string }) {
  const text = useText<Key>();
  return (
    <main>
      <div className="full-page-notice" role="alert">
        <h1>{text('qel.landing.critical.title')}</h1>
        <p>{text('qel.landing.critical.text')}</p>
        <p className="full-page-notice-id">{text('qel.landing.critical.supportId', supportId)}</p>
        <div>
          <button type="button" onClick={() => void inject(LogoutService).proceedWithLogout()}>
            {text('qel.landing.signOut')}
          </button>
          <button type="button" className="primary" onClick={() => location.reload()}>
            {text('qel.landing.critical.reload')}
          </button>
        </div>
      </div>
    </main>
  );
}
