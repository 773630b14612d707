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
  private current: GlobalState = { clients: [] };
  private proposed: GlobalState | undefined = undefined;

  constructor() {
    observed(this);
    this.globalState.subscribe(this.showCurrent);
    this.globalState.registerStateChangeHandler(
      stateKeys,
      { execute: this.showProposed, success: this.showCurrent, failure: this.showCurrent },
      priority,
    );
  }

  private get state(): GlobalState {
    return this.proposed ?? this.current;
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
    return this.proposed !== undefined;
  }

  private showProposed(change: StateChange) {
    this.proposed = change.proposed;
  }
  private showCurrent() {
    this.current = this.globalState.getState();
    this.proposed = undefined;
  }
}
