import type { AccessSection, AccessSetting } from '../codes/codes';
import type { AccessTemplate } from '../records/records';

export type SectionRights = typeof none;
const none = { view: false, add: false, edit: false, delete: false, assign: false };
const all = { view: true, add: true, edit: true, delete: true, assign: true };

/** Some services write "PAY_ADJUSTMENTS", others "PAYADJUSTMENTS". */
const withoutUnderscores = (code: string) => `${code}`.replaceAll('_', '');

/**
 * Reads the permissions in a user's template. Full access grants everything. Without a template,
 * nothing is granted.
 */
export function rightsIn(template: AccessTemplate | undefined) {
  const {
    HasFullAccess = false,
    FeatureAccessTemplateDetails = [],
    FeatureAccessTemplateDetailSettings = [],
  } = template ?? {};
  return {
    section(code: AccessSection): SectionRights {
      if (HasFullAccess) return all;
      const details = FeatureAccessTemplateDetails.find(
        ({ SectionType }) => withoutUnderscores(SectionType) === withoutUnderscores(code),
      );
      if (!details) return none;
      const { AllowView, AllowAdd, AllowEdit, AllowDelete, AllowAssign = false } = details;
      return {
        view: AllowView,
        add: AllowAdd,
        edit: AllowEdit,
        delete: AllowDelete,
        assign: AllowAssign,
      };
    },
    setting: (code: AccessSetting) =>
      HasFullAccess ||
      FeatureAccessTemplateDetailSettings.some(
        (one) => one.AdditionalSettingsType === code && one.IsEnabled,
      ),
  };
}

/**
 * True if the user has to add a note when they change a time card. Full access doesn't include
 * this, as it is a duty and not a permission.
 */
export const isChangeNoteRequired = ({
  HasFullAccess,
  FeatureAccessTemplateDetailSettings: settings = [],
}: AccessTemplate): boolean =>
  !HasFullAccess &&
  settings.some(
    (one) => one.AdditionalSettingsType === 'REQUIRE_MANAGER_NOTE_WITH_EDIT' && one.IsEnabled,
  );
