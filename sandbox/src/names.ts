import { uniq } from 'es-toolkit';
import type { World } from './world';

const uniqueAndSorted = (names: readonly string[]) => uniq(names).sort();

/**
 * Returns the names that the firm's services and the page must share. The sandbox already uses the
 * names that the page expects.
 */
export const sharedNamesIn = (world: World) => ({
  applications: world.applications.map(({ id, name, launchType, modes, isHidden }) => ({
    id,
    name,
    launchType,
    modes,
    isHidden,
  })),
  /** Names of permissions, by the area that they belong to. */
  rights: Object.fromEntries(
    world.areas.flatMap(({ name, rights }) => {
      const rightNames = world.users.flatMap((user) =>
        world.companies.flatMap((company) => Object.keys(rights?.(user, company, world) ?? {})),
      );
      return rightNames.length > 0 ? [[name, uniqueAndSorted(rightNames)]] : [];
    }),
  ),
  products: uniqueAndSorted(world.companies.flatMap(({ products }) => products)),
  configurations: uniqueAndSorted(
    world.companies.flatMap((company) => [
      ...company.configurations,
      ...world.areas.flatMap(({ configurations }) => configurations?.(company) ?? []),
    ]),
  ),
  featureSwitches: uniqueAndSorted(world.areas.flatMap(({ switches = [] }) => switches)),
  /**
   * Calls and members that only the sandbox has, by area. The page also works without them, but
   * leaves out what needs them.
   */
  ours: Object.fromEntries(
    world.areas
      .filter(({ sandboxOnly = [] }) => sandboxOnly.length > 0)
      .map(({ name, sandboxOnly }) => [name, sandboxOnly]),
  ),
});
