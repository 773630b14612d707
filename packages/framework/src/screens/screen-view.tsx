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
  /** Starts a component micro-application that is on the page now; a page-template screen starts by itself. */
  start(hosted: HostedComponent): Promise<unknown>;
}

/** A screen of either kind, in whichever state it is: on its way, there, or failed with another try. */
export const ScreenView = observer(function ScreenView({ screen, start }: ScreenViewProps) {
  const { view: View, attempt } = screen;
  if (screen.hasFailed) return <ScreenFailure error={screen.error} onRetry={() => screen.retry()} />;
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

/** Stands behind a view, so that its controller has been connected before. */
export function Arrival({ onArrival }: { onArrival: () => void }) {
  useLayoutEffect(onArrival, [onArrival]);
  return null;
}

function Hosted({ screen, start }: ScreenViewProps) {
  const host = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const hosted = new HostedComponent(host.current!, screen.id);
    const run = async () => {
      if (!(await hosted.attached())) return;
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
