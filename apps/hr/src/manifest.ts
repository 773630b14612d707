import { workingCompany } from '@vandrel/framework/global-state';
import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, lazyScreen, tile } from '@vandrel/framework/manifests';
import { assessmentDrawers } from './assessments/drawers/screens';
import { partnerApplications } from './data/partner-codes';
import type { DayDrawerContext } from './events/day-drawer';
import type { EventDrawerContext } from './events/event-controller';
import type { GroupDrawerContext } from './events/group-drawer';
import type { InviteesDrawerContext } from './events/invitees-drawer';
import { goalDrawers } from './goals/screens';
import { noteDrawers } from './notes/screens';
import { reviewDrawers } from './reviews/drawers/screens';

/** Requests this early, because every view waits for it. The response is cached for a while. */
async function askAhead() {
  const company = workingCompany();
  const { isDeIdentified } = await import('./data/performance-service');
  if (company) await isDeIdentified(company.caid);
}
const center = lazyScreen(() => {
  // Loads the dashboard together with the stage, because most users open it first.
  void Promise.allSettled([import('./dashboard/dashboard'), askAhead()]);
  return import('./stage/stage');
}, 'AdministratorsStage');
const issues = lazyScreen(() => import('./partners/pages'), 'IssuesPage');
const event = lazyScreen(() => import('./events/event-drawer'), 'EventDrawer');
const day = lazyScreen(() => import('./events/day-drawer'), 'DayDrawer');

const insight = { products: ['ONLINE_REPORTS'], apps: ['HRO_ADM', 'HRO_ADMINT'] };

export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }),
    bilingual({ en: () => import('./reviews/texts/en'), es: () => import('./reviews/texts/es') }),
    bilingual({ en: () => import('./notes/texts/en'), es: () => import('./notes/texts/es') }),
    bilingual({
      en: () => import('./assessments/texts/en'),
      es: () => import('./assessments/texts/es'),
    }),
    bilingual({ en: () => import('./partners/texts/en'), es: () => import('./partners/texts/es') }),
    bilingual({ en: () => import('./imports/texts/en'), es: () => import('./imports/texts/es') }),
  ],
  applications: {
    HRO_ADM: center,
    /** The same application for the firm's staff. */
    HRO_ADMINT: center,
    HRO_PERF: lazyScreen(() => import('./stage/stage'), 'ReviewsStage'),
    HRO_EMP: lazyScreen(() => import('./stage/stage'), 'EmployeesStage'),
    [partnerApplications.compliance]: lazyScreen(
      () => import('./partners/pages'),
      'CompliancePage',
    ),
    [partnerApplications.connect]: issues,
    [partnerApplications.connectInternal]: issues,
    [partnerApplications.formI9]: lazyScreen(() => import('./partners/pages'), 'FormI9Page'),
  },
  components: {
    PerformanceReviewsCardComponentStandalone: lazyScreen(
      () => import('./reviews/lists/reviews-card'),
      'PerformanceReviewsCardComponentStandalone',
    ),
  },
  drawers: {
    ...reviewDrawers,
    ...assessmentDrawers,
    ...noteDrawers,
    ...goalDrawers,
    'vandrel.app.humanresources.drawers.addEventDrawer': event,
    'vandrel.app.humanresources.drawers.editEventDrawer': event,
    'vandrel.app.humanresources.drawers.inviteesDrawer': lazyScreen(
      () => import('./events/invitees-drawer'),
      'InviteesDrawer',
    ),
    'vandrel.app.humanresources.drawers.eventsCalendarViewDrawer': day,
    EventsCalendarDrawer: day,
    'vandrel.app.humanresources.drawers.groupEventsDrawer': lazyScreen(
      () => import('./events/group-drawer'),
      'GroupDrawer',
    ),
  },
  tiles: {
    HR_HEADCOUNT_TILE: tile(
      lazyScreen(() => import('./insights/headcount-tile'), 'HeadcountTile'),
      {
        title: 'hr.headcount.title',
        pages: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'],
        requires: insight,
      },
    ),
    HR_TURNOVER_TILE: tile(
      lazyScreen(() => import('./insights/turnover-tile'), 'TurnoverTile'),
      {
        title: 'hr.turnover.title',
        pages: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'],
        requires: insight,
      },
    ),
    HR_DEMOGRAPHICS_TILE: tile(
      lazyScreen(() => import('./insights/demographics-tile'), 'DemographicsTile'),
      {
        title: 'hr.demographics.title',
        pages: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'],
        requires: insight,
      },
    ),
    HR_EVENTS_TILE: tile(
      lazyScreen(() => import('./events/own-events-tile'), 'OwnEventsTile'),
      { title: 'hr.events.upcoming', pages: ['DASHBOARD_EMP'], requires: { apps: ['HRO_EMP'] } },
    ),
    HR_LOG_TILE: tile(
      lazyScreen(() => import('./notes/own-notes-tile'), 'OwnNotesTile'),
      { title: 'notes.own', pages: ['DASHBOARD_EMP'], requires: { products: ['HR'] } },
    ),
    HR_GOALS_TILE: tile(
      lazyScreen(() => import('./goals/own-goals-tile'), 'OwnGoalsTile'),
      { title: 'goals.own', pages: ['DASHBOARD_EMP'], requires: { products: ['HR'] } },
    ),
    HR_REVIEWS_TILE: tile(
      lazyScreen(() => import('./assessments/own-reviews-tile'), 'OwnReviewsTile'),
      {
        title: 'assessments.employee',
        pages: ['DASHBOARD_EMP', 'TASKS'],
        requires: { apps: ['HRO_EMP', 'HRO_ADM'] },
      },
    ),
    HR_PERFORMANCE_TILE: tile(
      lazyScreen(() => import('./assessments/performance-tile'), 'PerformanceTile'),
      { title: 'reviews.all', pages: ['TALENT_DASHBOARD_ADM'], requires: { products: ['HR'] } },
    ),
    HR_CONVERSATIONS_TILE: tile(
      lazyScreen(() => import('./notes/person-notes-tile'), 'PersonNotesTile'),
      { title: 'notes.title', pages: ['TALENT_DASHBOARD_ADM'], requires: { products: ['HR'] } },
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.humanresources.drawers.addEventDrawer': EventDrawerContext;
    'vandrel.app.humanresources.drawers.editEventDrawer': EventDrawerContext;
    /** Returns the invited employees to the drawer below. */
    'vandrel.app.humanresources.drawers.inviteesDrawer': InviteesDrawerContext;
    'vandrel.app.humanresources.drawers.eventsCalendarViewDrawer': DayDrawerContext;
    /** The same context for the newer drawer, which some companies have. */
    EventsCalendarDrawer: DayDrawerContext;
    'vandrel.app.humanresources.drawers.groupEventsDrawer': GroupDrawerContext;
  }
}
