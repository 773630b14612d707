import { analytics, type Dimensions, outcome } from '@vandrel/framework/analytics';
import { category, dashboard, hrDimensions } from './areas';

export interface EventCounts {
  eventsCount: number;
  anniversaryCount: number;
  birthdayCount: number;
  raiseCount: number;
}
const countsOf = ({ eventsCount, anniversaryCount, birthdayCount, raiseCount }: EventCounts) =>
  `${eventsCount} Total Events, ${anniversaryCount} Anniversaries, ${birthdayCount} Birthdays, ${raiseCount} Raises Due`;

/** Returns where a card is shown. The same cards are also on the administrators' main dashboard. */
const locationOf = (isMainDashboard: boolean) => (isMainDashboard ? 'Dashboard' : dashboard);
const tileLoad = (
  isMainDashboard: boolean,
  isSuccess: boolean,
): Dimensions & { action: string } => ({
  action: 'Tile Load',
  category: isMainDashboard ? 'Asset Load' : category,
  where: locationOf(isMainDashboard),
  outcome: outcome(isSuccess),
});

const toReport = (isMainDashboard: boolean, tile: string, steps: string, report: string) => {
  const record = {
    area: `${category}, Reporting`,
    where: locationOf(isMainDashboard),
    leadsTo: `Reporting: Live Reports: ${report}`,
    inside: tile,
  };
  return [
    { ...record, action: 'Tile Navigation', label: `${category}: ${steps}` },
    {
      ...record,
      action: 'Select Live Report',
      category: 'Reporting',
      label: report,
      template: 'System Template',
    },
  ];
};

export const cardAnalytics = analytics(hrDimensions, {
  demographicsLoaded: (isMainDashboard: boolean, isSuccess: boolean) => ({
    ...tileLoad(isMainDashboard, isSuccess),
    label: 'Demographics',
    inside: 'Demographics Tile',
  }),
  figuresLoaded: (
    isMainDashboard: boolean,
    isSuccess: boolean,
    name: string,
    selectedView?: string,
  ) => ({
    ...tileLoad(isMainDashboard, isSuccess),
    label: name,
    inside: `${name} Tile`,
    detail: isSuccess ? selectedView : undefined,
  }),
  chooseView: (
    isMainDashboard: boolean,
    tileName: string,
    selectedView: string,
    currentView: string,
  ) => ({
    action: 'Change Data Visualization: Apply',
    label: `Display ${selectedView}`,
    where: locationOf(isMainDashboard),
    inside: `${tileName} Tile`,
    option: `${currentView} Displayed`,
  }),
  keepView: (isMainDashboard: boolean, tileName: string, currentView: string) => ({
    action: 'Change Data Visualization: Cancel',
    label: 'Close Data Options Flyout',
    where: locationOf(isMainDashboard),
    inside: `${tileName} Tile`,
    controlText: 'X',
    option: `${currentView} Displayed`,
  }),
  openDemographics: (isMainDashboard: boolean) =>
    toReport(
      isMainDashboard,
      'Demographics Tile',
      'View Employee Listing Report',
      'Employee Listings',
    ),
  openFigures: (tileName: 'headcount' | 'turnover', isMainDashboard: boolean) =>
    toReport(
      isMainDashboard,
      tileName === 'turnover' ? 'Turnover Rate Tile' : 'Headcount Tile',
      'View Hiring and Turnover Report',
      'New Hires & Turnover',
    ),
  eventsLoaded: (counts: EventCounts) => ({
    action: 'Tile Load',
    label: 'Upcoming Events',
    where: dashboard,
    shown: `${counts.eventsCount} Events`,
    summary: countsOf(counts),
  }),
  formI9Loaded: {
    action: 'Tile Load',
    label: 'Manage Form I-9',
    '05': 'HRC:2141:20221018',
    where: dashboard,
    control: 'Tile',
    inside: 'Hiring: Manage Form I-9 Tile',
  },
  openFormI9: (url: string) => ({
    action: 'Tile Navigation',
    label: 'Go to HireTech',
    '05': 'HRC:2142:20221018',
    where: dashboard,
    control: 'Tile',
    leadsTo: url,
    inside: 'Hiring: Manage Form I-9 Tile',
  }),
  openCompliance: {
    action: 'Tile Navigation',
    label: 'Open Compliance Assistance',
    where: dashboard,
    control: 'Tile',
    inside: 'Compliance Assistance Tile',
  },
  openHandbook: (url: string) => ({
    action: 'Tile Navigation',
    label: `${category}: ThinkHR Handbook Builder`,
    variable: `${category}: ThinkHR Handbook Builder`,
    where: dashboard,
    leadsTo: url,
    inside: 'Handbook Builder Tile',
  }),
});

const begun = 'HR Dashboard Initialized';
const cardLoaded = (card: string, measure: number, name = `${begun} --> ${card}`) => ({
  mark: card,
  measure: name,
  since: begun,
  variable: name,
  eventId: `HRC: M: ${measure}`,
  where: dashboard,
});

export const cardTimings = analytics(
  { category, label: 'Performance', area: 'HR Center' },
  {
    begin: { mark: begun },
    beginDemographics: { mark: `${begun} --> Demographics Tile Load Init` },
    endEvents: (counts: EventCounts) => ({
      ...cardLoaded(
        'Performance Reviews Card Loaded',
        13,
        `${begun} -->Upcoming Events Card Loaded`,
      ),
      summary: countsOf(counts),
    }),
    endFigures: (headcount: boolean) =>
      headcount ? cardLoaded('Headcount Tile Loaded', 21) : cardLoaded('Turnover Tile Loaded', 23),
    endOffers: () => ({
      ...cardLoaded('Connect Tile Loaded', 27),
      category: 'CONNECT',
      label: `${begun} --> Connect Tile Loaded`,
      variable: 'Connect Tile Loaded',
    }),
    endDemographics: () => ({
      ...cardLoaded('Demographics Card Loaded', 19, `${begun} --> Demographics Tile Loaded`),
      since: `${begun} --> Demographics Tile Load Init`,
    }),
  },
);
