import type { PlanCompany } from '../../shared/records';
import { ask, can } from '../../shared/remote';
import { type Filing, filingsRel } from '../records';

/** Sent when the yearly returns of a company have changed. Pages that show them load them again. */
export const FILINGS_CHANGED = 'vandrel.app.retirement.filings.changed';

/** Loads the yearly returns of a company, the latest first. */
export const loadFilings = async (company: PlanCompany): Promise<Filing[]> =>
  can(company, filingsRel) ? ask.rows<Filing>(company, filingsRel) : [];
