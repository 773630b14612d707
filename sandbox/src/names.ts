import { uniq } from 'es-toolkit';
import { entitlementsOf } from './services/landing';
import type { World } from './world';

const sorted = (names: readonly string[]) => uniq(names).sort();

/** What the firm's services and the page have to call by the same names: the sample services send what the page asks for. */
export const namesIn = (world: World) => ({
  applications: world.applications.map(({ id, name, launchType, modes, isHidden }) => ({ id, name, launchType, modes, isHidden })),
  rights: sorted(
    world.users.flatMap((user) => Object.values(entitlementsOf(world, user)).flatMap(({ components = {} }) => Object.keys(components))),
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
  ours: Object.fromEntries(world.areas.filter(({ ours = [] }) => ours.length > 0).map(({ name, ours }) => [name, ours])),
});
