import { expect } from 'vitest';

interface Entering<Name extends string> {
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
type Steps<Name> = readonly (readonly [name: Name, value: string])[];

/** Returns random numbers that are always the same for the same seed. */
function numbersFrom(seed: number): (below: number) => number {
  let state = seed;
  return (below) => {
    state = (state * 48_271) % 2_147_483_647;
    return state % below;
  };
}

function mixed<Name extends string>(fields: Entering<Name>['fields'], seed: number): Steps<Name> {
  const numberBelow = numbersFrom(seed);
  const left = Object.entries<readonly string[]>(fields).map(([name, values]) => ({
    name: name as Name,
    values: [...values],
  }));
  const steps: [Name, string][] = [];
  for (let open = left; open.length > 0; open = left.filter(({ values }) => values.length > 0)) {
    const { name, values } = open[numberBelow(open.length)]!;
    steps.push([name, values.shift()!]);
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
}: Entering<Name>): Promise<void> {
  const after = async (steps: Steps<Name>) => {
    await open();
    for (const [name, value] of steps) await enter(name, value);
    return outcome();
  };
  const usual = await after(
    Object.entries<readonly string[]>(fields).map(([name, values]) => [
      name as Name,
      values.at(-1)!,
    ]),
  );
  for (const seed of [3, 14, 15, 92, 65]) {
    const steps = mixed(fields, seed);
    expect(
      await after(steps),
      `seed ${seed}: ${steps.map((step) => step.join(' ')).join(', ')}`,
    ).toEqual(usual);
  }
}
