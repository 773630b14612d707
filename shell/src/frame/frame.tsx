import './frame.css';
import { useController } from '@vandrel/framework/controller';
import { criticalError } from '@vandrel/framework/critical-error';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { findScreen } from '@vandrel/framework/manifests';
import { pageVariables } from '@vandrel/framework/page';
import { proxy } from '@vandrel/framework/transfer';
import { answerLazyload } from '@vandrel/quon/lazyload';
import { quon } from '@vandrel/quon/quon';
import { observer } from 'mobx-react-lite';
import { createRoot } from 'react-dom/client';
import '../manifests';
import { drawCriticalError } from '../session/critical-error-screen';
import { LogoutService } from '../session/logout';
import { watchSession } from '../session/session-guard';
import { Stage } from '../stage/stage';
import type { Key } from '../texts/en';
import { texts } from '../texts/texts';
import { appName } from './app-name';
import { Brand } from './brand';
import { GlobalFrameController } from './global-frame-controller';
import { loginPromise } from './steps/user';

/** Draws the portal around the stage; the start-up runs from the frame's own controller. */
export function showFrame(signedIn: Promise<unknown>): void {
  loginPromise.current = signedIn;
  inject(LocaleService).addTranslationPath(texts);
  criticalError.install(drawCriticalError);
  proxy.use({ match: { base: 'landing' }, host: '' });
  provide('VandrelQuon', quon);
  pageVariables.publish({ quon });
  watchSession();
  answerLazyload(document, (id) => findScreen('applications', id) ?? findScreen('components', id));
  createRoot(document.getElementById('appContainer')!).render(<GlobalFrame />);
}

const GlobalFrame = observer(function GlobalFrame() {
  const frame = useController(() => new GlobalFrameController());
  return (
    <>
      <header className="top-bar">
        <Brand />
        {frame.app && <Header frame={frame} />}
      </header>
      <div className="frame-body">
        {frame.app && <Navigation frame={frame} />}
        <Stage />
      </div>
    </>
  );
});

const Header = observer(function Header({ frame }: { frame: GlobalFrameController }) {
  const text = useText<Key>();
  const globalState = inject(GlobalStateService);
  const { availableClients, clients } = frame;
  const { firstName, lastName } = frame.user;
  return (
    <>
      {availableClients.length > 1 && (
        <label className="company-choice">
          <span className="sr-only">{text('qel.landing.company')}</span>
          <select
            value={clients[0]?.caid}
            onChange={(event) => void globalState.setState({ clients: [event.target.value] }).catch(() => undefined)}
          >
            {availableClients.map((company) => (
              <option key={company.caid} value={company.caid}>
                {company.getName()} {company.getDisplayId()}
              </option>
            ))}
          </select>
        </label>
      )}
      <span className="frame-user">
        {firstName} {lastName}
      </span>
      <button type="button" className="frame-sign-out" onClick={() => void inject(LogoutService).proceedWithLogout()}>
        {text('qel.landing.signOut')}
      </button>
    </>
  );
});

const Navigation = observer(function Navigation({ frame }: { frame: GlobalFrameController }) {
  const text = useText<Key>();
  return (
    <nav className="left-nav" aria-label={text('qel.core.a11y.applications')}>
      {frame.apps
        .filter((app) => app.launchType === 'COMPONENT' || app.launchType === 'PAGE_TEMPLATE')
        .map((app) => (
          <button
            type="button"
            key={app.id}
            aria-current={app.id === frame.app?.id ? 'page' : undefined}
            onClick={() =>
              void inject(GlobalStateService)
                .setState({ app })
                .catch(() => undefined)
            }
          >
            {appName(app)}
          </button>
        ))}
    </nav>
  );
});
