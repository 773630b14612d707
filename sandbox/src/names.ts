import { uniq } from 'es-toolkit';
import type { World } from './world';

const sorted = (names: readonly string[]) => uniq(names).sort();

/** What the firm's services and the page have to call by the same names: the sample services send what the page asks for. */
export const sharedNamesIn = (world: World) => ({
  applications: world.applications.map(({ id, name, launchType, modes, isHidden }) => ({ id, name, launchType, modes, isHidden })),
  /** By the area that they open or guard something in. */
  rights: Object.fromEntries(
    world.areas.flatMap(({ name, rights }) => {
      const given = world.users.flatMap((user) => world.companies.flatMap((company) => Object.keys(rights?.(user, company, world) ?? {})));
      return given.length > 0 ? [[name, sorted(given)]] : [];
    }),
  ),
  products: sorted(world.companies.flatMap(({ products }) => products)),
  configurations: sorted(
    world.companies.flatMap((company) => [
      ...company.configurations,
      ...world.areas.flatMap(({ configurations }) => configurations?.(company) ?? []),
    ]),
  ),
  featureSwitches: sorted(world.areas.flatMap(({ switches = [] }) => switches)),
  /** Calls and members that nobody has promised, by area: without them the page leaves out what they are for. */
  ours: Object.fromEntries(
    world.areas.filter(({ sandboxOnly = [] }) => sandboxOnly.length > 0).map(({ name, sandboxOnly }) => [name, sandboxOnly]),
  ),
});
