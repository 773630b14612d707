import { type TabId, tabIds } from '@vandrel/time/admin-stage';
import type { AccessTemplate } from '@vandrel/time/records';
import { expect, test } from 'vitest';
import { stageModel } from './tabs';

const fullAccess: AccessTemplate = {
  HasFullAccess: true,
  FeatureAccessTemplateDetails: [],
  FeatureAccessTemplateDetailSettings: [],
};
const canView = (sections: string, settings = ''): AccessTemplate => ({
  HasFullAccess: false,
  FeatureAccessTemplateDetails: sections.split(' ').map((SectionType) => {
    return { SectionType, AllowView: true, AllowAdd: false, AllowEdit: false, AllowDelete: false };
  }),
  FeatureAccessTemplateDetailSettings: settings
    .split(' ')
    .map((AdditionalSettingsType) => ({ AdditionalSettingsType, IsEnabled: true })),
});
const noAccess = undefined;

const newScreens =
  'VIEWADMINTIMECARDSINQUON VIEWADMINSCHEDULESINQUON VIEWADMINTIMEOFFMANAGEMENTINQUON TIMEOFFACCRUALS ADMINUNIFICATIONTIMECARDSUMMARY';
const newAndClassic = `${newScreens} BLENDEDEXPERIENCE`;
const advancedScheduling = `${newAndClassic} ADVANCEDSCHEDULING`;

interface Options {
  offered?: readonly TabId[];
  products?: string[];
  isFromTimeCard?: boolean;
  isPhone?: boolean;
}
const modelOf = (features: string, access?: AccessTemplate, options: Options = {}) => {
  const { offered = tabIds, products = ['TOA'], isFromTimeCard, isPhone = false } = options;
  const facts = {
    features: new Set(features.split(' ')),
    access,
    products: new Set(products),
    isPhone,
  };
  return stageModel(facts, new Set(offered), isFromTimeCard);
};

const always = 'OVERVIEW:new STATUS_BOARD:new';
const withFewNewScreens = { offered: ['OVERVIEW', 'STATUS_BOARD'] } as const;

/**
 * "TIME_CARDS:classic,new" means that the tab opens with the classic screen, and can be switched to
 * the new one.
 */
test.each<
  [
    who: string,
    features: string,
    access: AccessTemplate | undefined,
    tabs: string,
    options?: Options,
  ]
>([
  ['no rights at all', newScreens, noAccess, always],
  ['full access', newScreens, fullAccess, `${always} TIME_CARDS:new TIME_OFF:new SCHEDULES:new`],
  [
    'full access, but only the overview and the status board have new screens',
    newScreens,
    fullAccess,
    always,
    withFewNewScreens,
  ],
  [
    'full access, and the classic application',
    newAndClassic,
    fullAccess,
    `${always} TIME_CARDS:classic,new TIME_OFF:new SCHEDULES:new,classic REPORTS:classic PAYROLL:classic`,
  ],
  [
    'on a phone',
    newAndClassic,
    canView('TIMECARD REPORT'),
    `${always} TIME_CARDS:new REPORTS:classic`,
    { isPhone: true },
  ],
  [
    'full access, and the classic application for all tabs with few new screens',
    newAndClassic,
    fullAccess,
    `${always} TIME_CARDS:classic SCHEDULES:classic REPORTS:classic PAYROLL:classic`,
    withFewNewScreens,
  ],
  [
    'comes back from a time card in the new screens',
    newAndClassic,
    canView('TIMECARD'),
    `${always} TIME_CARDS:new,classic`,
    { isFromTimeCard: true },
  ],
  [
    'edits time cards in the new screens',
    `${newAndClassic} ADMINUNIFICATIONTIMECARDDETAILEDIT`,
    canView('PAY_ADJUSTMENTS'),
    `${always} TIME_CARDS:new,classic`,
  ],
  [
    'has the older time card summary',
    'VIEWADMINTIMECARDSINQUON BLENDEDEXPERIENCE',
    canView('TIMECARD'),
    `${always} TIME_CARDS:classic,new`,
  ],
  [
    'has the older time card summary, without the classic application',
    'VIEWADMINTIMECARDSINQUON',
    canView('TIMECARD'),
    `${always} TIME_CARDS:new`,
  ],
  [
    'approves time cards, but can’t view them here',
    newAndClassic,
    canView('', 'TIME_CARD_APPROVALS'),
    `${always} TIME_CARDS:classic`,
  ],
  [
    'approves time cards, without the classic application',
    newScreens,
    canView('', 'TIME_CARD_APPROVALS'),
    always,
  ],
  [
    'the company has no time cards',
    'BLENDEDEXPERIENCE',
    canView('TIMECARD', 'TIME_CARD_APPROVALS'),
    always,
  ],
  ['time off is kept elsewhere', `${newScreens} TRELMANTIS`, canView('TIMEOFF_REQUEST'), always],
  [
    'time off is no longer in use',
    newScreens,
    canView('TIMEOFF_REQUEST'),
    always,
    { products: [] },
  ],
  [
    'plans with the advancedScheduling scheduler',
    advancedScheduling,
    canView('SCHEDULES_ADVANCEDSCHEDULER'),
    `${always} SCHEDULES:classic,new`,
  ],
  [
    'plans with the advanced scheduler, and the new one has all its functions',
    `${advancedScheduling} ADMINUNIFICATIONADVANCEDSCHEDULESFEATUREPARITY`,
    canView('SCHEDULES_ADVANCEDSCHEDULER'),
    `${always} SCHEDULES:new,classic`,
  ],
  ['exports only', newAndClassic, canView('EXPORT'), `${always} REPORTS:classic`],
  ['a company with time off only', `${newScreens} TIMEOFFMANAGEMENT`, fullAccess, 'TIME_OFF:new'],
])('Tabs of a user: %s', (_who, features, access, tabs, options) => {
  const model = modelOf(features, access, options);
  const shownTabs = model.tabs.map(({ id, versions }) => `${id}:${versions.filter(Boolean)}`);
  expect(shownTabs.join(' ')).toBe(tabs);
});

test('Classic pages without a tab are offered by the user’s rights, and only with the classic application', () => {
  expect(modelOf(newAndClassic, fullAccess).actions).toEqual([
    'EMPLOYEE_PROFILE',
    'CONFIGURATION',
    'AUDITTRAILS',
  ]);
  expect(modelOf(newAndClassic, canView('AUDIT_TRAILS')).actions).toEqual(['AUDITTRAILS']);
  expect(modelOf(newScreens, fullAccess).actions).toEqual([]);
});
