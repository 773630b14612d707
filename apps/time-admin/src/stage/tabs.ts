import { type TabId, tabIds } from '@vandrel/time/admin-stage';
import type { ClassicPage } from '@vandrel/time/classic';
import type { AccessSection, CustomerFeature } from '@vandrel/time/codes';
import type { AccessTemplate } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';

/** Our own screen, or the classic application's. */
export type TabVersion = 'new' | 'classic';

export interface StageTab {
  id: TabId;
  /** The one that opens, and the one that can be chosen instead. */
  versions: readonly [TabVersion, TabVersion?];
}

export type ClassicAction = Extract<ClassicPage, 'EMPLOYEE_PROFILE' | 'CONFIGURATION' | 'AUDITTRAILS'>;

/** What decides it. */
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
const startingWith = (first: TabVersion): readonly TabVersion[] => (first === 'new' ? ['new', 'classic'] : ['classic', 'new']);

/** Which tabs somebody sees, and what in them. `offered`: those that have a screen of ours; `isFromTimeCard`: back from one in the new screens. */
export function stageModel(facts: StageFacts, offered: ReadonlySet<TabId>, isFromTimeCard = false): StageModel {
  const { features, access, products, isPhone } = facts;
  const rights = rightsIn(access);
  const has = (feature: CustomerFeature) => features.has(feature);
  const canView = (...sections: AccessSection[]) => sections.some((code) => rights.section(code).view);
  const isTimeOffOnly = has('TIMEOFFMANAGEMENT');
  const isBlended = has('BLENDEDEXPERIENCE');

  const timeCards = () => {
    if (isTimeOffOnly || !has('VIEWADMINTIMECARDSINQUON')) return none;
    if (canView('TIMECARD', 'PAY_ADJUSTMENTS'))
      return startingWith(isFromTimeCard || has('ADMINUNIFICATIONTIMECARDDETAILEDIT') ? 'new' : 'classic');
    // Whoever may approve them but not see them here does so there.
    return rights.setting('TIME_CARD_APPROVALS') ? (['classic'] as const) : none;
  };
  const schedules = () => {
    if (isTimeOffOnly) return none;
    const isAdvanced = isBlended && has('ADVANCEDSCHEDULING');
    if (isAdvanced && canView('SCHEDULES_ADVANCEDSCHEDULER', 'SCHEDULES_ADVANCEDSCHEDULETEMPLATE'))
      return startingWith(has('ADMINUNIFICATIONADVANCEDSCHEDULESFEATUREPARITY') ? 'new' : 'classic');
    return has('VIEWADMINSCHEDULESINQUON') && canView('SCHEDULES_VISUALSCHEDULER') ? startingWith('new') : none;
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
  const shownIn = (id: TabId) => {
    const found = versions[id].filter((version) => (version === 'new' ? offered.has(id) : isBlended));
    // No classic page is made for phones: there it only says so, where nothing else can be shown.
    return isPhone && found.includes('new') ? (['new'] as const) : found;
  };
  const sections = { EMPLOYEE_PROFILE: 'EMPLOYEES', CONFIGURATION: 'CONFIGURATION', AUDITTRAILS: 'AUDIT_TRAILS' } as const;
  return {
    tabs: tabIds.flatMap((id) => {
      const [first, second] = shownIn(id);
      return first ? [{ id, versions: [first, second] as const }] : [];
    }),
    actions: (Object.keys(sections) as ClassicAction[]).filter((page) => isBlended && canView(sections[page])),
  };
}
