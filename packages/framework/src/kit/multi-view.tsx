import './multi-view.css';
import { observer } from 'mobx-react-lite';
import { type ComponentType, createContext, type RefObject, Suspense, useContext, useLayoutEffect, useRef } from 'react';
import { FailureBoundary } from '../hosted-component/screen-view';
import { inject } from '../injector/injector';
import { type MultiView, MultiViewManager, type ViewController } from '../multi-view/multi-view';
import { Tracker } from '../tracking/tracking';
import { type KitProps, outerProps } from './kit-props';

type View = ComponentType<{ payload?: any }>;

export interface QelMultiViewProps extends KitProps {
  id: string;
  /** By id. Made once, not in each rendering; a lazy one is fetched when it is first shown. */
  views: Record<string, View>;
  /** Views that exist from the start, since others speak to them while they are hidden. The rest come when first shown. */
  eager?: readonly string[];
}

const ViewPlace = createContext<{ multiView: MultiView; viewId: string } | undefined>(undefined);

export const QelMultiView = observer(function QelMultiView({ id, views, eager = [], ...outer }: QelMultiViewProps) {
  const multiView = inject(MultiViewManager).getMultiView(id);
  const viewIds = Object.keys(views);
  const names = viewIds.join('\n');
  useLayoutEffect(() => multiView.offer(names.split('\n')), [multiView, names]);
  useLayoutEffect(() => () => multiView.offer(undefined), [multiView]);
  return (
    <div {...outerProps('qel-multi-view', outer)}>
      {viewIds
        .filter((viewId) => eager.includes(viewId) || multiView.payloads.has(viewId))
        .map((viewId) => (
          <Place key={viewId} multiView={multiView} viewId={viewId} view={views[viewId]!} />
        ))}
    </div>
  );
});

const Place = observer(function Place({ multiView, viewId, view: View }: { multiView: MultiView; viewId: string; view: View }) {
  const place = useRef<HTMLDivElement>(null);
  const showing = multiView.showing?.viewId === viewId ? multiView.showing : undefined;
  const fail = (error: unknown) => {
    Tracker.errors.log(error);
    showing?.drawn();
  };
  return (
    <div ref={place} className="qel-view" hidden={!showing} tabIndex={-1} data-animate={showing?.animate || undefined}>
      <ViewPlace value={{ multiView, viewId }}>
        <FailureBoundary onFailure={fail}>
          <Suspense>
            <View payload={multiView.payloads.get(viewId)} />
            {showing && <Drawn onDrawn={showing.drawn} place={place} />}
          </Suspense>
        </FailureBoundary>
      </ViewPlace>
    </div>
  );
});

/** Stands behind the view, which is complete by then. */
function Drawn({ onDrawn, place }: { onDrawn(): void; place: RefObject<HTMLElement | null> }) {
  useLayoutEffect(() => {
    // Whoever worked in the view that has gone goes on in this one.
    if (document.activeElement?.closest('.qel-view[hidden]')) place.current?.focus({ preventScroll: true });
    onDrawn();
  }, [onDrawn, place]);
  return null;
}

/** Lets a controller take part when the view that it belongs to is shown and hidden. */
export function useViewController(controller: ViewController): void {
  const place = useContext(ViewPlace);
  const multiView = place?.multiView;
  const viewId = place?.viewId;
  useLayoutEffect(() => (multiView && viewId ? multiView.register(viewId, controller) : undefined), [multiView, viewId, controller]);
}
