import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import type { ReactNode } from 'react';
import { rels } from '../shared/codes';
import { OnlyLinked } from '../shared/only-linked';
import type { PlanCompany } from '../shared/records';
import type { Key } from './texts/en';

/** What those do whose payroll sends nothing to the plan by itself. */
export const ByHand = ({ company, children }: { company: PlanCompany; children: ReactNode }) =>
  company.isPayrollIntegration ? (
    <QelEmptyStateMessage
      className="zrt-container"
      icon="quon-i-money-coins-01"
      title={'retirement.import.payroll.none' satisfies Key}
      description={'retirement.payroll.banner.hero.pi.client.desc' satisfies Key}
    />
  ) : (
    <OnlyLinked of={company} rel={rels.import}>
      {children}
    </OnlyLinked>
  );
