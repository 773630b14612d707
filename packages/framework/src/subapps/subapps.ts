import { useLayoutEffect } from 'react';
import type { GlobalState, StateChange } from '../global-state/types';
import { inject } from '../injector/injector';
import { findScreen } from '../manifests/manifests';
import { NamedRegistry } from '../named-registry/named-registry';
import { usePlace } from '../place/place';
import type { Remover } from '../remover/remover';

/** The functions that the stage calls on a React application. */
export interface SubappLifecycle {
  id: string;
  load(change: StateChange, context: any): Promise<unknown>;
  /** If it returns `false` or rejects, the application stays open. */
  navigateCheck?(): unknown;
  unload?(state: GlobalState): unknown;
}

/** Gives the stage access to the functions of the current React application. */
export class SubappManager {
  static readonly registeredName = 'SubappManager';
  private readonly subapps = new NamedRegistry<SubappLifecycle>();

  registerSubapp(_controller: object, lifecycle: SubappLifecycle): Remover {
    return this.subapps.add(lifecycle.id, lifecycle);
  }

  find(id: string): SubappLifecycle | undefined {
    return this.subapps.get(id);
  }

  /** Returns whether the stage is waiting for this application to register. */
  isAwaited(id: string): boolean {
    return findScreen('applications', id)?.kind === 'page' && !this.find(id);
  }

  /** Waits until the application has registered. Its code may still be loading. */
  whenRegistered(id: string): Promise<SubappLifecycle> {
    return this.subapps.coming(id);
  }
}

/**
 * Registers an application that loads its data itself. For the stage, it is ready as soon as it is
 * rendered.
 */
export function useSubappRegistration(): void {
  const { id } = usePlace();
  useLayoutEffect(() => {
    const subapps = inject(SubappManager);
    // A component inside it, such as a wizard, may have registered already.
    return subapps.find(id)
      ? undefined
      : subapps.registerSubapp({}, { id, load: async () => undefined });
  }, [id]);
}
