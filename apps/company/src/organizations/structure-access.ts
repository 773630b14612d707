import {
  type StructureCompany,
  structureRight,
  structureService,
} from '@vandrel/company/structure';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { loadRights, type Right } from '@vandrel/framework/rights';

/**
 * Users with this right see the structure that a group of companies shares. All others only see the
 * units of their own company.
 */
export const structureRights = { structure: structureRight } as const;

export interface StructureAccess {
  /** All companies that share the structure. */
  companies: readonly StructureCompany[];
  /** True if the current company is one of them. */
  isLinked: boolean;
  canChange: boolean;
  /**
   * True if the user can change their company, but not the structure that it shares with others.
   */
  isLimited: boolean;
}

export function accessOf(
  caid: string,
  { isEnabled, enableFull }: Right,
  companies: readonly StructureCompany[],
): StructureAccess {
  const isLinked = companies.some(({ qelCaid }) => qelCaid === caid);
  const canChange = isLinked ? enableFull : isEnabled;
  return { companies, isLinked, canChange, isLimited: isEnabled && !canChange };
}

export async function readAccess(company: ClientSelectionItem): Promise<StructureAccess> {
  const { caid } = company;
  const [rights, structures] = await Promise.all([
    loadRights(caid, structureRights),
    structureService.structures({ caid, ceid: company.getUniqueIdentifier() }),
  ]);
  return accessOf(caid, rights.structure, structures);
}
