import type { Day } from '@vandrel/core/day';
import type { ComponentPermissions } from '@vandrel/framework/entitlements';
import { type Company, type User, type World, worksFor } from '@vandrel/sandbox/world';
import { memoize } from 'es-toolkit';
import { permissionsOf } from '../rights';
import { firstStructure, ownStructure } from './first';
import { Structure } from './structure';

const feature = 'ENTERPRISE_ORGANIZATIONS';
const largest = 'A10120';
/** Belongs to the group, but has its own structure at first. */
const outsider = 'A10125';
/** Returns whether a company belongs to the group of Larkspur Markets. */
const isInGroup = ({ caid }: Company) => caid >= largest && caid <= 'A10131';
const sharesFromStart = (company: Company) => isInGroup(company) && company.caid !== outsider;
const hasStructure = (company: Company) => company.features.get(feature) ?? isInGroup(company);

class Structures {
  /** The copied structures of each company, the latest first. */
  private readonly copies = new Map<Company, readonly { from: Day; structure: Structure }[]>();
  private createdShared?: Structure;

  constructor(private readonly world: World) {}

  /** The structure that the companies of the group share. */
  private get shared(): Structure {
    const company = this.world.company(largest)!;
    this.createdShared ??= firstStructure(company);
    return this.createdShared;
  }
  private readonly ownOf = memoize((company: Company) =>
    company.caid === outsider ? ownStructure(company) : new Structure(company.caid),
  );

  structureOf(company: Company, day = company.today): Structure {
    const copy = this.copies.get(company)?.find(({ from }) => from <= day);
    if (copy) return copy.structure;
    return sharesFromStart(company) ? this.shared : this.ownOf(company);
  }
  /**
   * Finds the structure with a certain unit, among the company's present, former and future ones.
   */
  structureWithUnit(company: Company, unitId: string | undefined): Structure | undefined {
    const all = [
      this.structureOf(company),
      this.structureOf(company, ''),
      ...(this.copies.get(company) ?? []).map(({ structure }) => structure),
    ];
    return all.find((structure) => structure.find(unitId));
  }
  adopt(company: Company, from: Day, structure: Structure): void {
    const before = (this.copies.get(company) ?? []).filter((one) => one.from < from);
    this.copies.set(company, [{ from, structure }, ...before]);
  }

  /** Returns the companies of the group that share the structure today. */
  linkedCompaniesOf(company: Company): Company[] {
    if (!isInGroup(company)) return [];
    return this.world.companies.filter(
      (other) => isInGroup(other) && hasStructure(other) && this.isLinked(other),
    );
  }
  /**
   * Returns whether a company shares the group's structure. This doesn't create the units, because
   * it is needed for the rights of every user.
   */
  isLinked(company: Company): boolean {
    const copy = this.copies.get(company)?.find(({ from }) => from <= company.today);
    return copy ? copy.structure === this.createdShared : sharesFromStart(company);
  }
}
export const structuresOf = (world: World) =>
  world.sharedBook('structures', () => new Structures(world));

/** A shared structure can only be changed by users who work for all companies that share it. */
export function structureRightsOf(
  user: User,
  company: Company,
  world: World,
): Partial<ComponentPermissions> {
  if (!hasStructure(company)) return { visible: false };
  const { visible, enabled } = permissionsOf(user, company).organizations;
  const structures = structuresOf(world);
  const sharing = structures.isLinked(company) ? structures.linkedCompaniesOf(company) : [];
  return {
    visible,
    enabled,
    enableFull: enabled === true && sharing.every(({ caid }) => worksFor(user, caid)),
  };
}
