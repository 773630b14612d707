import { approval } from './areas/approvals.mjs';
import { clientSetup } from './areas/client-setup.mjs';
import { company } from './areas/company.mjs';
import { documents } from './areas/documents.mjs';
import { hiring } from './areas/hiring.mjs';
import { messages } from './areas/messages.mjs';
import { payroll } from './areas/payroll.mjs';
import { people } from './areas/people.mjs';
import { reports } from './areas/reports.mjs';
import { retirement } from './areas/retirement.mjs';
import { taxes } from './areas/taxes.mjs';

/**
 * The areas of the portal in which users walk. Each area has:
 *
 * - `users`: the users of the area, with their companies
 * - `start`: the application in which a walk begins
 * - `changes`: what users can change. Each function fills in a form. It returns the name of the
 *   button that sends it, the confirmation that then appears, and a function that counts how often
 *   the service has stored the change. It returns nothing if the user can't make this change.
 * - `requestsOfOtherCompanies`: matches requests that may be about another company than the shown
 *   one
 *
 * Payroll has its own walk instead of `changes`.
 */
export const areas = {
  payroll,
  hiring,
  'client set-up': clientSetup,
  retirement,
  taxes,
  approvals: approval,
  company,
  reports,
  messages,
  people,
  documents,
};
