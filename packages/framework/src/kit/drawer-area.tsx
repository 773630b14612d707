import './drawer-area.css';
import { announce } from '@vandrel/zarnet/announcer';
import { rememberFocus } from '@vandrel/zarnet/component-utils';
import { ZrtFocusContext } from '@vandrel/zarnet/react/focus-context';
import { phoneQuery } from '@vandrel/zarnet/widths';
import { observer } from 'mobx-react-lite';
import {
  type RefObject,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { matchesMedia } from '../device/device';
import { useDoubleClickGuard } from '../double-click-guard/double-click-guard';
import {
  DrawerManager,
  type DrawerTarget,
  drawerTargets,
  type OpenDrawer,
  OpenDrawerContext,
} from '../drawers/drawers';
import { useEscape } from '../escape/escape';
import { asChange, type HostedComponent } from '../hosted-component/hosted-component';
import { inject } from '../injector/injector';
import { ScreenView } from '../screens/screen-view';
import { useOwnText } from '../texts/texts';
import { ToastFactory } from '../toasts/toasts';
import { DrawerHeader } from './unified-header';

/** Renders all open drawers. The frame around the application contains it once. */
export const DrawerArea = observer(function DrawerArea() {
  const drawers = inject(DrawerManager);
  const area = useRef<HTMLDivElement>(null);
  const front = drawers.getCurrentDrawerDirectiveId();
  useDoubleClickGuard(() => drawers.stacks);
  const { isOpen } = drawers;
  const closeFrontDrawer = (by: 'escape' | 'back') => {
    if (front) void drawers.requestClose(front, by, { all: false });
  };
  useEscape(area, () => closeFrontDrawer('escape'), isOpen);
  useBackKey(() => closeFrontDrawer('back'), isOpen);
  // For elements outside the drawers, such as toasts. On a phone, drawers fill the whole page.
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

/**
 * Makes the Back button close the drawer on a phone, where a drawer fills the whole page. In
 * browsers that can't cancel navigation, Back also leaves the page.
 */
function useBackKey(close: () => void, isOpen: boolean) {
  const goBack = useEffectEvent(close);
  useEffect(() => {
    if (!isOpen || !('navigation' in window)) return;
    const { navigation } = window;
    const isPhone = () => matchesMedia(phoneQuery);
    const before = navigation.entries()[navigation.currentEntry!.index - 1];
    // If Back would load another document, no browser can cancel it. An extra history entry
    // prevents that.
    if (!before?.sameDocument && isPhone()) history.pushState(history.state, '');
    const follow = (event: NavigateEvent) => {
      const { navigationType, destination, userInitiated, cancelable } = event;
      const isBack =
        navigationType === 'traverse' && destination.index < navigation.currentEntry!.index;
      if (!isBack || !userInitiated || !cancelable || !isPhone()) return;
      event.preventDefault();
      goBack();
    };
    navigation.addEventListener('navigate', follow);
    return () => navigation.removeEventListener('navigate', follow);
  }, [isOpen]);
}

const DrawerStack = observer(function DrawerStack({
  target,
  isInFront,
}: {
  target: DrawerTarget;
  isInFront: boolean;
}) {
  const drawers = inject(DrawerManager);
  const stack = drawers.stacks[target];
  // A new function for each render, so that React calls it again when another drawer is on top.
  const keepFocus = (context: HTMLElementTagNameMap['zrt-focus-context'] | null) => {
    if (context) context.target = [...context.querySelectorAll('.qel-drawer')].at(-1);
  };
  return (
    <div className="qel-drawers" data-target={target} data-open={stack.length > 0 || undefined}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keyboard has Escape and the close button. */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the same. */}
      <div
        className="qel-drawers-overlay"
        onClick={() => void drawers.requestClose(target, target)}
      />
      <ZrtFocusContext trap={isInFront} ref={keepFocus}>
        <div className="qel-drawers-sheet">
          {stack.length > 0 && <ReturnFocus />}
          {stack.map((drawer) => {
            const isTop = drawer === stack.at(-1);
            return (
              <Drawer
                key={drawer.key}
                drawer={drawer}
                isTop={isTop}
                isInFront={isInFront && isTop}
              />
            );
          })}
        </div>
      </ZrtFocusContext>
    </div>
  );
});

interface DrawerProps {
  drawer: OpenDrawer;
  /** False while another drawer covers this one. The covered drawer stays loaded, but hidden. */
  isTop: boolean;
  isInFront: boolean;
}

const Drawer = observer(function Drawer({ drawer, isTop, isInFront }: DrawerProps) {
  const own = useOwnText();
  const drawers = inject(DrawerManager);
  const panel = useRef<HTMLElement>(null);
  const name = useHeading(panel);

  // On a phone, toasts appear right above the drawer's buttons, so earlier ones are hidden.
  useEffect(() => {
    if (matchesMedia(phoneQuery)) inject(ToastFactory).hideEarlier();
  }, []);

  useLayoutEffect(() => {
    // The drawer's elements render themselves before the next frame. Until then, none of them can
    // take the focus.
    const frame = requestAnimationFrame(() => {
      const { activeElement } = document;
      if (activeElement !== panel.current && panel.current?.contains(activeElement)) return;
      const first = panel.current?.querySelector<HTMLElement>('[data-autofocus]');
      (first ?? panel.current)?.focus({ preventScroll: true });
    });
    return () => cancelAnimationFrame(frame);
  }, [drawer.isShown]);

  useEffect(() => {
    const close = () => {
      if (isTop) void drawers.requestClose(drawer.target, 'closeButton', { all: false });
    };
    const listening = new AbortController();
    for (const name of ['quonEventClose', 'zrtEventCloseButtonClose']) {
      panel.current?.addEventListener(name, close, { signal: listening.signal });
    }
    return () => listening.abort();
  }, [drawers, drawer, isTop]);

  /**
   * Registers a hosted component. It stays loaded while another drawer covers it, and only loads
   * again if it gets new data.
   */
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

/**
 * Remembers which element has the focus. It has to be rendered before the content, because the
 * content may take the focus at once.
 */
function ReturnFocus() {
  useLayoutEffect(() => rememberFocus(), []);
  return null;
}

/**
 * Returns the text of the first heading, which names the drawer for screen readers. It is updated
 * when the heading appears or changes.
 */
function useHeading(panel: RefObject<HTMLElement | null>) {
  const [name, setName] = useState<string>();
  useLayoutEffect(() => {
    const read = () =>
      setName(
        panel.current?.querySelector('h1, h2, h3, [role="heading"]')?.textContent?.trim() ||
          undefined,
      );
    const observer = new MutationObserver(read);
    observer.observe(panel.current!, { subtree: true, childList: true, characterData: true });
    read();
    return () => observer.disconnect();
  }, [panel]);
  // If the drawer had the focus while it was loading, the screen reader hasn't read its name yet.
  const former = useRef(name);
  useEffect(() => {
    if (name && !former.current && document.activeElement === panel.current) announce(name);
    former.current = name;
  }, [panel, name]);
  return name;
}
