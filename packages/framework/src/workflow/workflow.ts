import { Tracker, tracked } from '../tracking/tracking';

export interface WorkflowRun {
  /** The results of the steps, by name. */
  readonly results: Record<string, any>;
}

export interface WorkflowStep<A extends readonly unknown[] = any[]> {
  name: string;
  /** The names of the steps that have to succeed first. By default, it is the previous step. */
  dependsOn?: readonly string[];
  execute(...args: [...A, WorkflowRun]): unknown;
  success?(): unknown;
  rollback?(reason: unknown): unknown;
}

/**
 * Runs steps as soon as the steps before them have succeeded. If one fails, the whole workflow
 * fails, and the steps that have started are rolled back in reverse order. Create a new workflow
 * for each run.
 */
export class Workflow<A extends readonly unknown[] = any[]> {
  constructor(
    private readonly name: string,
    private readonly steps: readonly WorkflowStep<A>[],
  ) {}

  async dispatch(
    args: A,
    meta: { tags?: string[]; category?: string } = {},
  ): Promise<Record<string, any>> {
    const results: Record<string, any> = {};
    const started: WorkflowStep<A>[] = [];
    const running = new Map<string, Promise<void>>();
    let failed = false;
    Tracker.marks.start(this.name, meta);

    for (const [index, step] of this.steps.entries()) {
      const previous = this.steps[index - 1];
      const earlierNames = step.dependsOn ?? (previous ? [previous.name] : []);
      const earlier = earlierNames.map((name) => {
        const known = running.get(name);
        if (!known)
          throw new Error(`Step ${step.name} of ${this.name} needs ${name} as an earlier step.`);
        return known;
      });
      const run = async () => {
        await Promise.all(earlier);
        if (failed) return;
        started.unshift(step);
        results[step.name] = await step.execute(...args, { results });
      };
      running.set(step.name, run());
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
