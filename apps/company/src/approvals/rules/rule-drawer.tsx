import './rules.css';
import {
  type ApprovalRule,
  approvalRulesRight,
  approvals,
  approverTypes,
  changesBy,
  changeTypes,
  type NamedPerson,
} from '@vandrel/company/approvals';
import { ensureDeleted } from '@vandrel/framework/answers';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection, type RemoteOperationError } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelCheck, QelField, QelRadios } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { ServerMessage } from '@vandrel/framework/messages';
import { agreedTo } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { useRights } from '@vandrel/framework/rights';
import { isEqual, unionBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { approvalAnalytics } from '../approval-analytics';
import type { ApprovalKey } from '../texts/en';
import { newRule, type RuleForm, ruleFormOf, ruleIn } from './rule-form';
import { approverText, changesByText, nameAmong, typesText } from './rule-texts';

export interface RuleDrawerContext {
  /** Missing for a new rule. */
  rule?: ApprovalRule;
}

/** Returns the options of a field: each code with its text key. */
const optionsOf = <Code extends string>(codes: Readonly<Record<string, Code>>, keyPrefix: string) =>
  Object.values(codes).map((code) => [code, `${keyPrefix}${code}`] as const);

class RuleController {
  readonly edit = new EditDrawer<RuleForm, RuleDrawerContext>({
    open: ({ rule }) => this.open(rule),
    loadCurrent: ({ rule }) => rule && this.readAnew(rule),
    save: (form, { rule }) => this.save(form, !rule),
    toast: 'approvals.rule.saved',
  });
  /** The people who can be chosen as approvers. */
  people: readonly NamedPerson[] = [];
  /** The rule as it was stored when it was last loaded. */
  private presentRule: ApprovalRule | undefined = undefined;
  private readonly creation = new IdempotentSave<
    RuleForm,
    (ApprovalRule & { requestId?: string }) | undefined
  >({
    create: (form, requestId) =>
      approvals.addRule({ caid: this.edit.company.caid, requestId }, ruleIn(form)),
    find: () => this.loadRules(),
    isIt: (one, form) => isEqual(ruleFormOf(one), ruleFormOf({ ...ruleIn(form), id: one.id })),
    change: (stored, form) => this.change(stored, form),
  });

  connect(place: Place) {
    return this.edit.connect(place);
  }

  async remove(): Promise<void> {
    const { id } = this.edit.context!.rule!;
    const isConfirmed = await agreedTo({
      header: 'approvals.rule.deleteHeader' satisfies ApprovalKey,
      text: 'approvals.rule.deleteText' satisfies ApprovalKey,
      yes: 'qel.core.label.delete',
      isDestructive: true,
    });
    if (!isConfirmed) return;
    const findRule = async () => {
      const rules = await this.loadRules();
      return rules.find((one) => one.id === id);
    };
    const removeRule = async () => {
      await ensureDeleted(approvals.deleteRule({ caid: this.edit.company.caid, id }), findRule);
      approvalAnalytics.deleteRule();
    };
    await this.edit.send(removeRule, { toast: 'approvals.rule.deleted' satisfies ApprovalKey });
  }

  private loadRules(): Promise<ApprovalRule[]> {
    return approvals.rules({ caid: this.edit.company.caid });
  }
  private async open(rule: ApprovalRule | undefined): Promise<RuleForm> {
    const approvers = await approvals.approvers({ caid: this.edit.company.caid });
    // The approver of this rule stays in the list, even if they have left the company.
    const people = unionBy(approvers, rule?.approver ? [rule.approver] : [], ({ guid }) => guid);
    this.people = people.filter(({ guid }) => guid);
    this.presentRule = rule;
    return rule ? ruleFormOf(rule) : newRule;
  }
  private async readAnew({ id }: ApprovalRule): Promise<RuleForm> {
    const rules = await this.loadRules();
    this.presentRule = rules.find((one) => one.id === id);
    if (!this.presentRule) throw objection('approvals.rule.gone');
    return ruleFormOf(this.presentRule);
  }

  private async save(form: RuleForm, isNew: boolean): Promise<void> {
    try {
      await (isNew ? this.creation.save(form) : this.change(this.presentRule!, form));
      approvalAnalytics.saveRule({ isNew });
    } catch (error) {
      const { messages = [] } = (error as RemoteOperationError).messageGroup ?? {};
      approvalAnalytics.saveRule({ isNew, errors: messages as ServerMessage[] });
      throw error;
    }
  }
  private change({ id }: ApprovalRule, form: RuleForm): Promise<ApprovalRule | undefined> {
    return approvals.changeRule({ caid: this.edit.company.caid, id }, { ...ruleIn(form), id });
  }
}

/**
 * The drawer for one approval rule. It says which changes need an approval, whose changes, and who
 * approves them.
 */
export const RuleDrawer = observer(function RuleDrawer() {
  const controller = useController(() => new RuleController());
  const { edit } = controller;
  const { setting } = useRights({ setting: approvalRulesRight });
  const { rule } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title={rule ? 'approvals.rule' : 'approvals.rules.add'}
      save={setting.isEnabled ? undefined : null}
      actions={
        rule &&
        setting.isEnabled && (
          <QelButton
            kind="tertiary"
            destructive
            text="qel.core.label.delete"
            onClick={() => void controller.remove()}
          />
        )
      }
    >
      {(form) =>
        setting.isEnabled ? (
          <Fields controller={controller} form={form} />
        ) : (
          rule && <RuleFacts rule={rule} />
        )
      }
    </EditDrawerFrame>
  );
});

const Fields = observer(function Fields({
  controller: { edit, people },
  form,
}: {
  controller: RuleController;
  form: RuleForm;
}) {
  const text = useText<ApprovalKey>();
  const typeOptions = optionsOf(changeTypes, 'approvals.type.');
  // Some services don't return the possible approvers.
  const canName = people.length > 0 || form.approverType === approverTypes.person;
  const approvers = optionsOf(approverTypes, 'approvals.rule.approver.').filter(
    ([type]) => canName || type !== approverTypes.person,
  );
  return (
    <>
      <fieldset className="qel-radios approval-types">
        <legend className="required">{text('approvals.rule.types')}</legend>
        {typeOptions.map(([type, label], index) => (
          <QelCheck
            key={type}
            {...edit.member('changeTypes', type)}
            label={label}
            required={form.changeTypes.length === 0}
            // One error below all checkboxes is enough.
            error={index === typeOptions.length - 1 ? 'approvals.rule.typesMissing' : undefined}
          />
        ))}
      </fieldset>
      <QelRadios
        {...edit.field('changesBy')}
        label="approvals.rule.changesBy"
        options={optionsOf(changesBy, 'approvals.rule.changesBy.')}
      />
      <QelRadios
        {...edit.field('approverType')}
        label="approvals.rule.approver"
        options={approvers}
      />
      {form.approverType === approverTypes.person && (
        <QelField
          {...edit.field('approver')}
          label="approvals.rule.person"
          required
          error="approvals.rule.personMissing"
          empty="approvals.rule.choose"
          options={people.map((one) => [one.guid!, nameAmong(people, one)])}
        />
      )}
    </>
  );
});

const RuleFacts = ({ rule }: { rule: ApprovalRule }) => (
  <Facts>
    <Fact label="approvals.rule.types">{typesText(rule)}</Fact>
    <Fact label="approvals.rule.changesBy">{changesByText(rule)}</Fact>
    <Fact label="approvals.rule.approver">{approverText(rule)}</Fact>
  </Facts>
);
