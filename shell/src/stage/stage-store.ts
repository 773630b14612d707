import { type ApplicationInfo, GlobalStateService, type StateChange } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';

/** What the stage shows besides, or in place of, the application. */
export class StageStore {
  static readonly registeredName = 'StageStore';
  /** The present application isn't there: none has been yet, it is down, or it could not be brought back. */
  isVacant = false;
  /** Down for maintenance: the notice stands where the application would. */
  unavailableApp: ApplicationInfo | undefined = undefined;
  /** The application that a running change is bringing in. */
  openingApp: ApplicationInfo | undefined = undefined;
  /** Its code is still on its way, while the former application is in its place. At first there is none. */
  isFetching = true;
  /** What could not be opened, with another try. */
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
  setFailure({ proposed: { app, mode, clients, selectedInternalClient } }: StateChange, context: unknown, error: unknown) {
    const again = () => inject(GlobalStateService).setState({ app, mode, clients, selectedInternalClient }, context);
    this.failure = { app, error, retry: () => void again().catch(() => undefined) };
  }
  dismissFailure() {
    this.failure = undefined;
  }
}
