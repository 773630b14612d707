import { isEqual } from 'es-toolkit';
import { useEffectEvent, useId, useLayoutEffect, useRef, useState } from 'react';
import { FormManager } from '../forms/forms';
import { HostedComponent } from '../hosted-component/hosted-component';
import { inject } from '../injector/injector';
import { ScreenFailure } from '../screens/failure-boundary';
import { Tracker } from '../tracking/tracking';
import { type KitProps, outerProps } from './kit-props';

export interface QelZrtLazyloadProps extends KitProps {
  component: string;
  /** The arguments for the component's `load`. It is called again if their values change. */
  loadArguments?: readonly any[];
  onLoaded?(): void;
  /**
   * The id of the component's leave guard. A drawer that uses the guard in its `dirtyPrompt` refers
   * to it by this id.
   */
  id?: string;
}

/** Loads a separate component by its name, and shows it inside a React screen. */
export function QelZrtLazyload({
  component,
  loadArguments = [],
  onLoaded,
  id,
  ...outer
}: QelZrtLazyloadProps) {
  const host = useRef<HTMLDivElement>(null);
  const [hosted, setHosted] = useState<HostedComponent>();
  const [attempt, setAttempt] = useState(0);
  const [hasFailed, setHasFailed] = useState(false);
  const ownId = useId();
  const guardId = id ?? ownId;
  const latest = useRef(loadArguments);
  if (!isEqual(latest.current, loadArguments)) latest.current = loadArguments;
  const args = latest.current;

  useLayoutEffect(() => {
    const piece = new HostedComponent(host.current!, component);
    setHosted(piece);
    return () => void piece.unload();
  }, [component, attempt]);

  useLayoutEffect(() => {
    if (!hosted) return;
    return inject(FormManager).registerGuard(guardId, { prompt: () => hosted.mayLeave() });
  }, [hosted, guardId]);

  const loaded = useEffectEvent(() => onLoaded?.());
  useLayoutEffect(() => {
    let isOver = false;
    hosted?.load(...args).then(
      () => {
        if (isOver) return;
        setHasFailed(false);
        loaded();
      },
      (error) => {
        Tracker.errors.log(error);
        if (!isOver) setHasFailed(true);
      },
    );
    return () => {
      isOver = true;
    };
  }, [hosted, args]);

  const retry = () => {
    setHasFailed(false);
    setAttempt(attempt + 1);
  };
  return (
    <div {...outerProps('qel-zrt-lazyload', outer)}>
      {hasFailed && <ScreenFailure onRetry={retry} />}
      <div ref={host} hidden={hasFailed} />
    </div>
  );
}
