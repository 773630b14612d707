export type Flags<F extends string> = Partial<Record<F, boolean>>;

export interface MachineState<F extends string> {
  /** Called each time the machine enters the state, even from the same state. */
  execute?(machine: StateMachine<F>): void;
  /** The first matching transition is used. A flag that isn't set is neither true nor false. */
  transitions: readonly { when?: Flags<F>; to: string }[];
}

/**
 * Has one state at a time, which changes according to flags. It enters the first state at once, and
 * stays in a state while no transition matches. If a state changes the flags while it is being
 * entered, the next transition follows afterwards.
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

  /** Sets the flags and checks the transitions. An empty object only checks them. */
  update(flags: Flags<F>): void {
    this.set(flags);
    this.signal();
  }

  /** Sets the flags without checking the transitions. */
  set(flags: Flags<F>): void {
    Object.assign(this.flags, flags);
  }

  signal(): void {
    this.mustEvaluate = true;
    if (!this.isBusy) this.run(this.nextState());
  }

  stop(): void {
    this.hasStopped = true;
  }

  private run(first: string | undefined) {
    this.isBusy = true;
    try {
      for (let to = first; to !== undefined; to = this.nextState()) {
        this.state = to;
        this.states[to]!.execute?.(this);
      }
    } finally {
      this.isBusy = false;
    }
  }

  private nextState(): string | undefined {
    if (this.hasStopped || !this.mustEvaluate) return undefined;
    this.mustEvaluate = false;
    const fits = (when: Flags<F> = {}) =>
      (Object.keys(when) as F[]).every((flag) => this.flags[flag] === when[flag]);
    return this.states[this.state]!.transitions.find(({ when }) => fits(when))?.to;
  }
}
