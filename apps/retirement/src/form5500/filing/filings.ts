import type { PlanCompany } from '../../shared/records';
import { ask, can } from '../../shared/remote';
import { type Filing, filingsRel } from '../records';

/** Whoever shows a company’s yearly returns follows this. */
export const FILINGS_CHANGED = 'vandrel.app.retirement.filings.changed';

/** The latest first. */
export const filingsOf = async (company: PlanCompany): Promise<Filing[]> =>
  can(company, filingsRel) ? ask.rows<Filing>(company, filingsRel) : [];
