import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { loadRights } from '@vandrel/framework/rights';
import { isStaff } from '@vandrel/framework/runtime-config';
import { UserInfoHelper } from '@vandrel/framework/user';
import { formI9, guardedFieldRights } from '../codes/codes';

/**
 * Returns whether the user can check if people may work in the country. This shows their tax ids
 * and birth dates, so the firm's staff can't do it.
 */
export async function mayCheckRightToWork({
  caid,
  displayId,
}: ClientSelectionItem): Promise<boolean> {
  if (isStaff()) return false;
  const configurations =
    UserInfoHelper.helper.getClientPlatformGroupConfigurationsForDisplayId(displayId);
  if (!configurations.includes(formI9.configuration)) return false;
  const { form, numbers } = await loadRights(caid, {
    form: formI9.right,
    numbers: [guardedFieldRights.taxId, guardedFieldRights.birthDate],
  });
  return form.enableFull && !numbers.isMasked;
}
