import { type ComponentType, Fragment, type ReactNode } from 'react';
import { useChildTracker } from '../hooks/hooks';
import { quon } from '../quon/quon';
import { type LazyloadBoundaryOptions, withLazyloadBoundary } from './lazyload-boundary';

interface StandaloneOptions extends Pick<LazyloadBoundaryOptions, 'BusyComponent' | 'Frame'> {
  /** Where events of the views in it tell its name. */
  trackedAs?: 'root' | 'app';
}

/**
 * A view that pages and drawers of other applications show by its name. Whatever fails in it is
 * reported with that, and nobody is kept from leaving.
 */
export function standaloneComponent<P extends object, A extends any[]>(
  name: string,
  View: ComponentType<P>,
  load: (...loadArguments: A) => P | PromiseLike<P>,
  { Frame = Fragment, trackedAs = 'root', BusyComponent }: StandaloneOptions = {},
) {
  function NamedFrame({ children }: { children?: ReactNode }) {
    const [, TrackerProvider] = useChildTracker({ [trackedAs]: name });
    return (
      <TrackerProvider>
        <Frame>{children}</Frame>
      </TrackerProvider>
    );
  }
  const tracker = quon.tracker.child({ context: { component: name } });
  return withLazyloadBoundary(View, {
    Frame: NamedFrame,
    mapLoadToProps: load,
    onError: (error) => tracker.error(error),
    onDirtyPrompt: async () => undefined,
    BusyComponent,
  });
}
