import './multi-view.css';
import { observer } from 'mobx-react-lite';
import {
  type ComponentType,
  createContext,
  type RefObject,
  Suspense,
  useContext,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { inject } from '../injector/injector';
import { MultiViewManager, MultiViewState, type ViewController } from '../multi-view/multi-view';
import { FailureBoundary } from '../screens/failure-boundary';
import { Tracker } from '../tracking/tracking';
import { type KitProps, outerProps } from './kit-props';

type View = ComponentType<{ payload?: any }>;

export interface QelMultiViewProps extends KitProps {
  id: string;
  /**
   * The views by their ids. Create this object once, not in each render. The code of a lazy view is
   * loaded when the view is first shown.
   */
  views: Record<string, View>;
  /**
   * The ids of views that are rendered from the start, because other code uses them while they are
   * hidden. The other views are rendered when they are first shown.
   */
  eager?: readonly string[];
}

const CurrentView = createContext<{ place: MultiViewState; viewId: string } | undefined>(undefined);

export const QelMultiView = observer(function QelMultiView({
  id,
  views,
  eager = [],
  ...outer
}: QelMultiViewProps) {
  const manager = inject(MultiViewManager);
  const [place] = useState(() => new MultiViewState());
  const viewIds = Object.keys(views);
  useLayoutEffect(() => {
    place.viewIds = viewIds;
  });
  useLayoutEffect(() => manager.attach(id, place), [manager, id, place]);
  return (
    <div {...outerProps('qel-multi-view', outer)}>
      {viewIds
        .filter((viewId) => eager.includes(viewId) || place.payloads.has(viewId))
        .map((viewId) => (
          <ViewFrame key={viewId} place={place} viewId={viewId} view={views[viewId]!} />
        ))}
    </div>
  );
});

interface ViewFrameProps {
  place: MultiViewState;
  viewId: string;
  view: View;
}

const ViewFrame = observer(function ViewFrame({ place, viewId, view: View }: ViewFrameProps) {
  const frame = useRef<HTMLDivElement>(null);
  const showing = place.showing?.viewId === viewId ? place.showing : undefined;
  const fail = (error: unknown) => {
    Tracker.errors.log(error);
    showing?.drawn();
  };
  return (
    <div
      ref={frame}
      className="qel-view"
      hidden={!showing}
      tabIndex={-1}
      data-animate={showing?.animate || undefined}
    >
      <CurrentView value={{ place, viewId }}>
        <FailureBoundary onFailure={fail}>
          <Suspense>
            <View payload={place.payloads.get(viewId)} />
            {showing && <Drawn onDrawn={showing.drawn} frame={frame} />}
          </Suspense>
        </FailureBoundary>
      </CurrentView>
    </div>
  );
});

/** Rendered after the view, so the view is complete when this effect runs. */
function Drawn({ onDrawn, frame }: { onDrawn(): void; frame: RefObject<HTMLElement | null> }) {
  useLayoutEffect(() => {
    // If the focus was in the view that is now hidden, it moves to this one.
    if (document.activeElement?.closest('.qel-view[hidden]'))
      frame.current?.focus({ preventScroll: true });
    onDrawn();
  }, [onDrawn, frame]);
  return null;
}

/** Registers a controller, which is then called when its view is shown or hidden. */
export function useViewController(controller: ViewController): void {
  const { place, viewId = '' } = useContext(CurrentView) ?? {};
  useLayoutEffect(() => place?.register(viewId, controller), [place, viewId, controller]);
}
