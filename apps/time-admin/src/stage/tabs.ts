import { type TabId, tabIds } from '@vandrel/time/admin-stage';
import type { ClassicPage } from '@vandrel/time/classic';
import type { AccessSection, CustomerFeature } from '@vandrel/time/codes';
import type { AccessTemplate } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';

/** The new screen of a tab, or its page in the classic application. */
export type TabVersion = 'new' | 'classic';

export interface StageTab {
  id: TabId;
  /** The version that opens first, and the one that the user can switch to. */
  versions: readonly [TabVersion, TabVersion?];
}

export type ClassicAction = Extract<
  ClassicPage,
  'EMPLOYEE_PROFILE' | 'CONFIGURATION' | 'AUDITTRAILS'
>;

/** What decides which tabs a user sees. */
export interface StageFacts {
  /** Customer features that are switched on. */
  features: ReadonlySet<string>;
  access: AccessTemplate | undefined;
  /** Codes of the company's products that are in use. */
  products: ReadonlySet<string>;
  isPhone: boolean;
}

export interface StageModel {
  tabs: readonly StageTab[];
  /** Pages of the classic application that have no tab. */
  actions: readonly ClassicAction[];
}

const none: readonly TabVersion[] = [];
const startingWith = (first: TabVersion): readonly TabVersion[] =>
  first === 'new' ? ['new', 'classic'] : ['classic', 'new'];

/**
 * Returns the tabs that the user sees, and their versions. `isFromTimeCard` is true if the user comes
 * back from a time card in the new screens.
 */
export function stageModel(
  facts: StageFacts,
  tabsWithNewScreen: ReadonlySet<TabId>,
  isFromTimeCard = false,
): StageModel {
  const { features, access, products, isPhone } = facts;
  const rights = rightsIn(access);
  const has = (feature: CustomerFeature) => features.has(feature);
  const canView = (...sections: AccessSection[]) =>
    sections.some((code) => rights.section(code).view);
  const isTimeOffOnly = has('TIMEOFFMANAGEMENT');
  const isBlended = has('BLENDEDEXPERIENCE');

  const timeCards = () => {
    if (isTimeOffOnly || !has('VIEWADMINTIMECARDSINQUON')) return none;
    const opensNew = isFromTimeCard || has('ADMINUNIFICATIONTIMECARDDETAILEDIT');
    if (canView('TIMECARD', 'PAY_ADJUSTMENTS')) return startingWith(opensNew ? 'new' : 'classic');
    // Users who may approve time cards but not view them here use the classic page.
    return rights.setting('TIME_CARD_APPROVALS') ? (['classic'] as const) : none;
  };
  const schedules = () => {
    if (isTimeOffOnly) return none;
    const isAdvanced = isBlended && has('ADVANCEDSCHEDULING');
    const opensNew = has('ADMINUNIFICATIONADVANCEDSCHEDULESFEATUREPARITY');
    if (isAdvanced && canView('SCHEDULES_ADVANCEDSCHEDULER', 'SCHEDULES_ADVANCEDSCHEDULETEMPLATE'))
      return startingWith(opensNew ? 'new' : 'classic');
    const canSchedule = has('VIEWADMINSCHEDULESINQUON') && canView('SCHEDULES_VISUALSCHEDULER');
    return canSchedule ? startingWith('new') : none;
  };
  const hasTimeOff =
    !has('TRELMANTIS') &&
    products.has('TOA') &&
    has('TIMEOFFACCRUALS') &&
    has('VIEWADMINTIMEOFFMANAGEMENTINQUON') &&
    canView('TIMEOFF_REQUEST');

  const versions: Record<TabId, readonly TabVersion[]> = {
    OVERVIEW: isTimeOffOnly ? none : ['new'],
    STATUS_BOARD: isTimeOffOnly ? none : ['new'],
    TIME_CARDS: timeCards(),
    TIME_OFF: hasTimeOff ? ['new'] : none,
    SCHEDULES: schedules(),
    REPORTS: canView('REPORT', 'EXPORT') ? ['classic'] : none,
    PAYROLL: canView('PAYROLL') ? ['classic'] : none,
  };
  const availableVersions = (id: TabId) => {
    const available = versions[id].filter((version) =>
      version === 'new' ? tabsWithNewScreen.has(id) : isBlended,
    );
    // Classic pages don't work on phones, and only show a message there. So they are left out if
    // there is a new screen.
    return isPhone && available.includes('new') ? (['new'] as const) : available;
  };
  const actionSections = {
    EMPLOYEE_PROFILE: 'EMPLOYEES',
    CONFIGURATION: 'CONFIGURATION',
    AUDITTRAILS: 'AUDIT_TRAILS',
  } as const;
  return {
    tabs: tabIds.flatMap((id) => {
      const [first, second] = availableVersions(id);
      return first ? [{ id, versions: [first, second] as const }] : [];
    }),
    actions: (Object.keys(actionSections) as ClassicAction[]).filter(
      (page) => isBlended && canView(actionSections[page]),
    ),
  };
}
