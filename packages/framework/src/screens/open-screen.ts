import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { makeObservable, observable, observableRef, runInAction } from 'mobx';
import type { ComponentType } from 'react';
import { isQuiet, PortalError } from '../errors/errors';
import type { LazyScreen } from '../manifests/manifests';
import { type Place, placeOf } from '../place/place';
import { Tracker } from '../tracking/tracking';

let count = 0;

/** A screen that somebody has asked for: its code may still be coming, and may fail to. */
export class OpenScreen {
  readonly key = ++count;
  place: Place;
  /** The code, once it is here. A hosted component brings its own. */
  view: ComponentType | undefined = undefined;
  isShown = false;
  hasFailed = false;
  /** Why it has failed. */
  error: unknown = undefined;
  /** Each attempt draws the screen afresh. */
  attempt = 0;
  private readonly arrival = promiseWithResolvers();
  /** Settles when the screen is there, or will not be. Whoever asked for it may not wait. */
  readonly shown = this.arrival.promise;

  constructor(
    readonly id: string,
    private readonly screen: LazyScreen,
  ) {
    this.place = placeOf(id);
    makeObservable(this, { place: observableRef, view: observableRef, isShown: observable, hasFailed: observable, attempt: observable });
    this.shown.catch(() => undefined);
    void this.fetch();
  }

  get isHosted(): boolean {
    return this.screen.kind === 'component';
  }

  markShown = (): void => {
    this.isShown = true;
    this.arrival.resolve();
  };

  /** It says so in its own place, and offers another try. */
  fail = (error: unknown): void => {
    Tracker.errors.log(error);
    runInAction(() => {
      this.isShown = false;
      this.error = error;
      this.hasFailed = true;
    });
    this.arrival.reject(asShownError(error));
  };

  /** For a screen that stays when the company changes. */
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

  /** It will never be there, and nobody is to blame. */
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

/** The screen has told the user, with a way on: the critical-error screen is not for it. */
export function asShownError(error: unknown): unknown {
  return isQuiet(error) ? error : new PortalError('The screen could not be shown.', { cause: error, severity: 'NONE' });
}
