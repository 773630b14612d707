import './drawer-area.css';
import { announce } from '@vandrel/zarnet/announcer';
import { rememberFocus } from '@vandrel/zarnet/component-utils';
import { ZrtFocusContext } from '@vandrel/zarnet/react/focus-context';
import { phoneQuery } from '@vandrel/zarnet/widths';
import { observer } from 'mobx-react-lite';
import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { matchesMedia } from '../device/device';
import { useDoubleClickGuard } from '../double-click-guard/double-click-guard';
import { DrawerManager, type DrawerTarget, drawerTargets, type OpenDrawer, OpenDrawerContext } from '../drawers/drawers';
import { useEscape } from '../escape/escape';
import { asChange, type HostedComponent } from '../hosted-component/hosted-component';
import { inject } from '../injector/injector';
import { ScreenView } from '../screens/screen-view';
import { useOwnText } from '../texts/texts';
import { ToastFactory } from '../toasts/toasts';
import { DrawerHeader } from './unified-header';

/** Where all drawers of the page are drawn. The frame holds it once. */
export const DrawerArea = observer(function DrawerArea() {
  const drawers = inject(DrawerManager);
  const area = useRef<HTMLDivElement>(null);
  const front = drawers.getCurrentDrawerDirectiveId();
  useDoubleClickGuard(() => drawers.stacks);
  const { isOpen } = drawers;
  useEscape(area, () => void (front && drawers.requestClose(front, 'escape', false)), isOpen);
  useBackKey(() => void (front && drawers.requestClose(front, 'back', false)), isOpen);
  // For what stands outside, such as toasts: on a phone drawers take the whole page.
  useLayoutEffect(() => {
    document.documentElement.toggleAttribute('data-drawer-open', isOpen);
  }, [isOpen]);
  return (
    <div ref={area}>
      {drawerTargets.toReversed().map((target) => (
        <DrawerStack key={target} target={target} isInFront={target === front} />
      ))}
    </div>
  );
});

/** On a phone a drawer takes the whole page: going back leads out of it. Browsers that don't ask the page before they go back leave both. */
function useBackKey(close: () => void, isOpen: boolean) {
  const goBack = useEffectEvent(close);
  useEffect(() => {
    if (!isOpen || !('navigation' in window)) return;
    const { navigation } = window;
    const isPhone = () => matchesMedia(phoneQuery);
    const before = navigation.entries()[navigation.currentEntry!.index - 1];
    // Nor does any browser ask where going back loads another page.
    if (!before?.sameDocument && isPhone()) history.pushState(history.state, '');
    const follow = (event: NavigateEvent) => {
      const { navigationType, destination, userInitiated, cancelable } = event;
      const isBack = navigationType === 'traverse' && destination.index < navigation.currentEntry!.index;
      if (!isBack || !userInitiated || !cancelable || !isPhone()) return;
      event.preventDefault();
      goBack();
    };
    navigation.addEventListener('navigate', follow);
    return () => navigation.removeEventListener('navigate', follow);
  }, [isOpen]);
}

const DrawerStack = observer(function DrawerStack({ target, isInFront }: { target: DrawerTarget; isInFront: boolean }) {
  const drawers = inject(DrawerManager);
  const stack = drawers.stacks[target];
  // Made for each drawing, so that it is called again for another top one.
  const keepFocus = (context: HTMLElementTagNameMap['zrt-focus-context'] | null) => {
    if (context) context.target = [...context.querySelectorAll('.qel-drawer')].at(-1);
  };
  return (
    <div className="qel-drawers" data-target={target} data-open={stack.length > 0 || undefined}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keyboard has Escape and the close button. */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the same. */}
      <div className="qel-drawers-overlay" onClick={() => void drawers.requestClose(target, target)} />
      <ZrtFocusContext trap={isInFront} ref={keepFocus}>
        <div className="qel-drawers-sheet">
          {stack.length > 0 && <ReturnFocus />}
          {stack.map((drawer) => (
            <Drawer key={drawer.key} drawer={drawer} isInFront={isInFront && drawer === stack.at(-1)} isTop={drawer === stack.at(-1)} />
          ))}
        </div>
      </ZrtFocusContext>
    </div>
  );
});

interface DrawerProps {
  drawer: OpenDrawer;
  /** Else another one covers it: it stays as it is, out of sight. */
  isTop: boolean;
  isInFront: boolean;
}

const Drawer = observer(function Drawer({ drawer, isTop, isInFront }: DrawerProps) {
  const own = useOwnText();
  const drawers = inject(DrawerManager);
  const panel = useRef<HTMLElement>(null);
  const name = useHeading(panel);

  // There messages stand right above its buttons.
  useEffect(() => {
    if (matchesMedia(phoneQuery)) inject(ToastFactory).hideEarlier();
  }, []);

  useLayoutEffect(() => {
    // The elements around the drawer and its fields draw themselves before the next frame: until then nothing can take the focus.
    const frame = requestAnimationFrame(() => {
      const { activeElement } = document;
      if (activeElement !== panel.current && panel.current?.contains(activeElement)) return;
      const first = panel.current?.querySelector<HTMLElement>('[data-autofocus]');
      (first ?? panel.current)?.focus({ preventScroll: true });
    });
    return () => cancelAnimationFrame(frame);
  }, [drawer.isShown]);

  useEffect(() => {
    const close = () => void (isTop && drawers.requestClose(drawer.target, 'closeButton', false));
    const listening = new AbortController();
    for (const name of ['quonEventClose', 'zrtEventCloseButtonClose']) {
      panel.current?.addEventListener(name, close, { signal: listening.signal });
    }
    return () => listening.abort();
  }, [drawers, drawer, isTop]);

  /** A component's view lives on while it is covered: without something new for it, it is not loaded again. */
  const start = (hosted: HostedComponent) => {
    let isLoaded = false;
    return drawer.register({
      id: drawer.id,
      load(state, context) {
        if (isLoaded && context === undefined) return;
        isLoaded = true;
        return hosted.load(asChange(state), context);
      },
      navigateCheck: () => hosted.mayLeave(),
      unload: () => hosted.unload(),
    });
  };

  return (
    <section
      ref={panel}
      className="qel-drawer"
      role="dialog"
      aria-modal="true"
      aria-label={name ?? own('qel.core.drawer')}
      tabIndex={-1}
      inert={!isInFront}
      data-covered={!isTop || undefined}
    >
      <ReturnFocus />
      <OpenDrawerContext value={drawer}>
        {!drawer.isShown && <DrawerHeader drawerId={drawer.id} target={drawer.target} />}
        <ScreenView screen={drawer} start={start} />
      </OpenDrawerContext>
    </section>
  );
});

/** Stands before the content, which may take the focus as soon as it is there. */
function ReturnFocus() {
  useLayoutEffect(() => rememberFocus(), []);
  return null;
}

/** The first heading names the drawer, whenever it comes and whatever it becomes. */
function useHeading(panel: RefObject<HTMLElement | null>) {
  const [name, setName] = useState<string>();
  useLayoutEffect(() => {
    const read = () => setName(panel.current?.querySelector('h1, h2, h3, [role="heading"]')?.textContent?.trim() || undefined);
    const observer = new MutationObserver(read);
    observer.observe(panel.current!, { subtree: true, childList: true, characterData: true });
    read();
    return () => observer.disconnect();
  }, [panel]);
  // Whoever was here while it was loading has heard no name.
  const former = useRef(name);
  useEffect(() => {
    if (name && !former.current && document.activeElement === panel.current) announce(name);
    former.current = name;
  }, [panel, name]);
  return name;
}
