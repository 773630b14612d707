import './stage.css';
import { inject } from '@vandrel/framework/injector';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { appName } from '../frame/app-name';
import type { Key } from '../texts/en';
import { ComponentHost } from './component-host';
import { PageAppLoader } from './page-app-loader';
import { StageStore } from './stage-store';

/** Where applications run: a place for each generation, and what stands there when one can't. */
export function Stage() {
  const components = useRef<HTMLDivElement>(null);
  const pages = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    new ComponentHost(components.current!).register();
    new PageAppLoader(pages.current!).register();
  }, []);
  return (
    <main id="main-content">
      <StageNotices />
      {/* Focused after each change of application, so that reading starts with the new one. */}
      <div id="subapp-container" tabIndex={-1}>
        <div ref={components} />
        <div ref={pages} />
      </div>
    </main>
  );
}

const StageNotices = observer(function StageNotices() {
  const text = useText<Key>();
  const { downtimeOf, failure, opening, dismissFailure } = inject(StageStore);
  return (
    <>
      {opening && (
        <p className="sr-only" role="status">
          {text('qel.landing.stage.opening', appName(opening))}
        </p>
      )}
      {failure && (
        <section className="stage-notice" role="alert">
          <h2>{text('qel.landing.stage.failedTitle', failure.app ? appName(failure.app) : '')}</h2>
          <p>{text('qel.landing.stage.failedText')}</p>
          <div className="stage-notice-actions">
            <ZrtButton data-variant="tertiary" onClick={dismissFailure}>
              {text('qel.landing.stage.dismiss')}
            </ZrtButton>
            <ZrtButton data-variant="primary" onClick={failure.retry}>
              {text('qel.landing.stage.retry')}
            </ZrtButton>
          </div>
        </section>
      )}
      {downtimeOf && (
        <section className="stage-notice downtimeShow" role="status">
          <h2>
            {text('qel.landing.downtimeMessaging.working')}
            {appName(downtimeOf)}.
          </h2>
          <p>{text('qel.landing.downtimeMessaging.back')}</p>
        </section>
      )}
    </>
  );
});
