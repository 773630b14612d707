import './page-nav-cards.css';
import { isAppAvailable } from '@vandrel/framework/global-state';
import { useText } from '@vandrel/framework/locale';
import type { ReactNode } from 'react';
import { rels } from '../shared/codes';
import { NoAccess } from '../shared/only-linked';
import { PageNavCard } from '../shared/page-nav-card';
import type { RetirementPageId } from '../shared/pages';
import type { PlanCompany } from '../shared/records';
import { can } from '../shared/remote';
import type { Key } from './texts/en';

/** The description of each page, and the link that a company needs for it. */
const known: Partial<Record<RetirementPageId, readonly [description: Key, rel: string]>> = {
  PlanActivityApp: ['retirement.planInfo.activity', rels.planActivity],
  ERContributionsApp: ['retirement.planInfo.contributions', rels.contributions],
  PlanSummaryApp: ['retirement.planInfo.summary', rels.planSummary],
  DocsAndFormsApp: ['retirement.planInfo.documents', rels.documents],
  ClientReportResultsApp: ['retirement.planInfo.reports', rels.reports],
  InvestmentLineupApp: ['retirement.planInfo.lineup', rels.lineup],
  AssetsByFundApp: ['retirement.planInfo.assets', rels.assets],
  BenchmarksApp: ['retirement.planInfo.benchmarks', rels.lineup],
  DefaultsApp: ['retirement.planInfo.defaults', rels.lineup],
};

interface WaysProps {
  company: PlanCompany;
  pages: readonly RetirementPageId[];
  children?: ReactNode;
}

/** Cards that lead to these pages. Pages that the user can't open are left out. */
export function PageNavCards({ company, pages, children }: WaysProps) {
  const text = useText();
  const open = pages.filter(
    (id) => isAppAvailable(id) && (!known[id] || can(company, known[id][1])),
  );
  if (open.length === 0 && !children) return <NoAccess />;
  return (
    <div className="retirement-ways">
      {open.map((id) => (
        <PageNavCard key={id} id={id} description={known[id] && text(known[id][0])} />
      ))}
      {children}
    </div>
  );
}
