import { bilingual } from '@vandrel/framework/locale';
import {
  type AppManifest,
  lazyHostedComponent,
  lazyScreen,
  tile,
} from '@vandrel/framework/manifests';
import { candidateComponents, candidateDrawers } from './candidates/drawer/screens';
import { hiringAppId } from './codes';
import { hiringPartnerAppId } from './job-board/codes';
import { jobDrawers } from './job-board/screens';
import { preferenceDrawers } from './preferences/screens';

export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }),
    bilingual({
      en: () => import('./candidates/texts/en'),
      es: () => import('./candidates/texts/es'),
    }),
    bilingual({
      en: () => import('./preferences/texts/en'),
      es: () => import('./preferences/texts/es'),
    }),
    bilingual({
      en: () => import('./preferences/questionnaires/texts/en'),
      es: () => import('./preferences/questionnaires/texts/es'),
    }),
    bilingual({
      en: () => import('./candidates/offers/texts/en'),
      es: () => import('./candidates/offers/texts/es'),
    }),
    bilingual({
      en: () => import('./preferences/portal/texts/en'),
      es: () => import('./preferences/portal/texts/es'),
    }),
    bilingual({ en: () => import('./wizard/texts/en'), es: () => import('./wizard/texts/es') }),
    bilingual({
      en: () => import('./job-board/texts/en'),
      es: () => import('./job-board/texts/es'),
    }),
    bilingual({
      en: () => import('./benchmarks/texts/en'),
      es: () => import('./benchmarks/texts/es'),
    }),
  ],
  applications: {
    [hiringAppId]: lazyScreen(() => import('./stage/stage'), 'HiringStage'),
    [hiringPartnerAppId]: lazyScreen(() => import('./job-board/partner-page'), 'HiringPartnerPage'),
  },
  /** Components for the HR Center. The props of the views are in `HostedViewProps`. */
  components: {
    JobBoardCard: lazyScreen(() => import('./job-board/job-board'), 'JobBoardCard'),
    PostedJobsView: lazyScreen(() => import('./job-board/views'), 'PostedJobsView'),
    CandidatesView: lazyScreen(() => import('./job-board/views'), 'CandidatesView'),
    CompensationBenchmarkBannerStandalone: lazyScreen(
      () => import('./benchmarks/benchmark-banner'),
      'CompensationBenchmarkBannerStandalone',
    ),
    CandidateSearchView: lazyHostedComponent(
      () => import('./candidates/search/views'),
      'CandidateSearchView',
    ),
    CandidateSourcingTiles: lazyHostedComponent(
      () => import('./candidates/tiles/sourcing'),
      'CandidateSourcingTiles',
    ),
    HireQuestionnairesListView: lazyHostedComponent(
      () => import('./preferences/questionnaires/questionnaires-drawer'),
      'HireQuestionnairesListView',
    ),
    ...candidateComponents,
  },
  drawers: { ...jobDrawers, ...candidateDrawers, ...preferenceDrawers },
  tiles: {
    FEEDBACK_TILE: tile(
      lazyScreen(() => import('./candidates/tasks/feedback-tile'), 'FeedbackTile'),
      { title: 'candidates.tasks', pages: ['TASKS'] },
    ),
    HR_HIRING_TILE: tile(
      lazyScreen(() => import('./job-board/job-board-tile'), 'JobBoardTile'),
      {
        title: 'jobs.board',
        pages: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'],
        requires: { apps: ['HRO_ADM', 'HRO_ADMINT'] },
      },
    ),
  },
};
