import { area, forAnybody } from '@vandrel/sandbox/area';
import { outsidePage } from '@vandrel/sandbox/outside-page';
import type { User, World } from '@vandrel/sandbox/world';
import { schedulerScriptKey } from '../src/candidates/codes';
import { candidateHireRoutes } from './candidate-hires';
import { candidateNoteRoutes } from './candidate-notes';
import { offerPageRoutes } from './candidate-offer-page';
import { offerRoutes } from './candidate-offers';
import { candidateRatingRoutes, openFeedbackRequestsFor } from './candidate-ratings';
import { candidateRecordRoutes } from './candidate-records';
import { forHiringUsers } from './candidate-rights';
import { schedulingRoutes } from './candidate-scheduling';
import { screeningRoutes } from './candidate-screening';
import { search } from './candidate-search';
import { CandidateBook } from './candidates-book';
import { hiringAppDefinition } from './postings';
import { configurationsOf } from './postings-rights';
import { reshapeHiringAnswer } from './reshape-answer';
import { schedulerSitePath, schedulerSiteRoutes } from './scheduler-site';

declare module '@vandrel/sandbox/world' {
  interface Books {
    candidates: CandidateBook;
  }
}

/** True if anyone has asked the user for feedback on a candidate. */
const isAsked = (user: User, world: World): boolean =>
  user.caids.some((caid) => {
    const company = world.company(caid);
    return (
      company &&
      configurationsOf(company).length > 0 &&
      openFeedbackRequestsFor(user, world.book('candidates', company)).length > 0
    );
  });

const sourcing = '/sandbox/outside/sourcing';
const screeningVendor = '/sandbox/outside/screening-vendor';

/**
 * The applicants for a company's jobs. Colleagues without the hiring right also use this service
 * when they are asked for feedback.
 */
export const candidates = area('candidates', {
  canAsk: (_, company) => configurationsOf(company).length > 0,
  book: (company, world) => new CandidateBook(company, world),
  routes: {
    'GET /canman-rem/account/:caid/application/search': forHiringUsers(search),
    ...candidateRecordRoutes,
    ...candidateNoteRoutes,
    ...candidateRatingRoutes,
    ...candidateHireRoutes,
    ...screeningRoutes,
    ...schedulingRoutes,
    ...schedulerSiteRoutes,
    ...offerRoutes,
    ...offerPageRoutes,
    [`GET ${sourcing}`]: forAnybody(() =>
      outsidePage(
        'Getro',
        '<p>Companies find and write to candidates here who haven’t applied yet.</p>',
      ),
    ),
    [`GET ${screeningVendor}`]: forAnybody(() =>
      outsidePage('Background screening', '<p>The vendor explains here what is checked.</p>'),
    ),
  },
  applications: [
    { ...hiringAppDefinition, modes: ['admin'], for: ['bookkeeper'], concerns: isAsked },
    { ...hiringAppDefinition, modes: ['employee'], for: ['employee'], concerns: isAsked },
  ],
  sandboxOnly: [
    'requestId',
    'hasResume',
    'hasCoverLetter',
    'hired',
    'isViewed',
    'feedbackTask',
    'clientIntegrations',
  ],
  sometimesMissing: ['averageRating', 'requestedBy', 'dueDate'],
  reshapeAnswer: reshapeHiringAnswer,
  registry: {
    paths: { 'vandrel.hiring.screening': screeningVendor },
    urlPrefix: {
      nonCdn: {
        [schedulerScriptKey]: `${schedulerSitePath}/button.js`,
        'tovlik.hiring.remote.partner.getro.url': sourcing,
      },
    },
  },
});
