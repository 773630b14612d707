import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import type { ReactNode } from 'react';
import { rels } from '../shared/codes';
import { OnlyLinked } from '../shared/only-linked';
import type { PlanCompany } from '../shared/records';

interface ManualPayrollOnlyProps {
  company: PlanCompany;
  children: ReactNode;
}

/**
 * Shows its content only if payrolls are sent by hand. Otherwise, it explains that they reach the
 * plan automatically.
 */
export const ManualPayrollOnly = ({ company, children }: ManualPayrollOnlyProps) =>
  company.isPayrollIntegration ? (
    <QelEmptyStateMessage
      className="zrt-container"
      icon="quon-i-money-coins-01"
      title="retirement.import.payroll.none"
      description="retirement.payroll.banner.hero.pi.client.desc"
    />
  ) : (
    <OnlyLinked record={company} rel={rels.import}>
      {children}
    </OnlyLinked>
  );
