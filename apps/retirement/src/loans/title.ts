import { rels } from '../shared/codes';
import type { PlanCompany } from '../shared/records';
import { can } from '../shared/remote';
import type { Key } from './texts/en';

/** Some plans don't allow loans. */
export const loansTitleFor = (company: PlanCompany): Key =>
  can(company, rels.loans)
    ? 'retirement.loansAndDistributions.title'
    : 'retirement.loansAndDistributions.distributionsOnlyTitle';
