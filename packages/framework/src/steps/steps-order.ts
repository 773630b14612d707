import { compact } from 'es-toolkit';
import type { ComponentType } from 'react';
import { objection } from '../errors/errors';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';

/** A step of a wizard. `P` is the type of the props that `QelSteps` passes to its view. */
export interface StepView<V extends string, P extends object = object> {
  /** The name of the step in the list of steps. A text key, or the text itself. */
  text?: string;
  /**
   * The step to which this one belongs as a side trip. Users don't get there with "Next". From
   * here, both "Next" and "Back" return to that step.
   */
  sideTripOf?: V;
  /**
   * Loads the component when the step is first shown. Without it, the step only appears at the end
   * of the list of steps.
   */
  load?(): Promise<ComponentType<P>>;
  /**
   * Returns what is wrong in the step, as text keys or the texts themselves, or `true` if something
   * is still missing. Until that is corrected, users can't open a later step. If they try, for
   * example with a reload, this step opens. With a text, the step's own work doesn't start either.
   */
  faults?(): boolean | string | undefined | readonly string[];
  /** Returns whether the step is currently needed. */
  isPart?(): boolean;
}

/** Knows the steps of a wizard, their order, and what is wrong in each of them. */
export class StepsOrder<V extends string> {
  constructor(
    private readonly views: Readonly<Record<V, StepView<V, any>>>,
    /** Returns the steps in order. By default, these are all steps except side trips. */
    private readonly givenOrder?: () => readonly V[],
  ) {}

  /** The steps that are currently needed. */
  get way(): readonly V[] {
    return this.all.filter(this.isPart);
  }
  readonly has = (id: unknown): id is V =>
    Object.hasOwn(this.views, id as V) && this.views[id as V].load !== undefined;

  /** Returns how many steps `to` is after `from`. */
  distance(from: V, to: V): number {
    return this.all.indexOf(this.mainOf(to)) - this.all.indexOf(this.mainOf(from));
  }
  /** Returns the next or the previous step. From a side trip, both lead back to its main step. */
  neighbour(from: V, distance: 1 | -1): V | undefined {
    const main = this.mainOf(from);
    if (from !== main) return main;
    const { all } = this;
    const index = all.indexOf(main);
    const later = all.slice(index + 1);
    const earlier = all.slice(0, Math.max(0, index)).reverse();
    const step = (distance > 0 ? later : earlier).find(this.isPart);
    return step && this.views[step].load && step;
  }
  /**
   * Returns the step that can be opened instead of the wanted one. It differs if an earlier step
   * has an error, or if the wanted one isn't needed.
   */
  stepFor(wished: V): V {
    const { all, isPart } = this;
    const step = this.mainOf(wished);
    const index = Math.max(0, all.indexOf(step));
    const faulty = all.slice(0, index).find((one) => isPart(one) && this.faultsIn(one).length > 0);
    if (faulty) return faulty;
    if (isPart(step)) return isPart(wished) ? wished : step;
    return all.slice(index).find(isPart) ?? this.way.at(-1) ?? step;
  }

  faultsIn(step: V): readonly string[] {
    const faults = this.views[step].faults?.();
    if (faults !== true) return compact([faults].flat());
    const { text } = inject(LocaleService);
    return [text('qel.core.steps.missing', [text(this.views[this.mainOf(step)].text ?? '')])];
  }
  check(step: V): void {
    const faults = this.faultsIn(step);
    if (faults.length > 0) throw objection(faults);
  }

  private get all(): readonly V[] {
    const ids = Object.keys(this.views) as V[];
    return this.givenOrder?.() ?? ids.filter((id) => !this.views[id].sideTripOf);
  }
  private readonly isPart = (step: V): boolean => this.views[step].isPart?.() ?? true;
  private mainOf(step: V): V {
    return this.views[step].sideTripOf ?? step;
  }
}
