import {
  type ClientSelectionItem,
  type GlobalState,
  GlobalStateService,
  type StateChange,
  stateKeys,
  workingCompany,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { StageStore } from '../stage/stage-store';

/** After the last question that may refuse a change, before the applications load what belongs to it. */
const priority = 45;

/**
 * The global state as the frame names it. During a change it runs ahead of the settled state, so that a company's name never
 * stands over the next one's figures while these load.
 */
export class ShownState {
  static readonly registeredName = 'ShownState';
  private readonly globalState = inject(GlobalStateService);
  private readonly stage = inject(StageStore);
  private settled: GlobalState = { clients: [] };
  private coming: GlobalState | undefined = undefined;

  constructor() {
    observed(this);
    this.globalState.subscribe(this.settle);
    this.globalState.registerStateChangeHandler(
      stateKeys,
      { execute: this.runAhead, success: this.settle, failure: this.settle },
      priority,
    );
  }

  private get state(): GlobalState {
    return this.coming ?? this.settled;
  }
  /** Who has chosen an application sees their choice before its code is here. */
  get app() {
    return this.stage.openingApp ?? this.state.app;
  }
  get mode() {
    return this.state.mode;
  }
  get clients(): readonly ClientSelectionItem[] {
    return this.state.selectedInternalClient?.selectedClients ?? this.state.clients;
  }
  get company(): ClientSelectionItem | undefined {
    return workingCompany(this.state);
  }
  /** Staff work for the firm itself until they have searched a client. */
  get isForSearchedClient(): boolean {
    return this.state.selectedInternalClient !== undefined;
  }
  get isChanging(): boolean {
    return this.coming !== undefined;
  }

  private runAhead({ proposed }: StateChange) {
    this.coming = proposed;
  }
  private settle() {
    this.settled = this.globalState.getState();
    this.coming = undefined;
  }
}
