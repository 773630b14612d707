import './rules.css';
import { APPROVAL_RULES, type ApprovalRule, approvalRules, approvals, approverTypes, changeTypes } from '@vandrel/company/approvals';
import { initials } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelRow, QelRows } from '@vandrel/framework/kit/rows';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { Load } from '@vandrel/framework/load';
import { codeText, useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { useRights } from '@vandrel/framework/rights';
import { groupBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { ApprovalKey } from '../texts/en';
import { approverText, changesByText, typesText } from './rule-texts';

const tabs = [
  { id: 'change', text: 'approvals.rules.byChange' satisfies ApprovalKey },
  { id: 'approver', text: 'approvals.rules.byApprover' satisfies ApprovalKey },
] as const;

class RulesController {
  readonly drawer = new DrawerBase();
  readonly rules = new Load(async (caid: string): Promise<ApprovalRule[]> => (await approvals.rules({ caid })).filter(({ id }) => id), {
    follows: APPROVAL_RULES,
  });

  /** Who can agree now. Where nobody can tell, no rule is marked. */
  private readonly approvers = new Load((caid: string) => approvals.approvers({ caid }));

  connect(place: Place) {
    this.drawer.connect(place);
    const caid = place.company?.caid ?? '';
    void this.rules.run(caid);
    void this.approvers.run(caid);
    return [this.rules.end, this.approvers.end];
  }

  /** It names somebody who has left since, or has lost their role. */
  hasLapsed = ({ approverType, approver }: ApprovalRule): boolean => {
    const able = this.approvers.value?.flatMap(({ guid }) => guid ?? []) ?? [];
    return approverType === approverTypes.person && able.length > 0 && approver?.guid !== undefined && !able.includes(approver.guid);
  };
}

const open = (rule: ApprovalRule) => openDrawer('vandrel.app.approvals.drawers.ruleDetailDrawer', { rule });
const add = () => openDrawer('vandrel.app.approvals.drawers.addApprovalRulesDrawer', {});

/** By which rules a company's changes wait for somebody's word. */
export const RulesDrawer = observer(function RulesDrawer() {
  const text = useText<ApprovalKey>();
  const { rules, hasLapsed } = useController(() => new RulesController());
  const { setting } = useRights({ setting: approvalRules });
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>('change');
  return (
    <DrawerFrame
      title={text('approvals.rules')}
      subtitle={text('approvals.rules.text')}
      actions={setting.isEnabled && <QelButton kind="primary" text="approvals.rules.add" onClick={add} />}
    >
      <QelLoad load={rules}>
        {(all) =>
          all.length === 0 ? (
            <QelEmptyStateMessage title="approvals.rules.none" description="approvals.rules.noneText" />
          ) : (
            <QelTabs label="approvals.rules" tabs={tabs} value={tab} onChange={setTab}>
              <div className="approval-rules">
                {tab === 'change' ? <ByChange rules={all} hasLapsed={hasLapsed} /> : <ByApprover rules={all} hasLapsed={hasLapsed} />}
              </div>
            </QelTabs>
          )
        }
      </QelLoad>
    </DrawerFrame>
  );
});

interface RulesProps {
  rules: readonly ApprovalRule[];
  hasLapsed(rule: ApprovalRule): boolean;
}

const ByChange = observer(function ByChange({ rules, hasLapsed }: RulesProps) {
  const text = useText<ApprovalKey>();
  return Object.values(changeTypes).map((type) => {
    const about = rules.filter((rule) => rule.changeTypes?.includes(type));
    return (
      <QelCard key={type} header={codeText('approvals.type.', type)}>
        {about.length === 0 ? (
          <p>{text('approvals.rules.noneFor')}</p>
        ) : (
          <QelRows>
            {about.map((rule) => (
              <QelRow key={rule.id} onOpen={() => open(rule)}>
                <Approver rule={rule} />
                <span>
                  {approverText(rule, rules)}
                  <small>{changedBy(rule)}</small>
                  {hasLapsed(rule) && <small className="approval-lapsed">{text('approvals.rules.lapsed')}</small>}
                </span>
              </QelRow>
            ))}
          </QelRows>
        )}
      </QelCard>
    );
  });
});

const ByApprover = observer(function ByApprover({ rules, hasLapsed }: RulesProps) {
  const text = useText<ApprovalKey>();
  const byApprover = groupBy(rules, (rule) => rule.approver?.guid ?? approverText(rule));
  return Object.entries(byApprover).map(([approver, theirs]) => (
    <QelCard key={approver} header={approverText(theirs[0]!, rules)}>
      <QelRows>
        {theirs.map((rule) => (
          <QelRow key={rule.id} onOpen={() => open(rule)}>
            <span>
              {typesText(rule)}
              <small>{changedBy(rule)}</small>
              {hasLapsed(rule) && <small className="approval-lapsed">{text('approvals.rules.lapsed')}</small>}
            </span>
          </QelRow>
        ))}
      </QelRows>
    </QelCard>
  ));
});

const changedBy = (rule: ApprovalRule) => `${codeText('approvals.rule.', 'changesBy')}: ${changesByText(rule)}`;

/** What stands for whoever agrees. */
const Approver = ({ rule }: { rule: ApprovalRule }) => (
  <QelAvatar size="small" initials={initials(...approverText(rule).split(' ').slice(0, 2))} />
);
