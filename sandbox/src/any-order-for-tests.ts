import { expect } from 'vitest';

interface FormEntry<Name extends string> {
  /**
   * The values to enter in each field, in the usual order of the fields. The last value is the
   * right one. Values before it are mistakes that are corrected later.
   */
  fields: Record<Name, readonly string[]>;
  /** Opens a new form. */
  open(): unknown;
  enter(name: Name, value: string): unknown;
  /** Returns the result: what is shown, sent or saved. */
  outcome(): unknown;
}
type Steps<Name> = { name: Name; value: string }[];

/**
 * Returns a function that creates random numbers below a limit. They are always the same for the
 * same seed.
 */
function randomNumbers(seed: number): (below: number) => number {
  let state = seed;
  return (below) => {
    state = (state * 48_271) % 2_147_483_647;
    return state % below;
  };
}

/** Returns the steps that enter all values. The fields are mixed, the values of each stay in order. */
function stepsInRandomOrder<Name extends string>(
  fields: FormEntry<Name>['fields'],
  seed: number,
): Steps<Name> {
  const numberBelow = randomNumbers(seed);
  let unfinished = Object.entries<readonly string[]>(fields).map(([name, values]) => ({
    name: name as Name,
    values: [...values],
  }));
  const steps: Steps<Name> = [];
  while (unfinished.length > 0) {
    const { name, values } = unfinished[numberBelow(unfinished.length)]!;
    steps.push({ name, value: values.shift()! });
    unfinished = unfinished.filter((field) => field.values.length > 0);
  }
  return steps;
}

/**
 * Checks that a form gives the same result, in whatever order its fields are filled in, and even if
 * they had other values in between:
 *
 *     await expectSameInAnyOrder({
 *       fields: { 'Start time': ['10p', '9'], 'End time': ['5'] },
 *       open: () => button('Add shift').click(),
 *       enter: (name, value) => page.getByLabelText(name).fill(value),
 *       outcome: async () => valuesOf(await saved()),
 *     });
 */
export async function expectSameInAnyOrder<Name extends string>({
  fields,
  open,
  enter,
  outcome,
}: FormEntry<Name>): Promise<void> {
  const outcomeOf = async (steps: Steps<Name>) => {
    await open();
    for (const { name, value } of steps) await enter(name, value);
    return outcome();
  };
  const usualSteps = Object.entries<readonly string[]>(fields).map(([name, values]) => ({
    name: name as Name,
    value: values.at(-1)!,
  }));
  const usualOutcome = await outcomeOf(usualSteps);
  for (const seed of [3, 14, 15, 92, 65]) {
    const steps = stepsInRandomOrder(fields, seed);
    const order = steps.map(({ name, value }) => `${name} ${value}`).join(', ');
    expect(await outcomeOf(steps), `seed ${seed}: ${order}`).toEqual(usualOutcome);
  }
}
