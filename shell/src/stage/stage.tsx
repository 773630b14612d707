import './stage.css';
import { DeviceProfile } from '@vandrel/framework/device';
import { inject } from '@vandrel/framework/injector';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { appName } from '../frame/app-name';
import { ShownState } from '../frame/shown-state';
import { LegacyLoader } from '../legacy/legacy-loader';
import { fetchFailureText } from '../session/new-release';
import type { Key } from '../texts/en';
import { ComponentHost } from './component-host';
import { PageAppLoader } from './page-app-loader';
import { StageStore } from './stage-store';

/**
 * The area for applications. There is a container for each type, and messages for applications that
 * can't be shown.
 */
export function Stage() {
  const components = useRef<HTMLDivElement>(null);
  const pages = useRef<HTMLDivElement>(null);
  const legacy = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const loaders: { register(): void; clear(): void }[] = [
      new ComponentHost(components.current!),
      new PageAppLoader(pages.current!),
    ];
    if (!DeviceProfile.isPhone) loaders.push(new LegacyLoader(legacy.current!));
    for (const loader of loaders) loader.register();
    // Waits, because React can't unmount another root while it is unmounting this one.
    return () =>
      queueMicrotask(() => {
        for (const loader of loaders) loader.clear();
      });
  }, []);
  return (
    <main id="main-content">
      <StageNotices />
      <SubappContainer>
        <div ref={components} />
        <div ref={pages} />
        <div ref={legacy} className="legacy-app unloaded" />
      </SubappContainer>
    </main>
  );
}

/**
 * Gets the focus after each change of application, so that screen readers start there. It needs a
 * label, because they would otherwise read all its text as its name.
 */
const SubappContainer = observer(function SubappContainer({ children }: { children: ReactNode }) {
  const { app } = inject(ShownState);
  return (
    // biome-ignore lint/a11y/useSemanticElements: it holds no fields.
    <div id="subapp-container" tabIndex={-1} role="group" aria-label={app && appName(app)}>
      {children}
    </div>
  );
});

const StageNotices = observer(function StageNotices() {
  const text = useText<Key>();
  const { unavailableApp, failure, openingApp, isFetching, isVacant, dismissFailure } =
    inject(StageStore);
  return (
    <>
      {/* Both status elements always exist, because screen readers only announce changes inside known ones. */}
      <p className="sr-only" role="status">
        {openingApp && text('qel.landing.stage.opening', appName(openingApp))}
      </p>
      {isFetching && (
        <div className="stage-fetching">
          <ZrtSkeletalLoader />
        </div>
      )}
      {failure && (
        <section className="stage-notice" role="alert">
          <h2>{text('qel.landing.stage.failedTitle', failure.app ? appName(failure.app) : '')}</h2>
          <p>{text(fetchFailureText(failure.error))}</p>
          <div className="stage-notice-actions">
            {!isVacant && (
              <ZrtButton data-variant="tertiary" onClick={dismissFailure}>
                {text('qel.landing.stage.dismiss')}
              </ZrtButton>
            )}
            <ZrtButton data-variant="primary" onClick={failure.retry}>
              {text('qel.landing.stage.retry')}
            </ZrtButton>
          </div>
        </section>
      )}
      <section
        className={unavailableApp ? 'stage-notice downtimeShow' : 'downtimeHide'}
        role="status"
      >
        {unavailableApp && (
          <>
            <h1>
              {text('qel.landing.downtimeMessaging.working')}
              {appName(unavailableApp)}.
            </h1>
            <p>{text('qel.landing.downtimeMessaging.back')}</p>
          </>
        )}
      </section>
    </>
  );
});
