import './page-nav-cards.css';
import { isAppAvailable } from '@vandrel/framework/global-state';
import type { ReactNode } from 'react';
import { rels } from '../shared/codes';
import { NoAccess } from '../shared/only-linked';
import { PageNavCard } from '../shared/page-nav-card';
import type { RetirementPageId } from '../shared/pages';
import type { PlanCompany } from '../shared/records';
import { can } from '../shared/remote';
import type { Key } from './texts/en';

/** The description of each page, and the link that a company needs for it. */
const cards: Partial<Record<RetirementPageId, { description: Key; rel: string }>> = {
  PlanActivityApp: { description: 'retirement.planInfo.activity', rel: rels.planActivity },
  ERContributionsApp: {
    description: 'retirement.planInfo.contributions',
    rel: rels.contributions,
  },
  PlanSummaryApp: { description: 'retirement.planInfo.summary', rel: rels.planSummary },
  DocsAndFormsApp: { description: 'retirement.planInfo.documents', rel: rels.documents },
  ClientReportResultsApp: { description: 'retirement.planInfo.reports', rel: rels.reports },
  InvestmentLineupApp: { description: 'retirement.planInfo.lineup', rel: rels.lineup },
  AssetsByFundApp: { description: 'retirement.planInfo.assets', rel: rels.assets },
  BenchmarksApp: { description: 'retirement.planInfo.benchmarks', rel: rels.lineup },
  DefaultsApp: { description: 'retirement.planInfo.defaults', rel: rels.lineup },
};

interface PageNavCardsProps {
  company: PlanCompany;
  pages: readonly RetirementPageId[];
  children?: ReactNode;
}

/** Cards that lead to these pages. Pages that the user can't open are left out. */
export function PageNavCards({ company, pages, children }: PageNavCardsProps) {
  const openPages = pages.filter((id) => {
    const rel = cards[id]?.rel;
    return isAppAvailable(id) && (!rel || can(company, rel));
  });
  if (openPages.length === 0 && !children) return <NoAccess />;
  return (
    <div className="retirement-ways">
      {openPages.map((id) => (
        <PageNavCard key={id} id={id} description={cards[id]?.description} />
      ))}
      {children}
    </div>
  );
}
