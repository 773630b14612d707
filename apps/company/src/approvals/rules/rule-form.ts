import {
  type ApprovalRule,
  type ApproverType,
  approverTypes,
  type ChangesBy,
  type ChangeType,
  changesBy,
} from '@vandrel/company/approvals';

export interface RuleForm {
  changeTypes: readonly ChangeType[];
  changesBy: ChangesBy;
  approverType: ApproverType;
  /** The guid of the approver. Only used if one person approves. */
  approver: string;
}

export const newRule: RuleForm = {
  changeTypes: [],
  changesBy: changesBy.everybody,
  approverType: approverTypes.administrators,
  approver: '',
};

export const ruleFormOf = (rule: ApprovalRule): RuleForm => ({
  changeTypes: (rule.changeTypes ?? []).toSorted(),
  changesBy: rule.changesBy ?? changesBy.everybody,
  approverType: rule.approverType ?? approverTypes.administrators,
  approver: rule.approver?.guid ?? '',
});

/**
 * Returns the rule as the service expects it. A chosen person is left out if the user has then
 * selected another kind of approver.
 */
export const ruleIn = ({
  changeTypes,
  approverType,
  approver,
  ...rule
}: RuleForm): Omit<ApprovalRule, 'id'> => ({
  ...rule,
  changeTypes: changeTypes.toSorted(),
  approverType,
  ...(approverType === approverTypes.person && { approver: { guid: approver } }),
});
