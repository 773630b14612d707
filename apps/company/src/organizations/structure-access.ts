import { type StructureCompany, structureRight, structureService } from '@vandrel/company/structure';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { type Right, rightsOf } from '@vandrel/framework/rights';

/** A company of which this may be seen has the structure of a group; any other is only divided into units of its own. */
export const structureRights = { structure: structureRight } as const;

/** What somebody may do with the structure. */
export interface StructureAccess {
  /** All companies that share it. */
  companies: readonly StructureCompany[];
  /** This company is one of them. */
  isLinked: boolean;
  canChange: boolean;
  /** They may change the company, but not what it shares with others. */
  isLimited: boolean;
}

export function accessOf(caid: string, { isEnabled, enableFull }: Right, companies: readonly StructureCompany[]): StructureAccess {
  const isLinked = companies.some(({ qelCaid }) => qelCaid === caid);
  const canChange = isLinked ? enableFull : isEnabled;
  return { companies, isLinked, canChange, isLimited: isEnabled && !canChange };
}

export async function readAccess(company: ClientSelectionItem): Promise<StructureAccess> {
  const { caid } = company;
  const [rights, structures] = await Promise.all([
    rightsOf(caid, structureRights),
    structureService.structures({ caid, ceid: company.getUniqueIdentifier() }),
  ]);
  return accessOf(caid, rights.structure, structures);
}
