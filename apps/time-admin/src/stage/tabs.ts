import { type TabId, tabIds } from '@vandrel/time/admin-stage';
import type { ClassicPage } from '@vandrel/time/classic';
import type { AccessSection, CustomerFeature } from '@vandrel/time/codes';
import type { AccessTemplate } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';

/** Our own screen, or the classic application's. */
export type Face = 'new' | 'classic';

export interface StageTab {
  id: TabId;
  /** The one that opens, and the one that can be chosen instead. */
  faces: readonly [Face, Face?];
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

const none: readonly Face[] = [];
const startingWith = (first: Face): readonly Face[] => (first === 'new' ? ['new', 'classic'] : ['classic', 'new']);

/** Which tabs somebody sees, and what in them. `offered`: those that have a screen of ours; `isFromTimeCard`: back from one in the new screens. */
export function stageModel(facts: StageFacts, offered: ReadonlySet<TabId>, isFromTimeCard = false): StageModel {
  const { features, access, products, isPhone } = facts;
  const rights = rightsIn(access);
  const has = (feature: CustomerFeature) => features.has(feature);
  const mayView = (...sections: AccessSection[]) => sections.some((code) => rights.section(code).view);
  const isTimeOffOnly = has('TIMEOFFMANAGEMENT');
  const isBlended = has('BLENDEDEXPERIENCE');

  const timeCards = () => {
    if (isTimeOffOnly || !has('VIEWADMINTIMECARDSINQUON')) return none;
    if (mayView('TIMECARD', 'PAY_ADJUSTMENTS'))
      return startingWith(isFromTimeCard || has('ADMINUNIFICATIONTIMECARDDETAILEDIT') ? 'new' : 'classic');
    // Whoever may approve them but not see them here does so there.
    return rights.setting('TIME_CARD_APPROVALS') ? (['classic'] as const) : none;
  };
  const schedules = () => {
    if (isTimeOffOnly) return none;
    const isAdvanced = isBlended && has('ADVANCEDSCHEDULING');
    if (isAdvanced && mayView('SCHEDULES_ADVANCEDSCHEDULER', 'SCHEDULES_ADVANCEDSCHEDULETEMPLATE'))
      return startingWith(has('ADMINUNIFICATIONADVANCEDSCHEDULESFEATUREPARITY') ? 'new' : 'classic');
    return has('VIEWADMINSCHEDULESINQUON') && mayView('SCHEDULES_VISUALSCHEDULER') ? startingWith('new') : none;
  };
  const hasTimeOff =
    !has('TRELMANTIS') &&
    products.has('TOA') &&
    has('TIMEOFFACCRUALS') &&
    has('VIEWADMINTIMEOFFMANAGEMENTINQUON') &&
    mayView('TIMEOFF_REQUEST');

  const faces: Record<TabId, readonly Face[]> = {
    OVERVIEW: isTimeOffOnly ? none : ['new'],
    STATUS_BOARD: isTimeOffOnly ? none : ['new'],
    TIME_CARDS: timeCards(),
    TIME_OFF: hasTimeOff ? ['new'] : none,
    SCHEDULES: schedules(),
    REPORTS: mayView('REPORT', 'EXPORT') ? ['classic'] : none,
    PAYROLL: mayView('PAYROLL') ? ['classic'] : none,
  };
  const shownIn = (id: TabId) => {
    const found = faces[id].filter((face) => (face === 'new' ? offered.has(id) : isBlended));
    // No classic page is made for phones: there it only says so, where nothing else can be shown.
    return isPhone && found.includes('new') ? (['new'] as const) : found;
  };
  const sections = { EMPLOYEE_PROFILE: 'EMPLOYEES', CONFIGURATION: 'CONFIGURATION', AUDITTRAILS: 'AUDIT_TRAILS' } as const;
  return {
    tabs: tabIds.flatMap((id) => {
      const [first, second] = shownIn(id);
      return first ? [{ id, faces: [first, second] as const }] : [];
    }),
    actions: (Object.keys(sections) as ClassicAction[]).filter((page) => isBlended && mayView(sections[page])),
  };
}
