import './area.css';
import { useMedia } from '@vandrel/framework/device';
import { useEscape } from '@vandrel/framework/escape';
import {
  EventingService,
  type EventRecord,
  onBroadcast,
  onEvent,
  topics,
} from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { hashQuery } from '@vandrel/framework/hash-query';
import { asChange, type HostedComponent } from '@vandrel/framework/hosted-component';
import { inject } from '@vandrel/framework/injector';
import { QelReusableError } from '@vandrel/framework/kit/reusable-error';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { refuseUnavailable } from '@vandrel/framework/manifests';
import { htmlregistry } from '@vandrel/framework/page';
import { ScreenView } from '@vandrel/framework/screens';
import { tracked } from '@vandrel/framework/tracking';
import { HelpPaneContext, type OpenHelpPane } from '@vandrel/quon/help-pane';
import { quon } from '@vandrel/quon/quon';
import { HelpPaneHeader } from '@vandrel/quon/view/help-pane-frame';
import {
  activeElement,
  isTextControl,
  rememberFocus,
  within,
} from '@vandrel/zarnet/component-utils';
import { ZrtFocusContext } from '@vandrel/zarnet/react/focus-context';
import { ZrtFocusManager } from '@vandrel/zarnet/react/focus-manager';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type RefObject, useEffect, useLayoutEffect, useMemo, useRef } from 'react';
import { createRoot } from 'react-dom/client';
import '../first-manifests';
import type { Key } from '../texts/en';
import { texts } from '../texts/texts';
import { assistantHeaderId, assistantPaneId } from './analytics';
import { fullPageHelp } from './full-page-help';
import { helpHomePaneId } from './help';
import { HelpPanes, helpMessageArea, type OpenPane } from './panes';

const announce = (topic: keyof typeof topics, payload?: unknown, by = 'HelpPane') =>
  inject(EventingService).announce(by, topics[topic], payload);

/** Renders help in its own element, next to the page and the sign-in form. */
export async function drawHelp(): Promise<HelpPanes> {
  const locale = inject(LocaleService);
  locale.addTranslationPath(texts);
  await locale.ready();
  const panes = new HelpPanes();
  const root = createRoot(document.getElementById('helpContainer')!);
  root.render(<HelpArea panes={panes} />);
  // Micro-applications use the framework's bus for the same events. Their record contains source
  // and payload.
  const ends = [
    topics.VANDREL_HELPCENTER_HIDE,
    topics.VANDREL_HELPCENTER_UNLOAD,
    topics.LOGIN_BOT_UPDATE_UNREAD,
  ].map((topic) =>
    quon.bus.on(topic, (event?: Partial<EventRecord>) =>
      inject(EventingService).announce(event?.source ?? '', topic, event?.payload),
    ),
  );
  ends.push(inject(GlobalStateService).subscribe(panes.followCompany));
  // Removes the panes of the sign-in page after the sign-in, because users see other content than
  // visitors.
  ends.push(onEvent('app.vandrel.landing.login.hide', () => void setTimeout(() => panes.clear())));
  onBroadcast('VANDREL_USER_LEFT', () => {
    for (const end of ends) end();
    panes.clear();
    root.unmount();
  });
  return panes;
}

/** The width below which help covers the page. It must match `area.css`. */
const narrowScreen = '(max-width: 960px)';

const close = () => void tracked(() => announce('VANDREL_HELPCENTER_HIDE'));

const HelpArea = observer(function HelpArea({ panes }: { panes: HelpPanes }) {
  const text = useText<Key>();
  const area = useRef<HTMLElement>(null);
  const { topPane, isOpen, isLoading, isVisible } = panes;
  const isShown = isOpen || isLoading;
  const isInSight = isVisible || isLoading;
  const isCovering = useMedia(narrowScreen) && isShown;
  useLayoutEffect(() => {
    if (!isCovering) return;
    fullPageHelp.isOn = true;
    // On small screens, closes help when the user opens another application, so that they can see
    // it.
    const globalState = inject(GlobalStateService);
    const expectedApps = [globalState.getState().app?.id, hashQuery.read()['app']];
    const unsubscribe = globalState.subscribe(({ app }) => {
      if (!expectedApps.includes(app?.id)) close();
    });
    return () => {
      unsubscribe();
      fullPageHelp.isOn = false;
    };
  }, [isCovering]);
  useHelpFocus(area, isInSight, topPane);
  useEscape(area, close, isCovering);
  const emptyPane = useMemo<OpenHelpPane>(
    () => ({
      ...paneActions(''),
      context: undefined,
      isInSight: true,
      hasWayBack: false,
      coversPage: false,
    }),
    [],
  );
  const className = compact([
    'help-area',
    isShown && 'show-container',
    isInSight && 'show-content',
  ]).join(' ');
  return (
    <ZrtFocusManager>
      <ZrtFocusContext trap={isCovering}>
        <aside
          ref={area}
          className={className}
          data-vndlautoid="app.vandrel.landing.fab.container"
          aria-label={text('qel.landing.help')}
          tabIndex={-1}
          inert={!isShown}
        >
          {!topPane && (
            <HelpPaneContext value={emptyPane}>
              <HelpPaneHeader title={text('qel.landing.help')} />
            </HelpPaneContext>
          )}
          <QelReusableError
            id={helpMessageArea}
            onRetry={topPane ? undefined : () => announce('VANDREL_HELPCENTER_SHOW')}
          >
            {isLoading && !topPane && <ZrtSkeletalLoader />}
          </QelReusableError>
          {panes.panes.map((pane) => (
            <Pane key={pane.key} panes={panes} pane={pane} />
          ))}
        </aside>
      </ZrtFocusContext>
    </ZrtFocusManager>
  );
});

const Pane = observer(function Pane({ panes, pane }: { panes: HelpPanes; pane: OpenPane }) {
  const text = useText<Key>();
  const { id, context, place, isShown } = pane;
  const isTop = pane === panes.topPane;
  const isInSight = isTop && panes.isOpen;
  // All panes except the home pane have a back button. From the last pane of the stack, it leads to
  // the home pane.
  const hasWayBack = id !== helpHomePaneId;
  const coversPage = useMedia(narrowScreen);
  const openPane = useMemo<OpenHelpPane>(
    () => ({ ...paneActions(id), context, isInSight, hasWayBack, coversPage }),
    [id, context, isInSight, hasWayBack, coversPage],
  );
  const load = (hosted = pane.hosted) =>
    hosted?.load(asChange(inject(GlobalStateService).getState()), pane.context);
  const start = (hosted: HostedComponent) => {
    pane.hosted = hosted;
    return load(hosted) ?? Promise.resolve();
  };
  // Loads a micro-application again when its context or company changes.
  useEffect(() => {
    if (pane.isShown) load()?.catch(pane.fail);
  }, [context, place]);
  return (
    <section className="help-area-pane" hidden={!isTop}>
      <HelpPaneContext value={openPane}>
        {!isShown && <HelpPaneHeader title={text('qel.landing.help')} />}
        <ScreenView screen={pane} start={start} />
      </HelpPaneContext>
    </section>
  );
});

const paneActions = (id: string) => ({
  id,
  open: async (paneId: string, context?: unknown) => {
    const { fabContexts } = htmlregistry;
    if (!Object.hasOwn(fabContexts, paneId)) throw refuseUnavailable({ pane: paneId });
    // Sends a copy, because the stack would take the original entry for the pane that is already
    // open.
    await announce('VANDREL_HELPCENTER_LOAD', { ...fabContexts[paneId], context });
  },
  back: () => void tracked(() => announce('VANDREL_HELPCENTER_UNLOAD')),
  close: (source?: string) =>
    void tracked(() =>
      announce(
        'VANDREL_HELPCENTER_HIDE',
        { source },
        id === assistantPaneId ? assistantHeaderId : undefined,
      ),
    ),
});

/**
 * Moves the focus to the top pane, unless the user is typing somewhere else, and returns it when
 * help closes. F6 moves the focus between the page and help. This also works in a drawer, which
 * keeps the Tab key to itself.
 */
function useHelpFocus(
  area: RefObject<HTMLElement | null>,
  isInSight: boolean,
  top: OpenPane | undefined,
) {
  useLayoutEffect(() => {
    if (!isInSight) return;
    const restoreFocus = rememberFocus(area.current!);
    // Waits, because on phones the page can only get the focus after it is rendered again.
    return () => void setTimeout(restoreFocus);
  }, [area, isInSight]);
  useEffect(() => {
    const element = area.current!;
    const isTypingElsewhere = !hasFocus(element) && isTextControl(activeElement() ?? undefined);
    if (isInSight && !isTypingElsewhere) focusPane(element);
  }, [area, isInSight, top]);
  useEffect(() => {
    if (!isInSight) return;
    let outside: HTMLElement | null = null;
    const onKeyDown = (event: KeyboardEvent) => {
      if (event.key !== 'F6' || event.defaultPrevented) return;
      event.preventDefault();
      if (hasFocus(area.current!)) outside?.focus();
      else {
        outside = activeElement();
        focusPane(area.current!);
      }
    };
    window.addEventListener('keydown', onKeyDown);
    return () => window.removeEventListener('keydown', onKeyDown);
  }, [area, isInSight]);
}

const hasFocus = (element: Element) => within(activeElement() ?? document.body, element);

/** Focuses the top pane, or the help area if the pane has no element for the focus. */
function focusPane(area: HTMLElement) {
  const pane = area.querySelector<HTMLElement>('.help-area-pane:not([hidden])');
  if (pane && hasFocus(pane)) return;
  const target = (pane ?? area).querySelector<HTMLElement>('[data-autofocus]') ?? area;
  target.focus({ preventScroll: true });
}
