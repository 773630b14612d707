import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import type { ReactNode } from 'react';
import { rels } from '../shared/codes';
import { OnlyLinked } from '../shared/only-linked';
import type { PlanCompany } from '../shared/records';

/** What those do whose payroll sends nothing to the plan by itself. */
export const ManualPayrollOnly = ({ company, children }: { company: PlanCompany; children: ReactNode }) =>
  company.isPayrollIntegration ? (
    <QelEmptyStateMessage
      className="zrt-container"
      icon="quon-i-money-coins-01"
      title="retirement.import.payroll.none"
      description="retirement.payroll.banner.hero.pi.client.desc"
    />
  ) : (
    <OnlyLinked of={company} rel={rels.import}>
      {children}
    </OnlyLinked>
  );
