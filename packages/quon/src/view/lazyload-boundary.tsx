import { error as coreError, ignore } from '@vandrel/core/errors';
import { refusalReasonOf } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import type { StateChange } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { ComponentLifecycle } from '@vandrel/framework/manifests';
import { useOwnText } from '@vandrel/framework/texts';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import {
  type ComponentType,
  createContext,
  Fragment,
  type ReactNode,
  useContext,
  useId,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { flushSync } from 'react-dom';
import { quon } from '../quon/quon';
import { QuonError } from '../react/error';
import { QuonRetryBehavior } from '../react/retry-behavior';
import { RenderFailureBoundary } from './render-failure-boundary';

export interface LazyloadBoundaryOptions {
  /** Drawn around the view, its placeholder and its errors. */
  Frame?: ComponentType<{ children?: ReactNode }>;
  /**
   * Called for every error while loading or rendering. If it throws, the load also fails for the
   * host.
   */
  onError?(error: unknown): void;
  /** Called before the user leaves unsaved changes. Reject to stay. */
  onDirtyPrompt?(): Promise<unknown>;
  ErrorComponent?: ComponentType<{ error: unknown; children?: ReactNode }>;
  BusyComponent?: ComponentType;
}

/**
 * Tells all surrounding boundaries whether there are unsaved changes. Each keeps only the last
 * call.
 */
export const LazyloadContext = createContext({ setDirty: (_dirty: boolean): void => undefined });

/** Asks the user whether to leave unsaved changes. Rejects if the user stays. */
export async function dirtyPrompt(): Promise<void> {
  const answer = await quon.api.dialogs.launchDirtyPrompt();
  if (answer === 'primary') throw coreError('User chose to stay on the page', ignore());
}

interface Loaded<P> {
  busy: boolean;
  error: unknown;
  props?: P;
  /** Counts the loads. Each load creates the view again. */
  call: number;
}

interface OptionsWithProps<P, A extends any[]> extends LazyloadBoundaryOptions {
  /** Returns the props of the view. Called with the arguments that the host passes to `load`. */
  mapLoadToProps(...loadArguments: A): P | PromiseLike<P>;
}

/**
 * Turns a view into a hosted micro-application. It shows a placeholder while the props load, shows
 * errors with a retry, and asks before the user leaves unsaved changes. If several loads overlap,
 * only the latest is used.
 */
export function withLazyloadBoundary(
  View: ComponentType,
  options?: LazyloadBoundaryOptions,
): ComponentType<{ lifecycle: ComponentLifecycle }>;
export function withLazyloadBoundary<
  P extends object,
  A extends any[] = [change: StateChange, context: any],
>(
  View: ComponentType<P>,
  options: OptionsWithProps<P, A>,
): ComponentType<{ lifecycle: ComponentLifecycle }>;
export function withLazyloadBoundary<P extends object, A extends any[]>(
  View: ComponentType<P>,
  {
    Frame = Fragment,
    mapLoadToProps = () => ({}) as P,
    onError = (error) => quon.tracker.error(error),
    onDirtyPrompt = dirtyPrompt,
    ErrorComponent = QuonError,
    BusyComponent = ZrtSkeletalLoader,
  }: Partial<OptionsWithProps<P, A>> = {},
): ComponentType<{ lifecycle: ComponentLifecycle }> {
  return function LazyloadBoundary({ lifecycle }) {
    const [loaded, setLoaded] = useState<Loaded<P>>({ busy: true, error: null, call: 0 });
    const latest = useRef<{ args: A; call: number; outcome: Promise<void> }>({
      args: [] as never,
      call: 0,
      outcome: Promise.resolve(),
    });
    const dirty = useRef(false);
    const outer = useContext(LazyloadContext);
    const text = useOwnText();
    const context = useMemo(
      () => ({
        setDirty(flag: boolean) {
          dirty.current = flag;
          outer.setDirty(flag);
        },
      }),
      [outer],
    );

    const run = async (args: A, call: number) => {
      setLoaded((before) => ({ ...before, busy: true }));
      let outcome: Partial<Loaded<P>>;
      try {
        await Promise.resolve();
        outcome = { error: null, props: await mapLoadToProps(...args) };
      } catch (error) {
        // Some code rejects without an error. The view must still show a failure.
        outcome = { error: error || coreError('The view has failed to load.') };
      }
      if (call !== latest.current.call) return latest.current.outcome;
      // Renders immediately, because the host expects the view to be in the page when `load`
      // resolves.
      flushSync(() => setLoaded((before) => ({ ...before, ...outcome, busy: false, call })));
      if (outcome.error) onError(outcome.error);
    };
    const load = (...args: A) => {
      const call = latest.current.call + 1;
      latest.current = { args, call, outcome: Promise.resolve() };
      // Loading removes the view and its unsaved changes. Outer boundaries aren't changed, because
      // other views may have unsaved changes, too.
      dirty.current = false;
      latest.current.outcome = run(args, call);
      return latest.current.outcome;
    };

    useLayoutEffect(() => {
      lifecycle.load = load as ComponentLifecycle['load'];
      lifecycle.beforeunload = async () => (dirty.current ? onDirtyPrompt() : undefined);
    });

    const id = useId();
    useLayoutEffect(() => {
      // Only tells `FormManager` that there are unsaved changes, for example before signing out or
      // reloading. It doesn't ask, because the host asks by `beforeunload`.
      const guard = { isDirty: () => dirty.current, prompt: async () => undefined };
      return inject(FormManager).registerGuard(`boundary-${id}`, guard);
    }, [id]);

    // Offers no retry if the user has no permission, because the result would be the same.
    const errorActions =
      refusalReasonOf(loaded.error) === 'notAllowed' ? (
        <>
          <span slot="caption">{text('qel.core.error.notAllowed')}</span>
          <span slot="unavailable">{text('qel.core.error.notAllowedText')}</span>
        </>
      ) : (
        <ZrtButton slot="retry" data-variant="primary" aria-busy={loaded.busy}>
          <QuonRetryBehavior onQuonEventRetry={() => void load(...latest.current.args)} />
        </ZrtButton>
      );
    return (
      <RenderFailureBoundary
        onError={onError}
        fallback={(error) => <ErrorComponent error={error}>{errorActions}</ErrorComponent>}
        attempt={loaded.call}
      >
        <LazyloadContext value={context}>
          <Frame>
            <ErrorComponent error={loaded.error}>
              {errorActions}
              {loaded.busy || loaded.error ? (
                <BusyComponent />
              ) : (
                <View key={loaded.call} {...(loaded.props as P)} />
              )}
            </ErrorComponent>
          </Frame>
        </LazyloadContext>
      </RenderFailureBoundary>
    );
  };
}
