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

/**
 * Runs after all handlers that can refuse a change, and before the applications load their data.
 */
const priority = 45;

/**
 * The application and companies that the frame shows. During a change, these are already the new
 * ones. Otherwise the header would show the old company's name above the new company's data.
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
  /** The application that the user has chosen, even while its code is loading. */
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
  /** True if staff have selected a client. Otherwise they work for the firm itself. */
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
