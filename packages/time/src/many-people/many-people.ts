import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import { toast } from '@vandrel/framework/toasts';
import { compact } from 'es-toolkit';
import { makeObservable, observableRef } from 'mobx';
import { createContext, useContext } from 'react';
import type { ManyAction, ManyPeopleEnvironment, ManyPerson, ManyStep } from './action';
import { nameOf } from './people-list';
import { ManyPeopleRun } from './run';

export interface ManyPeopleOptions {
  /** The name under which its place stands in the address, the only one of its name in the portal. */
  address: string;
  host: ManyPeopleEnvironment;
  /** What can be done, by the names that the service has for it. */
  actions: Readonly<Record<string, ManyAction>>;
  /** Leads to where it is used from. `done`: what was done. */
  leave(done: string): unknown;
}

/** One change for many people: which one, then its steps, then what has become of it. */
export class ManyPeople {
  readonly steps: Steps<ManyStep>;
  run: ManyPeopleRun | undefined = undefined;
  private readonly beginnings = latestCallGuard();

  constructor(readonly options: ManyPeopleOptions) {
    this.steps = new Steps<ManyStep>({
      address: options.address,
      views: {
        people: {
          text: 'vandrel.app.time.many.step.people',
          load: () => import('./people-step').then((step) => step.PeopleStep),
          faults: () => this.run!.list.selected.length === 0,
        },
        details: {
          text: 'vandrel.app.time.many.step.details',
          load: () => import('./details-step').then((step) => step.DetailsStep),
          faults: () => !this.run!.isAccepted,
        },
        review: {
          text: 'vandrel.app.time.many.step.review',
          load: async () => {
            await this.run!.countEverybody();
            return (await import('./review-step')).ReviewStep;
          },
        },
      },
      way: () => this.run?.action.way ?? [],
      enter: (wished, { subjectId }) => this.enter(wished, subjectId),
      isDirty: () => this.run?.isDirty ?? false,
      end: () => {
        this.beginnings.end();
        this.run = undefined;
      },
    });
    makeObservable(this, { run: observableRef });
  }

  connect(place: Place) {
    return this.steps.connect(place);
  }

  get availableActions(): readonly [id: string, action: ManyAction][] {
    const { actions, host } = this.options;
    return Object.entries(actions).filter(([, { isFor }]) => isFor?.(host) ?? true);
  }

  /** The work of the last step. */
  finish = async (): Promise<void> => {
    const { run } = this;
    await run!.send();
    const { refused, leftOut, isEarlier } = run!.outcome!;
    const isLeaving = this.isLeaving();
    // There is more to read than a toast has room for.
    if (!isLeaving && (refused.length + leftOut.length > 0 || isEarlier)) return;
    if (refused.length > 0 || isEarlier) return tellElsewhere(run!);
    void toast(run!.outcomeText);
    if (!isLeaving) this.leave();
  };

  /** Somebody has chosen another company or application while it was being sent: that is where they go. */
  private isLeaving(): boolean {
    const states = inject(GlobalStateService);
    return !this.steps.company || states.getComingState() !== states.getState();
  }

  /** To where it is used from: whoever has gone on meanwhile stays there. */
  leave = (): void => {
    if (this.run && this.steps.company) this.options.leave(this.run.id);
  };

  private async enter(wished: ManyStep | undefined, of: string | undefined): Promise<ManyStep | undefined> {
    const action = this.availableActions.find(([id]) => id === of)?.[1];
    if (!action) return undefined;
    // What is done stays done: whoever goes back begins anew.
    if (!this.run || this.run.outcome) {
      const begun = await this.beginnings.take(ManyPeopleRun.begin(of!, action, this.options.host));
      if (begun === OVERTAKEN) return undefined;
      this.run = begun;
      if (begun.inDoubt.length > 0) tellOfDoubt(begun);
    }
    return wished ?? this.run!.action.way[0];
  }
}

/** So many are named to whoever has left before the result was there. */
const mostNamed = 12;
const namesOf = (people: readonly ManyPerson[]) =>
  people.slice(0, mostNamed).map(nameOf).join('; ') + (people.length > mostNamed ? ' …' : '');

/** Whoever has reloaded the page, or left it, before there was an answer. */
function tellOfDoubt({ action, inDoubt }: ManyPeopleRun): void {
  const { text } = inject(LocaleService);
  const said = text('vandrel.app.time.many.inDoubt', [namesOf(inDoubt)]);
  const message = new VandrelMessage(undefined, said, 'WARNING', [], text(action.title));
  void showMessage(message, { isUnasked: true });
}

function tellElsewhere({ outcomeText, outcome }: ManyPeopleRun): void {
  const { refused, isEarlier } = outcome!;
  const { text } = inject(LocaleService);
  const names = namesOf(refused.map(({ person }) => person));
  const parts = [
    isEarlier && text('vandrel.app.time.many.earlier'),
    refused.length > 0 && `${text('vandrel.app.time.many.refused', [refused.length])}: ${names}`,
  ];
  const message = new VandrelMessage(undefined, compact(parts).join(' '), 'WARNING', [], outcomeText);
  void showMessage(message, { isUnasked: true });
}

export const ManyPeopleContext = createContext<ManyPeople | undefined>(undefined);
export const useManyPeople = (): ManyPeople => useContext(ManyPeopleContext)!;
/** Within its steps there always is one. */
export const useManyPeopleRun = (): ManyPeopleRun => useManyPeople().run!;
