import './plan-card.css';
import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { compact } from 'es-toolkit';
import type { ReactNode } from 'react';
import { openForCompany } from './current-selection';
import { ids } from './ids';
import type { PlanCompany, RetirementPlan } from './records';
import type { Key } from './texts/en';

interface PlanCardProps {
  plan: RetirementPlan;
  company: PlanCompany;
  /** True if the card starts collapsed, as something more important is below. */
  isFolded?: boolean;
  children?: ReactNode;
}

/** Shows the plan and its companies. A click on a company opens it. */
export function PlanCard({ plan, company, isFolded = false, children }: PlanCardProps) {
  const text = useText<Key>();
  const place = usePlace();
  const companies = compact(plan.companies);
  return (
    <QelCard
      autoId={ids.PLAN}
      header="retirement.plan"
      collapsible={isFolded}
      defaultOpen={!isFolded}
    >
      <Facts>
        <Fact label="retirement.plan.id">{plan.id}</Fact>
        <Fact label="retirement.plan.kind">
          {text(plan.isPooledEmployerPlan ? 'retirement.plan.pooled' : 'retirement.plan.own')}
        </Fact>
        <Fact label="retirement.plan.number">{company.clientPrNumber}</Fact>
      </Facts>
      {companies.length > 1 && (
        <QelCardList className="retirement-plan-companies">
          {companies.map((one) => {
            const isCurrent = one.companyId === company.companyId;
            return (
              <QelRow
                key={one.companyId}
                isCurrent={isCurrent}
                onOpen={() => !isCurrent && openForCompany(place, plan, one, place.id)}
              >
                <span>{one.companyName}</span>
                {one.isParent && <small>{text('retirement.plan.parent')}</small>}
              </QelRow>
            );
          })}
        </QelCardList>
      )}
      {children}
    </QelCard>
  );
}
