export type Flags<F extends string> = Partial<Record<F, boolean>>;

export interface MachineState<F extends string> {
  /** Runs at each entry, also from the state to itself. */
  execute?(machine: StateMachine<F>): void;
  /** The first that fits is taken. An unset flag is neither true nor false. */
  transitions: readonly { when?: Flags<F>; to: string }[];
}

/**
 * One state at a time, moved on by flags. It enters its first state at once, and rests wherever no transition fits. What a
 * state asks for while it is being entered happens after that.
 */
export class StateMachine<F extends string> {
  state = '';
  readonly flags = {} as Readonly<Flags<F>>;
  private hasStopped = false;
  private isBusy = false;
  private mustEvaluate = false;

  constructor(
    private readonly states: Readonly<Record<string, MachineState<F>>>,
    first: string,
  ) {
    this.run(first);
  }

  /** Merges the flags and evaluates the transitions; an empty record only evaluates. */
  update(flags: Flags<F>): void {
    this.set(flags);
    this.signal();
  }

  /** Merges the flags and evaluates nothing. */
  set(flags: Flags<F>): void {
    Object.assign(this.flags, flags);
  }

  signal(): void {
    this.mustEvaluate = true;
    if (!this.isBusy) this.run(this.next());
  }

  stop(): void {
    this.hasStopped = true;
  }

  private run(first: string | undefined) {
    this.isBusy = true;
    try {
      for (let to = first; to !== undefined; to = this.next()) {
        this.state = to;
        this.states[to]!.execute?.(this);
      }
    } finally {
      this.isBusy = false;
    }
  }

  private next(): string | undefined {
    if (this.hasStopped || !this.mustEvaluate) return undefined;
    this.mustEvaluate = false;
    const fits = (when: Flags<F> = {}) => (Object.keys(when) as F[]).every((flag) => this.flags[flag] === when[flag]);
    return this.states[this.state]!.transitions.find(({ when }) => fits(when))?.to;
  }
}
