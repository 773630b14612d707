import {
  addressOnly,
  definitionId,
  hiringAnalytics,
  category as hiringCategory,
  pageNames,
  subProducts,
} from '../../analytics/hiring-analytics';

const tile = { where: pageNames.dashboard, control: 'Tile' };
const since = '20220408';
const reports = { ...tile, area: subProducts.hiringAndHr, inside: 'Hiring Reports Tile' };
const formI9 = { ...tile, inside: 'Hiring Manage Form I-9 Tile' };
const screening = {
  where: pageNames.dashboard,
  inside: 'Background Screen Tile',
  source: 'Candidate Details Background Tile',
};
const explanation = (category: string, counter: string, title: string) => ({
  ...screening,
  category,
  action: 'Open HireRight Marketing Page',
  '05': definitionId(counter, '20220801'),
  control: 'Deep Link',
  leadsTo: title,
});

/** Actions in the tiles below the list of jobs. */
export const tileAnalytics = hiringAnalytics({
  showReports: {
    ...reports,
    action: 'Tile Load',
    label: 'Reports',
    '05': definitionId('2128', since, 'HRC'),
    outcome: 'Success',
  },
  openReports: {
    ...reports,
    action: 'Tile Navigation',
    label: 'Go to Reporting',
    '05': definitionId('2129', since, 'HRC'),
    leadsTo: 'Reports',
    controlText: 'Reports Tile',
  },
  showFormI9: {
    ...formI9,
    action: 'Tile Load',
    label: 'Manage Form I-9',
    '05': definitionId('2131', '20221018', 'HRC'),
  },
  openFormI9: (address: string) => ({
    ...formI9,
    action: 'Tile Navigation',
    label: 'Go to HireTech',
    '05': definitionId('2132', '20221018', 'HRC'),
    leadsTo: addressOnly(address),
  }),
  openScreening: (address: string) => ({
    ...screening,
    action: 'Open HireRight Website',
    label: 'HireRight',
    '05': definitionId('0101', '20220228'),
    control: 'Tile',
    leadsTo: addressOnly(address),
  }),
  /** Reported twice, once for hiring and once for help. */
  explainScreening: (title: string) => [
    explanation(hiringCategory, '0106', title),
    explanation('Help', '0107', title),
  ],
});
