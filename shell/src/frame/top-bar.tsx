import { inject } from '@vandrel/framework/injector';
import { useText } from '@vandrel/framework/locale';
import { findScreen, useManifestUpdates } from '@vandrel/framework/manifests';
import { pageFrame } from '@vandrel/framework/page-frame';
import { SideNav } from '@vandrel/framework/panels';
import { observer } from 'mobx-react-lite';
import { createElement, lazy, Suspense, useEffect, useRef } from 'react';
import { CompanySelector } from '../company-selector/company-selector';
import { QelHeaderIcons } from '../header-icons/header-icons';
import { fullPageHelp } from '../help/full-page-help';
import { helpHomePaneId } from '../help/help';
import { InAppCommunicationIcon } from '../messages-icon/in-app-communication-icon';
import type { Key } from '../texts/en';
import { UserMenu } from '../user-menu/user-menu';
import { appName } from './app-name';
import { Brand } from './brand';
import { FramePartBoundary } from './frame-part-boundary';
import type { GlobalFrameController } from './global-frame-controller';
import { Glyph } from './glyph';
import { ShownState } from './shown-state';

export const TopBar = observer(function TopBar({ frame }: { frame: GlobalFrameController }) {
  return (
    <header
      className="top-bar"
      hidden={pageFrame.fullScreen}
      inert={frame.isCovered || fullPageHelp.isOn}
    >
      {frame.app ? <Contents frame={frame} /> : <Brand />}
    </header>
  );
});

const Contents = observer(function Contents({ frame }: { frame: GlobalFrameController }) {
  const text = useText<Key>();
  const { app } = inject(ShownState);
  const { isCovered, displayClientSearchIcon, showCompanySelector } = frame;
  // If the header shows the company, a click on it opens the search.
  const hasSearchButton =
    displayClientSearchIcon && !showCompanySelector && Boolean(frame.app?.systemAppCode);
  const trigger = useRef<HTMLButtonElement>(null);
  // Returns the focus to the menu button when the navigation closes.
  useEffect(() => (isCovered ? () => trigger.current?.focus() : undefined), [isCovered]);
  return (
    <>
      <button
        type="button"
        className="skip-link"
        onClick={() => document.getElementById('subapp-container')?.focus()}
      >
        {text('qel.landing.navigation.skip')}
      </button>
      {!inject(SideNav).isLockedOpen() && !frame.hideLeftNav && (
        <div className="left-nav-trigger-container">
          <button
            ref={trigger}
            type="button"
            className="icon-button"
            aria-expanded={isCovered}
            onClick={frame.toggleNavigation}
          >
            <Glyph app="menu" />
            <span className="sr-only">{text('qel.landing.navigation.menu')}</span>
          </button>
        </div>
      )}
      <button
        type="button"
        className="top-bar-home"
        onClick={() => void frame.returnToDefaultApp()}
      >
        <Brand />
        <span className="sr-only">{text('qel.landing.navigation.home')}</span>
      </button>
      <div className="top-bar-place">
        <strong className="top-bar-app">{app && appName(app)}</strong>
        {createElement(
          'company-selector-bar',
          {
            id: 'global-company-selector-bar',
            class: showCompanySelector ? undefined : 'company-selector-hide',
          },
          <FramePartBoundary>
            <CompanySelector frame={frame} />
          </FramePartBoundary>,
        )}
      </div>
      {hasSearchButton && (
        <button
          type="button"
          className="icon-button"
          onClick={() => void frame.clientSearchClicked()}
        >
          <Glyph app="search" />
          <span className="sr-only">{text('qel.core.button.clientSearch')}</span>
        </button>
      )}
      <FramePartBoundary>
        <QelHeaderIcons globalFrame={frame} />
      </FramePartBoundary>
      <FramePartBoundary>
        <Help />
      </FramePartBoundary>
      <FramePartBoundary>
        <InAppCommunicationIcon />
      </FramePartBoundary>
      <FramePartBoundary>
        <UserMenu frame={frame} />
      </FramePartBoundary>
    </>
  );
});

const HeaderHelp = lazy(async () => {
  const { HeaderHelp } = await import('../help/header-help');
  return { default: HeaderHelp };
});

/**
 * The help button. It appears only when the help panes are registered, which happens after the
 * first view is visible. Its code isn't loaded earlier.
 */
function Help() {
  useManifestUpdates();
  return (
    findScreen('helpPanes', helpHomePaneId) && (
      <Suspense>
        <HeaderHelp />
      </Suspense>
    )
  );
}
