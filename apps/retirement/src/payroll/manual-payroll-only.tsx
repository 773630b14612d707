import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import type { ReactNode } from 'react';
import { rels } from '../shared/codes';
import { OnlyLinked } from '../shared/only-linked';
import type { PlanCompany } from '../shared/records';

/**
 * Shows its content only if payrolls are sent by hand. Otherwise, it explains that they reach the
 * plan automatically.
 */
export const ManualPayrollOnly = ({
  company,
  children,
}: {
  company: PlanCompany;
  children: ReactNode;
}) =>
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
