import './left-nav.css';
import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { useEscape } from '@vandrel/framework/escape';
import { onEvent } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { useText } from '@vandrel/framework/locale';
import { SideNav } from '@vandrel/framework/panels';
import { observer } from 'mobx-react-lite';
import { type MouseEvent, useLayoutEffect, useRef } from 'react';
import type { GlobalFrameController } from '../frame/global-frame-controller';
import { Glyph } from '../frame/glyph';
import { LoginConstants } from '../session/login-constants';
import type { Key } from '../texts/en';
import { QelChatLauncher } from './chat-launcher';
import type { LeftNavItem } from './groups';
import { LeftNavAppsController } from './left-nav-apps-controller';

/** The navigation. It is next to the application, or covers it on small screens. */
export const LeftNav = observer(function LeftNav({ frame }: { frame: GlobalFrameController }) {
  const text = useText<Key>();
  const sideNav = inject(SideNav);
  const isSheet = !sideNav.isLockedOpen();
  const isOpen = sideNav.isOpen();
  const panel = useRef<HTMLElement>(null);

  useEscape(panel, () => sideNav.close(), isSheet && isOpen);
  useLayoutEffect(() => {
    if (!isSheet || !isOpen) return;
    const current = panel.current!.querySelector<HTMLElement>('[aria-current]');
    const first = panel.current!.querySelector('a');
    (current ?? first)?.focus();
  }, [isSheet, isOpen]);

  return (
    <>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keyboard has Escape and the close button. */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the same. */}
      {isSheet && isOpen && <div className="left-nav-overlay" onClick={() => sideNav.close()} />}
      <nav
        ref={panel}
        className="left-nav"
        aria-label={text('qel.core.a11y.applications')}
        data-open={isSheet && isOpen}
        inert={!isOpen}
      >
        {isSheet && (
          <button
            type="button"
            className="left-nav-close icon-button"
            onClick={() => sideNav.close()}
          >
            <Glyph name="cross-close" />
            <span className="sr-only">{text('qel.core.label.close')}</span>
          </button>
        )}
        <LeftNavApps />
        <LeftNavFooter frame={frame} />
        <QelChatLauncher />
      </nav>
    </>
  );
});

const LeftNavApps = observer(function LeftNavApps() {
  const text = useText<Key>();
  const nav = useController(() => new LeftNavAppsController());
  return nav.groups.map(({ id, label, items }, index) => (
    <section key={id}>
      {/* Only screen readers need a heading for the first group, which everybody uses most. */}
      <h2 className={index === 0 ? 'sr-only' : undefined}>
        {text(`qel.landing.label.leftnav.group.${label}` as Key)}
      </h2>
      <ul className="left-nav-group">
        {items.map((item) => (
          <li key={item.autoId}>
            {item.url === undefined ? (
              <AppEntry item={item} nav={nav} />
            ) : (
              <LinkEntry item={item} />
            )}
          </li>
        ))}
      </ul>
    </section>
  ));
});

const AppEntry = observer(function AppEntry({
  item,
  nav,
}: {
  item: LeftNavItem;
  nav: LeftNavAppsController;
}) {
  const { id, type, linkId, linkContextId, icon, text } = item;
  const press = (event: MouseEvent) => {
    // With Ctrl, Cmd or Shift, the browser opens the link in a new tab or window.
    if (event.ctrlKey || event.metaKey || event.shiftKey) return;
    event.preventDefault();
    nav.appClicked(item);
  };
  return (
    <a
      href={nav.addressOf(item)}
      data-appid={id}
      data-type={type}
      data-link-id={linkId}
      data-link-context-id={linkContextId}
      data-vndlautoid={id}
      aria-current={nav.isActive(item) ? 'page' : undefined}
      onClick={press}
    >
      <Glyph app={icon} />
      {text}
    </a>
  );
});

function LinkEntry({ item: { url, disabled, autoId, icon, text } }: { item: LeftNavItem }) {
  const hint = useText<Key>()('qel.landing.navigation.newWindow');
  if (disabled) {
    return (
      <span className="left-nav-inert" data-vndlautoid={autoId}>
        <Glyph app={icon} />
        {text}
      </span>
    );
  }
  return (
    <a href={url} target="_blank" rel="noopener noreferrer" data-vndlautoid={autoId}>
      <Glyph app={icon} />
      {text}
      <Glyph name="link-out" />
      <span className="sr-only">{hint}</span>
    </a>
  );
}

const LeftNavFooter = ({ frame }: { frame: GlobalFrameController }) => {
  const text = useText<Key>();
  const isOffered = LoginConstants.CLASSIC_URI !== 'none' && !DeviceProfile.isPhone;
  // Applications can also open the older portal, for functions that are only available there.
  useLayoutEffect(() => {
    if (!isOffered) return undefined;
    return onEvent('VANDREL_CLASSIC_PORTAL_REQUESTED', () => void frame.goBacktoClassic());
  }, [frame, isOffered]);
  if (!isOffered) return null;
  return (
    <footer>
      <button type="button" onClick={() => void frame.goBacktoClassic()}>
        {text('qel.landing.navigation.backToClassic')}
      </button>
    </footer>
  );
};
