import {
  type ApplicationInfo,
  GlobalStateService,
  type StateChange,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';

/** What is shown in addition to the application, or instead of it. */
export class StageStore {
  static readonly registeredName = 'StageStore';
  /**
   * True if there is no current application: none was opened yet, it is unavailable, or it couldn't
   * be loaded again.
   */
  isVacant = false;
  /** The application that is down for maintenance. A message is shown instead. */
  unavailableApp: ApplicationInfo | undefined = undefined;
  openingApp: ApplicationInfo | undefined = undefined;
  /**
   * True while the code of the new application is loading and the previous one is still visible. At
   * the start, there is no previous one.
   */
  isFetching = true;
  /** The application that couldn't be opened, with a function to retry. */
  failure: { app?: ApplicationInfo; error: unknown; retry: () => void } | undefined = undefined;

  constructor() {
    observed(this);
  }

  startDowntime(app: ApplicationInfo) {
    this.unavailableApp = app;
  }
  stopDowntime() {
    this.unavailableApp = undefined;
  }
  vacate() {
    this.isVacant = true;
  }
  occupy() {
    this.isVacant = false;
    this.unavailableApp = undefined;
  }
  startOpening(app?: ApplicationInfo) {
    this.openingApp = app;
    this.isFetching = true;
    this.failure = undefined;
  }
  stopFetching() {
    this.isFetching = false;
  }
  stopOpening() {
    this.openingApp = undefined;
    this.isFetching = false;
  }
  setFailure(
    { proposed: { app, mode, clients, selectedInternalClient } }: StateChange,
    context: unknown,
    error: unknown,
  ) {
    const openAgain = () =>
      inject(GlobalStateService).setState({ app, mode, clients, selectedInternalClient }, context);
    this.failure = { app, error, retry: () => void openAgain().catch(() => undefined) };
  }
  dismissFailure() {
    this.failure = undefined;
  }
}
