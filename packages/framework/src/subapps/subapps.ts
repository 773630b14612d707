import { useLayoutEffect } from 'react';
import type { GlobalState, StateChange } from '../global-state/types';
import { inject } from '../injector/injector';
import { findScreen } from '../manifests/manifests';
import { NamedRegistry } from '../named-registry/named-registry';
import { usePlace } from '../place/place';
import type { Remover } from '../remover/remover';

/** How a page-template application lives on the stage. */
export interface SubappLifecycle {
  id: string;
  load(change: StateChange, context: any): Promise<unknown>;
  /** `false` or a rejection keeps the application where it is. */
  navigateCheck?(): unknown;
  unload?(state: GlobalState): unknown;
}

/** Where the stage finds the lifecycle of the page-template application that it has drawn. */
export class SubappManager {
  static readonly registeredName = 'SubappManager';
  private readonly subapps = new NamedRegistry<SubappLifecycle>();

  registerSubapp(_controller: object, lifecycle: SubappLifecycle): Remover {
    return this.subapps.add(lifecycle.id, lifecycle);
  }

  find(id: string): SubappLifecycle | undefined {
    return this.subapps.get(id);
  }

  /** The stage waits for whoever registers as this application: nobody has yet. */
  isAwaited(id: string): boolean {
    return findScreen('applications', id)?.kind === 'page' && !this.find(id);
  }

  /** A controller may register long after its application was asked for. */
  whenRegistered(id: string): Promise<SubappLifecycle> {
    return this.subapps.coming(id);
  }
}

/** For the view of an application that loads by itself: to the stage it has come as soon as it is drawn. */
export function useSubappRegistration(): void {
  const { id } = usePlace();
  useLayoutEffect(() => {
    const subapps = inject(SubappManager);
    // What is drawn in it, such as a wizard, may have come forward already.
    return subapps.find(id) ? undefined : subapps.registerSubapp({}, { id, load: async () => undefined });
  }, [id]);
}
