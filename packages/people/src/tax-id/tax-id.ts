import { useRights } from '@vandrel/framework/rights';
import { guardedFieldRights, peopleAdministrationRight } from '../codes/codes';
import { canOpenPerson } from '../drawers/drawers';

/** Whether the user can enter somebody's missing Social Security number in their record, which `openPerson` opens. */
export function useMayEnterTaxId(): boolean {
  const { people, taxId } = useRights({ people: peopleAdministrationRight, taxId: guardedFieldRights.taxId });
  return people.isEnabled && taxId.isEnabled && canOpenPerson();
}
