import './screens.css';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import { Suspense, useLayoutEffect, useRef } from 'react';
import { HostedComponent } from '../hosted-component/hosted-component';
import { PlaceContext } from '../place/place';
import { FailureBoundary, ScreenFailure } from './failure-boundary';
import type { OpenScreen } from './open-screen';

interface ScreenViewProps {
  screen: OpenScreen;
  /** Loads a hosted component, once its element is on the page. React screens don't need this. */
  start(hosted: HostedComponent): Promise<unknown>;
}

/**
 * Shows a screen of either kind. While it loads, a placeholder is shown. After an error, there is a
 * message with a retry button.
 */
export const ScreenView = observer(function ScreenView({ screen, start }: ScreenViewProps) {
  const { view: View, attempt } = screen;
  if (screen.hasFailed)
    return <ScreenFailure error={screen.error} onRetry={() => screen.retry()} />;
  if (screen.isHosted) {
    return (
      <>
        {!screen.isShown && <ScreenLoading />}
        <Hosted key={attempt} screen={screen} start={start} />
      </>
    );
  }
  if (!View) return <ScreenLoading />;
  return (
    <FailureBoundary key={attempt} onFailure={screen.fail}>
      <Suspense fallback={<ScreenLoading />}>
        <PlaceContext value={screen.place}>
          <View />
        </PlaceContext>
        <Arrival onArrival={screen.markShown} />
      </Suspense>
    </FailureBoundary>
  );
});

/**
 * Rendered after a view, so that the view's controller is already connected when `onArrival` is
 * called.
 */
export function Arrival({ onArrival }: { onArrival: () => void }) {
  useLayoutEffect(onArrival, [onArrival]);
  return null;
}

function Hosted({ screen, start }: ScreenViewProps) {
  const host = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const hosted = new HostedComponent(host.current!, screen.id);
    const run = async () => {
      const isAttached = await hosted.attached();
      if (!isAttached) return;
      await start(hosted);
      screen.markShown();
    };
    run().catch(screen.fail);
    return () => void hosted.unload();
  }, []);
  return <div ref={host} className="qel-hosted" />;
}

function ScreenLoading() {
  return (
    <div className="qel-screen-loading" role="status">
      <ZrtSkeletalLoader />
    </div>
  );
}
