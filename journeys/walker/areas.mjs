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
 * Each has
 *
 * - `users`: who has it, with the companies where they work in it; `start`: where they begin.
 * - `changes`: what they change there. Each gets as far as the press that sends it, and says what is shown then and how often the service
 *   has it. It gives nothing where somebody can’t make it.
 * - `asksOthers`: what its pages ask of other companies than the one on show.
 *
 * or walks by itself, like payroll.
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
