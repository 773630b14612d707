import { compact } from 'es-toolkit';
import type { ComponentType } from 'react';
import { objection } from '../errors/errors';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';

/** `P`: the properties of its view, which `QelSteps` hands on. */
export interface StepView<V extends string, P extends object = object> {
  /** How the stepper names it: a key or a ready text. */
  text?: string;
  /** It is a side trip from this step: the way does not lead through it, and both "next" and "back" return from it. */
  sideTripOf?: V;
  /** The code comes when the step is first shown. Without it the step only stands in the stepper, as what comes at the end. */
  load?(): Promise<ComponentType<P>>;
  /**
   * What is wrong with it, as keys or ready texts, or `true` for what isn't done yet. As long as there is something, nobody goes on from
   * here, and whoever wants to be further on, as after a reload, is led here. A text also keeps the step's own work from beginning.
   */
  faults?(): boolean | string | undefined | readonly string[];
  /** Whether it belongs to the way this time. */
  isPart?(): boolean;
}

/** Which steps a wizard has, how they follow one another, and what each of them lacks. */
export class StepsOrder<V extends string> {
  constructor(
    private readonly views: Readonly<Record<V, StepView<V, any>>>,
    private readonly told?: () => readonly V[],
  ) {}

  /** Those that somebody goes through this time. */
  get way(): readonly V[] {
    return this.all.filter(this.isPart);
  }
  readonly has = (id: unknown): id is V => Object.hasOwn(this.views, id as V) && this.views[id as V].load !== undefined;

  /** How many steps the one comes after the other. */
  distance(from: V, to: V): number {
    return this.all.indexOf(this.mainOf(to)) - this.all.indexOf(this.mainOf(from));
  }
  /** Where "next" and "back" lead: a side trip returns to its step. */
  neighbour(from: V, distance: 1 | -1): V | undefined {
    const main = this.mainOf(from);
    if (from !== main) return main;
    const { all } = this;
    const at = all.indexOf(main);
    const others = distance > 0 ? all.slice(at + 1) : all.slice(0, Math.max(0, at)).reverse();
    const step = others.find(this.isPart);
    return step && this.views[step].load && step;
  }
  /** Another one where something is missing before it, or where it is no part of the way this time. */
  stepFor(wished: V): V {
    const { all, isPart } = this;
    const step = this.mainOf(wished);
    const at = Math.max(0, all.indexOf(step));
    const faulty = all.slice(0, at).find((one) => isPart(one) && this.faultsIn(one).length > 0);
    if (faulty) return faulty;
    if (isPart(step)) return isPart(wished) ? wished : step;
    return all.slice(at).find(isPart) ?? this.way.at(-1) ?? step;
  }

  faultsIn(step: V): readonly string[] {
    const faults = this.views[step].faults?.();
    if (faults !== true) return compact([faults].flat());
    const { text } = inject(LocaleService);
    return [text('qel.core.steps.missing', [text(this.views[this.mainOf(step)].text ?? '')])];
  }
  /** Throws what is wrong with it. */
  check(step: V): void {
    const faults = this.faultsIn(step);
    if (faults.length > 0) throw objection(faults);
  }

  private get all(): readonly V[] {
    return this.told?.() ?? (Object.keys(this.views) as V[]).filter((id) => !this.views[id].sideTripOf);
  }
  private readonly isPart = (step: V): boolean => this.views[step].isPart?.() ?? true;
  private mainOf(step: V): V {
    return this.views[step].sideTripOf ?? step;
  }
}
