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
test.each<{
  who: string;
  features: string;
  access: AccessTemplate | undefined;
  tabs: string;
  options?: Options;
}>([
  { who: 'no rights at all', features: newScreens, access: noAccess, tabs: always },
  {
    who: 'full access',
    features: newScreens,
    access: fullAccess,
    tabs: `${always} TIME_CARDS:new TIME_OFF:new SCHEDULES:new`,
  },
  {
    who: 'full access, but only the overview and the status board have new screens',
    features: newScreens,
    access: fullAccess,
    tabs: always,
    options: withFewNewScreens,
  },
  {
    who: 'full access, and the classic application',
    features: newAndClassic,
    access: fullAccess,
    tabs: `${always} TIME_CARDS:classic,new TIME_OFF:new SCHEDULES:new,classic REPORTS:classic PAYROLL:classic`,
  },
  {
    who: 'on a phone',
    features: newAndClassic,
    access: canView('TIMECARD REPORT'),
    tabs: `${always} TIME_CARDS:new REPORTS:classic`,
    options: { isPhone: true },
  },
  {
    who: 'full access, and the classic application for all tabs with few new screens',
    features: newAndClassic,
    access: fullAccess,
    tabs: `${always} TIME_CARDS:classic SCHEDULES:classic REPORTS:classic PAYROLL:classic`,
    options: withFewNewScreens,
  },
  {
    who: 'comes back from a time card in the new screens',
    features: newAndClassic,
    access: canView('TIMECARD'),
    tabs: `${always} TIME_CARDS:new,classic`,
    options: { isFromTimeCard: true },
  },
  {
    who: 'edits time cards in the new screens',
    features: `${newAndClassic} ADMINUNIFICATIONTIMECARDDETAILEDIT`,
    access: canView('PAY_ADJUSTMENTS'),
    tabs: `${always} TIME_CARDS:new,classic`,
  },
  {
    who: 'has the older time card summary',
    features: 'VIEWADMINTIMECARDSINQUON BLENDEDEXPERIENCE',
    access: canView('TIMECARD'),
    tabs: `${always} TIME_CARDS:classic,new`,
  },
  {
    who: 'has the older time card summary, without the classic application',
    features: 'VIEWADMINTIMECARDSINQUON',
    access: canView('TIMECARD'),
    tabs: `${always} TIME_CARDS:new`,
  },
  {
    who: 'approves time cards, but can’t view them here',
    features: newAndClassic,
    access: canView('', 'TIME_CARD_APPROVALS'),
    tabs: `${always} TIME_CARDS:classic`,
  },
  {
    who: 'approves time cards, without the classic application',
    features: newScreens,
    access: canView('', 'TIME_CARD_APPROVALS'),
    tabs: always,
  },
  {
    who: 'the company has no time cards',
    features: 'BLENDEDEXPERIENCE',
    access: canView('TIMECARD', 'TIME_CARD_APPROVALS'),
    tabs: always,
  },
  {
    who: 'time off is kept elsewhere',
    features: `${newScreens} TRELMANTIS`,
    access: canView('TIMEOFF_REQUEST'),
    tabs: always,
  },
  {
    who: 'time off is no longer in use',
    features: newScreens,
    access: canView('TIMEOFF_REQUEST'),
    tabs: always,
    options: { products: [] },
  },
  {
    who: 'plans with the advancedScheduling scheduler',
    features: advancedScheduling,
    access: canView('SCHEDULES_ADVANCEDSCHEDULER'),
    tabs: `${always} SCHEDULES:classic,new`,
  },
  {
    who: 'plans with the advanced scheduler, and the new one has all its functions',
    features: `${advancedScheduling} ADMINUNIFICATIONADVANCEDSCHEDULESFEATUREPARITY`,
    access: canView('SCHEDULES_ADVANCEDSCHEDULER'),
    tabs: `${always} SCHEDULES:new,classic`,
  },
  {
    who: 'exports only',
    features: newAndClassic,
    access: canView('EXPORT'),
    tabs: `${always} REPORTS:classic`,
  },
  {
    who: 'a company with time off only',
    features: `${newScreens} TIMEOFFMANAGEMENT`,
    access: fullAccess,
    tabs: 'TIME_OFF:new',
  },
])('Tabs of a user: $who', ({ features, access, tabs, options }) => {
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
