import type { GlobalState, StateChange } from '../global-state/types';
import { type Remover, remover } from '../remover/remover';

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
  private readonly registered = new Map<string, SubappLifecycle>();
  private readonly waiting = new Map<string, (lifecycle: SubappLifecycle) => void>();

  registerSubapp(_controller: object, lifecycle: SubappLifecycle): Remover {
    this.registered.set(lifecycle.id, lifecycle);
    this.waiting.get(lifecycle.id)?.(lifecycle);
    this.waiting.delete(lifecycle.id);
    return remover(() => {
      if (this.registered.get(lifecycle.id) === lifecycle) this.registered.delete(lifecycle.id);
    });
  }

  find(id: string): SubappLifecycle | undefined {
    return this.registered.get(id);
  }

  /** A controller may register long after its application was asked for. */
  async whenRegistered(id: string): Promise<SubappLifecycle> {
    return this.registered.get(id) ?? new Promise((resolve) => this.waiting.set(id, resolve));
  }
}
