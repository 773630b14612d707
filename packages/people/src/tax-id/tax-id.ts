import { useRights } from '@vandrel/framework/rights';
import { guardedFields, peopleAdministration } from '../codes/codes';
import { canOpenPerson } from '../drawers/drawers';

/** Whether the user can enter somebody's missing Social Security number in their record, which `openPerson` opens. */
export function useMayEnterTaxId(): boolean {
  const { people, taxId } = useRights({ people: peopleAdministration, taxId: guardedFields.taxId });
  return people.isEnabled && taxId.isEnabled && canOpenPerson();
}
