import './frame.css';
import { useController } from '@vandrel/framework/controller';
import { criticalError } from '@vandrel/framework/critical-error';
import { askBeforeStateChanges } from '@vandrel/framework/drawers';
import { onBroadcast } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { findScreen, type ScreenKind } from '@vandrel/framework/manifests';
import { pageVariables } from '@vandrel/framework/page';
import { pageFrame } from '@vandrel/framework/page-frame';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { frameworkTexts } from '@vandrel/framework/texts';
import { proxy } from '@vandrel/framework/transfer';
import { answerLazyload } from '@vandrel/quon/answer-lazyload';
import { quon } from '@vandrel/quon/quon';
import { ZrtFocusManager } from '@vandrel/zarnet/react/focus-manager';
import { ZrtToastbox } from '@vandrel/zarnet/react/toastbox';
import { observer } from 'mobx-react-lite';
import { createRoot } from 'react-dom/client';
import '../first-manifests';
import { connectCollector } from '../analytics/collector';
import { NavigationBanner } from '../banner/navigation-banner';
import { fullPageHelp } from '../help/full-page-help';
import { LeftNav } from '../navigation/left-nav';
import { registerServices } from '../services';
import { drawCriticalError } from '../session/critical-error-screen';
import { watchReleases } from '../session/new-release';
import { watchSession } from '../session/session-guard';
import { Stage } from '../stage/stage';
import { FramePartBoundary } from './frame-part-boundary';
import { GlobalFrameController } from './global-frame-controller';
import { GlobalFrameService } from './global-frame-service';
import { OverlayAreas } from './overlay-areas';
import { loginPromise } from './steps/user';
import { TopBar } from './top-bar';

/** Shows the portal's frame and starts the sign-in steps. */
export function showFrame(signedIn: Promise<unknown>): void {
  loginPromise.current = signedIn;
  registerServices();
  inject(LocaleService).addTranslationPath(frameworkTexts);
  criticalError.install(drawCriticalError, (error) =>
    inject(ServerMessageService).reportFailure('', error),
  );
  connectCollector();
  proxy.use({ match: { base: 'landing' }, host: '' });
  pageVariables.publish({ quon });
  watchSession();
  watchReleases();
  askBeforeStateChanges();
  answerLazyload(document, findComponent);
  const root = createRoot(document.getElementById('appContainer')!);
  onBroadcast('VANDREL_USER_LEFT', () => root.unmount());
  const frame = new GlobalFrameController();
  // Starts the requests of the start-up while the frame is being rendered.
  inject(GlobalFrameService).attachToController(frame);
  root.render(<GlobalFrame frame={frame} />);
}

/** The kinds of screens that other pages can load by the id of a component. */
const loadableKinds = [
  'applications',
  'components',
  'drawers',
  'listPanels',
  'tiles',
  'helpPanes',
] as const satisfies readonly ScreenKind[];
function findComponent(id: string) {
  const screens = loadableKinds.map((kind) => findScreen(kind, id));
  return screens.find((screen) => screen?.kind === 'component');
}

const GlobalFrame = observer(function GlobalFrame({ frame }: { frame: GlobalFrameController }) {
  useController(() => frame);
  const hasNavigation = !pageFrame.fullScreen && frame.unlinkedPage === undefined;
  return (
    <ZrtFocusManager>
      <ZrtToastbox id="toastbox" />
      <FramePartBoundary>
        <TopBar frame={frame} />
      </FramePartBoundary>
      <div
        className="frame-body"
        data-alone={!hasNavigation || undefined}
        inert={fullPageHelp.isOn}
      >
        <FramePartBoundary fallback={<div className="left-nav" />}>
          {frame.app ? <LeftNav frame={frame} /> : <div className="left-nav" />}
        </FramePartBoundary>
        <div className="frame-main" inert={frame.isCovered}>
          <FramePartBoundary>{frame.app && <NavigationBanner />}</FramePartBoundary>
          {frame.unlinkedPage ? <frame.unlinkedPage.view /> : <Stage />}
        </div>
      </div>
      <OverlayAreas />
    </ZrtFocusManager>
  );
});
