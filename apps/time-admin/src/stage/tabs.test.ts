import { type TabId, tabIds } from '@vandrel/time/admin-stage';
import type { AccessTemplate } from '@vandrel/time/records';
import { expect, test } from 'vitest';
import { stageModel } from './tabs';

const everything: AccessTemplate = {
  HasFullAccess: true,
  FeatureAccessTemplateDetails: [],
  FeatureAccessTemplateDetailSettings: [],
};
const may = (sections: string, settings = ''): AccessTemplate => ({
  HasFullAccess: false,
  FeatureAccessTemplateDetails: sections.split(' ').map((SectionType) => {
    return { SectionType, AllowView: true, AllowAdd: false, AllowEdit: false, AllowDelete: false };
  }),
  FeatureAccessTemplateDetailSettings: settings
    .split(' ')
    .map((AdditionalSettingsType) => ({ AdditionalSettingsType, IsEnabled: true })),
});
const nothing = undefined;

const usual =
  'VIEWADMINTIMECARDSINQUON VIEWADMINSCHEDULESINQUON VIEWADMINTIMEOFFMANAGEMENTINQUON TIMEOFFACCRUALS ADMINUNIFICATIONTIMECARDSUMMARY';
const blended = `${usual} BLENDEDEXPERIENCE`;
const advanced = `${blended} ADVANCEDSCHEDULING`;

interface More {
  offered?: readonly TabId[];
  products?: string[];
  isFromTimeCard?: boolean;
  isPhone?: boolean;
}
const modelOf = (features: string, access?: AccessTemplate, more: More = {}) => {
  const { offered = tabIds, products = ['TOA'], isFromTimeCard, isPhone = false } = more;
  const facts = {
    features: new Set(features.split(' ')),
    access,
    products: new Set(products),
    isPhone,
  };
  return stageModel(facts, new Set(offered), isFromTimeCard);
};

const first = 'OVERVIEW:new STATUS_BOARD:new';
const soFar = { offered: ['OVERVIEW', 'STATUS_BOARD'] } as const;

/**
 * "TIME_CARDS:classic,new" means that the tab opens with the classic screen, and can be switched to
 * the new one.
 */
test.each<
  [who: string, features: string, access: AccessTemplate | undefined, tabs: string, more?: More]
>([
  ['no rights at all', usual, nothing, first],
  ['full access', usual, everything, `${first} TIME_CARDS:new TIME_OFF:new SCHEDULES:new`],
  ['full access, to what there is so far', usual, everything, first, soFar],
  [
    'full access, and the classic application',
    blended,
    everything,
    `${first} TIME_CARDS:classic,new TIME_OFF:new SCHEDULES:new,classic REPORTS:classic PAYROLL:classic`,
  ],
  [
    'on a phone',
    blended,
    may('TIMECARD REPORT'),
    `${first} TIME_CARDS:new REPORTS:classic`,
    { isPhone: true },
  ],
  [
    'both, so far',
    blended,
    everything,
    `${first} TIME_CARDS:classic SCHEDULES:classic REPORTS:classic PAYROLL:classic`,
    soFar,
  ],
  [
    'back from a time card of ours',
    blended,
    may('TIMECARD'),
    `${first} TIME_CARDS:new,classic`,
    { isFromTimeCard: true },
  ],
  [
    'edits in ours',
    `${blended} ADMINUNIFICATIONTIMECARDDETAILEDIT`,
    may('PAY_ADJUSTMENTS'),
    `${first} TIME_CARDS:new,classic`,
  ],
  [
    'has the older summary',
    'VIEWADMINTIMECARDSINQUON BLENDEDEXPERIENCE',
    may('TIMECARD'),
    `${first} TIME_CARDS:classic,new`,
  ],
  [
    'the same without the classic application',
    'VIEWADMINTIMECARDSINQUON',
    may('TIMECARD'),
    `${first} TIME_CARDS:new`,
  ],
  [
    'approves time cards, and sees none',
    blended,
    may('', 'TIME_CARD_APPROVALS'),
    `${first} TIME_CARDS:classic`,
  ],
  ['the same without the classic application', usual, may('', 'TIME_CARD_APPROVALS'), first],
  [
    'no time cards in this company',
    'BLENDEDEXPERIENCE',
    may('TIMECARD', 'TIME_CARD_APPROVALS'),
    first,
  ],
  ['time off is kept elsewhere', `${usual} TRELMANTIS`, may('TIMEOFF_REQUEST'), first],
  ['time off is no longer in use', usual, may('TIMEOFF_REQUEST'), first, { products: [] }],
  [
    'plans with the advanced scheduler',
    advanced,
    may('SCHEDULES_ADVANCEDSCHEDULER'),
    `${first} SCHEDULES:classic,new`,
  ],
  [
    'the same where ours can do as much',
    `${advanced} ADMINUNIFICATIONADVANCEDSCHEDULESFEATUREPARITY`,
    may('SCHEDULES_ADVANCEDSCHEDULER'),
    `${first} SCHEDULES:new,classic`,
  ],
  ['exports only', blended, may('EXPORT'), `${first} REPORTS:classic`],
  ['a company with time off only', `${usual} TIMEOFFMANAGEMENT`, everything, 'TIME_OFF:new'],
])('%s', (_who, features, access, tabs, more) => {
  const { tabs: found } = modelOf(features, access, more);
  expect(found.map(({ id, versions }) => `${id}:${versions.filter(Boolean)}`).join(' ')).toBe(tabs);
});

test('Classic pages without a tab are offered by the user’s rights, and only with the classic application', () => {
  expect(modelOf(blended, everything).actions).toEqual([
    'EMPLOYEE_PROFILE',
    'CONFIGURATION',
    'AUDITTRAILS',
  ]);
  expect(modelOf(blended, may('AUDIT_TRAILS')).actions).toEqual(['AUDITTRAILS']);
  expect(modelOf(usual, everything).actions).toEqual([]);
});
