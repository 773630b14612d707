import { type ComponentType, Fragment, type ReactNode } from 'react';
import { useChildTracker } from '../hooks/hooks';
import { quon } from '../quon/quon';
import { type LazyloadBoundaryOptions, withLazyloadBoundary } from './lazyload-boundary';

interface StandaloneOptions extends Pick<LazyloadBoundaryOptions, 'BusyComponent' | 'Frame'> {
  /** The member of the analytics records that contains the name of the component. */
  trackedAs?: 'root' | 'app';
}

/**
 * A view that pages and drawers of other applications show by its name. Its errors are tracked with
 * the name. The user can leave it without being asked.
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
