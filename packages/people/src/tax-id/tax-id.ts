import { useRights } from '@vandrel/framework/rights';
import { guardedFieldRights, peopleAdministrationRight } from '../codes/codes';
import { canOpenPerson } from '../drawers/drawers';

/**
 * Returns whether the user can add a missing tax id to a person's record. `openPerson` opens that
 * record.
 */
export function useMayEnterTaxId(): boolean {
  const { people, taxId } = useRights({
    people: peopleAdministrationRight,
    taxId: guardedFieldRights.taxId,
  });
  return people.isEnabled && taxId.isEnabled && canOpenPerson();
}
