import { Tracker, tracked } from '../tracking/tracking';

export interface WorkflowRun {
  /** What each step returned, by its name. */
  readonly results: Record<string, any>;
}

export interface WorkflowStep<A extends readonly unknown[] = any[]> {
  name: string;
  /** Steps that must have succeeded first; left out, the step before. */
  after?: readonly string[];
  execute(...args: [...A, WorkflowRun]): unknown;
  success?(): unknown;
  rollback?(reason: unknown): unknown;
}

/**
 * Named steps that run as soon as the steps they stand on have succeeded. One failure fails the whole: then the steps that
 * had started are rolled back, last first. Make one for each run.
 */
export class Workflow<A extends readonly unknown[] = any[]> {
  constructor(
    private readonly name: string,
    private readonly steps: readonly WorkflowStep<A>[],
  ) {}

  async dispatch(args: A, meta: { tags?: string[]; category?: string } = {}): Promise<Record<string, any>> {
    const results: Record<string, any> = {};
    const started: WorkflowStep<A>[] = [];
    const running = new Map<string, Promise<void>>();
    let failed = false;
    Tracker.marks.start(this.name, meta);

    for (const [index, step] of this.steps.entries()) {
      const earlier = step.after ?? this.steps.slice(Math.max(0, index - 1), index).map((one) => one.name);
      const ready = earlier.map((name) => {
        const known = running.get(name);
        if (!known) throw new Error(`Step ${step.name} of ${this.name} stands on ${name}, which is not a step before it.`);
        return known;
      });
      running.set(
        step.name,
        (async () => {
          await Promise.all(ready);
          if (failed) return;
          started.unshift(step);
          results[step.name] = await step.execute(...args, { results });
        })(),
      );
    }

    try {
      await Promise.all(running.values());
    } catch (reason) {
      failed = true;
      for (const step of started) await tracked(() => step.rollback?.(reason));
      throw reason;
    } finally {
      Tracker.marks.stop(this.name, meta);
    }
    for (const step of this.steps) await tracked(() => step.success?.());
    return results;
  }
}
