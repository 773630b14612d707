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
  /**
   * The name under which the current step is stored in the address. Must be unique in the portal.
   */
  address: string;
  host: ManyPeopleEnvironment;
  /** The available actions, by the names that the service uses. */
  actions: Readonly<Record<string, ManyAction>>;
  /**
   * Closes this screen, and returns to the one that opened it. `done` is the id of the finished
   * action.
   */
  leave(done: string): unknown;
}

/** The steps of one change for many people: choosing the action, its own steps, and the result. */
export class ManyPeople {
  readonly steps: Steps<ManyStep>;
  run: ManyPeopleRun | undefined = undefined;
  private readonly latestBegin = latestCallGuard();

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
      enter: (step, { subjectId }) => this.enter(step, subjectId),
      isDirty: () => this.run?.isDirty ?? false,
      end: () => {
        this.latestBegin.end();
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

  /** Called at the end of the last step. Sends the request and shows the result. */
  finish = async (): Promise<void> => {
    const { run } = this;
    await run!.send();
    const { refusedPeople, leftOutPeople, isEarlier } = run!.outcome!;
    const hasUnchangedPeople = refusedPeople.length > 0 || leftOutPeople.length > 0;
    if (this.isLeaving()) {
      if (refusedPeople.length > 0 || isEarlier) showOutcomeMessage(run!);
      else void toast(run!.outcomeText);
      return;
    }
    // This result is too long for a toast, so it stays on the page.
    if (hasUnchangedPeople || isEarlier) return;
    void toast(run!.outcomeText);
    this.leave();
  };

  /** True if the user has switched to another company or application while the request was sent. */
  private isLeaving(): boolean {
    const states = inject(GlobalStateService);
    return !this.steps.company || states.getComingState() !== states.getState();
  }

  /** Returns to the screen that opened this one, unless the user has already left. */
  leave = (): void => {
    if (this.run && this.steps.company) this.options.leave(this.run.id);
  };

  private async enter(
    step: ManyStep | undefined,
    actionId: string | undefined,
  ): Promise<ManyStep | undefined> {
    const available = this.availableActions.find(([id]) => id === actionId);
    if (!available) return undefined;
    const [id, action] = available;
    // A finished change can't be edited. Going back starts a new one.
    if (!this.run || this.run.outcome) {
      const run = await this.latestBegin.take(ManyPeopleRun.begin(id, action, this.options.host));
      if (run === OVERTAKEN) return undefined;
      this.run = run;
      if (run.peopleInDoubt.length > 0) showDoubtMessage(run);
    }
    return step ?? this.run!.action.way[0];
  }
}

/** The maximum number of names in a message. */
const maxNames = 12;
function namesOf(people: readonly ManyPerson[]): string {
  const names = people.slice(0, maxNames).map(nameOf).join('; ');
  return people.length > maxNames ? `${names} …` : names;
}
function showWarning(header: string, content: string): void {
  const message = new VandrelMessage(undefined, content, 'WARNING', [], header);
  void showMessage(message, { isUnasked: true });
}

/**
 * Shown if the user has reloaded or left the page before the response arrived, and the result is
 * unknown.
 */
function showDoubtMessage({ action, peopleInDoubt }: ManyPeopleRun): void {
  const { text } = inject(LocaleService);
  const content = text('vandrel.app.time.many.inDoubt', [namesOf(peopleInDoubt)]);
  showWarning(text(action.title), content);
}

/** Shows the result to a user who has already left the screen. */
function showOutcomeMessage({ outcomeText, outcome }: ManyPeopleRun): void {
  const { refusedPeople, isEarlier } = outcome!;
  const { text } = inject(LocaleService);
  const names = namesOf(refusedPeople.map(({ person }) => person));
  const parts = [
    isEarlier && text('vandrel.app.time.many.earlier'),
    refusedPeople.length > 0 &&
      `${text('vandrel.app.time.many.refused', [refusedPeople.length])}: ${names}`,
  ];
  showWarning(outcomeText, compact(parts).join(' '));
}

export const ManyPeopleContext = createContext<ManyPeople | undefined>(undefined);
export const useManyPeople = (): ManyPeople => useContext(ManyPeopleContext)!;
/** Inside the steps, there is always a run. */
export const useManyPeopleRun = (): ManyPeopleRun => useManyPeople().run!;
