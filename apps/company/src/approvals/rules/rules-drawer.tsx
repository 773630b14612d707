import './rules.css';
import {
  APPROVAL_RULES_CHANGED,
  type ApprovalRule,
  approvalRulesRight,
  approvals,
  changeTypes,
} from '@vandrel/company/approvals';
import { initials } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { Load } from '@vandrel/framework/load';
import { codeText, useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { useRights } from '@vandrel/framework/rights';
import { groupBy, union } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { ApprovalKey } from '../texts/en';
import { approverText, changesByText, typesText } from './rule-texts';

const tabs = [
  { id: 'change', text: 'approvals.rules.byChange' },
  { id: 'approver', text: 'approvals.rules.byApprover' },
] as const;

class RulesController {
  readonly drawer = new DrawerBase();
  readonly rules = new Load(
    async (caid: string): Promise<ApprovalRule[]> => {
      const rules = await approvals.rules({ caid });
      return rules.filter(({ id }) => id);
    },
    { follows: APPROVAL_RULES_CHANGED },
  );

  connect(place: Place) {
    this.drawer.connect(place);
    return this.rules.start(place.company?.caid ?? '');
  }
}

const open = (rule: ApprovalRule) =>
  openDrawer('vandrel.app.approvals.drawers.ruleDetailDrawer', { rule });
const add = () => openDrawer('vandrel.app.approvals.drawers.addApprovalRulesDrawer', {});

export const RulesDrawer = observer(function RulesDrawer() {
  const { rules } = useController(() => new RulesController());
  const { setting } = useRights({ setting: approvalRulesRight });
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>('change');
  return (
    <DrawerFrame
      title="approvals.rules"
      subtitle="approvals.rules.text"
      actions={
        setting.isEnabled && <QelButton kind="primary" text="approvals.rules.add" onClick={add} />
      }
    >
      <QelLoad load={rules}>
        {(all) =>
          all.length === 0 ? (
            <QelEmptyStateMessage
              title="approvals.rules.none"
              description="approvals.rules.noneText"
            />
          ) : (
            <QelTabs label="approvals.rules" tabs={tabs} value={tab} onChange={setTab}>
              <div className="approval-rules">
                {tab === 'change' ? <ByChange rules={all} /> : <ByApprover rules={all} />}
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
}

function ByChange({ rules }: RulesProps) {
  const text = useText<ApprovalKey>();
  const typesWithRules = rules.flatMap((rule) => rule.changeTypes ?? []);
  return union(Object.values(changeTypes), typesWithRules).map((type) => {
    const rulesForType = rules.filter((rule) => rule.changeTypes?.includes(type));
    return (
      <QelCard key={type} header={codeText('approvals.type.', type)}>
        {rulesForType.length === 0 ? (
          <p>{text('approvals.rules.noneFor')}</p>
        ) : (
          <QelCardList>
            {rulesForType.map((rule) => (
              <QelRow key={rule.id} onOpen={() => open(rule)}>
                <Approver rule={rule} />
                <span>
                  {approverText(rule, rules)}
                  <small>{changedBy(rule)}</small>
                </span>
              </QelRow>
            ))}
          </QelCardList>
        )}
      </QelCard>
    );
  });
}

function ByApprover({ rules }: RulesProps) {
  const byApprover = groupBy(rules, (rule) => rule.approver?.guid ?? approverText(rule));
  return Object.entries(byApprover).map(([approver, theirs]) => (
    <QelCard key={approver} header={approverText(theirs[0]!, rules)}>
      <QelCardList>
        {theirs.map((rule) => (
          <QelRow key={rule.id} onOpen={() => open(rule)}>
            <span>
              {typesText(rule)}
              <small>{changedBy(rule)}</small>
            </span>
          </QelRow>
        ))}
      </QelCardList>
    </QelCard>
  ));
}

const changedBy = (rule: ApprovalRule) =>
  `${codeText('approvals.rule.', 'changesBy')}: ${changesByText(rule)}`;

const Approver = ({ rule }: { rule: ApprovalRule }) => (
  <QelAvatar size="small" initials={initials(...approverText(rule).split(' ').slice(0, 2))} />
);
