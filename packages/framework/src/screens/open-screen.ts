import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { makeObservable, observable, observableRef, runInAction } from 'mobx';
import type { ComponentType } from 'react';
import { isQuiet, PortalError } from '../errors/errors';
import type { LazyScreen } from '../manifests/manifests';
import { type Place, placeOf } from '../place/place';
import { Tracker } from '../tracking/tracking';

let count = 0;

/** A screen that was requested. Its code may still be loading, or may have failed to load. */
export class OpenScreen {
  readonly key = ++count;
  place: Place;
  /** The React component, once its code is loaded. Hosted components don't need one. */
  view: ComponentType | undefined = undefined;
  isShown = false;
  hasFailed = false;
  error: unknown = undefined;
  /** Increased by each retry, so that the screen is rendered from the start. */
  attempt = 0;
  private readonly arrival = promiseWithResolvers();
  /**
   * Resolves when the screen is shown, and rejects if it can't be shown. Callers don't have to wait
   * for it.
   */
  readonly whenShown = this.arrival.promise;

  constructor(
    readonly id: string,
    private readonly screen: LazyScreen,
  ) {
    this.place = placeOf(id);
    makeObservable(this, {
      place: observableRef,
      view: observableRef,
      isShown: observable,
      hasFailed: observable,
      attempt: observable,
    });
    this.whenShown.catch(() => undefined);
    void this.fetch();
  }

  get isHosted(): boolean {
    return this.screen.kind === 'component';
  }

  markShown = (): void => {
    this.isShown = true;
    this.arrival.resolve();
  };

  /** Shows the error in place of the screen, with a retry button. */
  fail = (error: unknown): void => {
    Tracker.errors.log(error);
    runInAction(() => {
      this.isShown = false;
      this.error = error;
      this.hasFailed = true;
    });
    this.arrival.reject(asShownError(error));
  };

  /** Changes the place of a screen that stays open when the company changes. */
  moveTo(place: Place): void {
    if (place.company === this.place.company) return;
    this.place = place;
  }

  retry(): void {
    runInAction(() => {
      this.hasFailed = false;
      this.attempt += 1;
    });
    if (!this.view) void this.fetch();
  }

  /**
   * Called when the screen will never be shown, though no error has happened. For example, the user
   * has closed it first.
   */
  protected abandon(reason: unknown): void {
    this.arrival.reject(reason);
  }

  private async fetch() {
    if (this.isHosted) return;
    try {
      const view = await this.screen.load();
      this.view = view;
    } catch (error) {
      this.fail(error);
    }
  }
}

/**
 * Returns the error for the code that has opened the screen. The screen already shows the error
 * itself, so the page for critical errors isn't needed.
 */
export function asShownError(error: unknown): unknown {
  return isQuiet(error)
    ? error
    : new PortalError('The screen could not be shown.', { cause: error, severity: 'NONE' });
}
