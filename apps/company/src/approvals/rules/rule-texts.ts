import { type ApprovalRule, approverTypes, type NamedPerson } from '@vandrel/company/approvals';
import { codeText } from '@vandrel/framework/locale';

/**
 * Returns the person's name. If someone else in `all` has the same name, the email address is
 * added.
 */
export function nameAmong(
  all: readonly NamedPerson[],
  { guid, name = '–', email }: NamedPerson,
): string {
  const hasNamesake = all.some((one) => one.name === name && one.guid !== guid);
  return hasNamesake && email ? `${name} (${email})` : name;
}
/**
 * `all`: the rules that are shown together. If two approvers have the same name, the email address
 * is added.
 */
export function approverText(
  { approverType, approver }: ApprovalRule,
  all: readonly ApprovalRule[] = [],
): string {
  if (approverType !== approverTypes.person || !approver?.name)
    return codeText('approvals.rule.approver.', approverType);
  return nameAmong(
    all.flatMap((one) => one.approver ?? []),
    approver,
  );
}
export const changesByText = ({ changesBy }: ApprovalRule): string =>
  codeText('approvals.rule.changesBy.', changesBy);
export const typesText = ({ changeTypes = [] }: Partial<ApprovalRule>): string =>
  changeTypes.map((type) => codeText('approvals.type.', type)).join(', ');
