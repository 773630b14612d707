import { type StructureUnit, structureService, type UnitChange, type UnitRefusal, unitRefusals } from '@vandrel/company/structure';
import { type Day, today } from '@vandrel/core/day';
import { failureDataOf } from '@vandrel/framework/answers';
import { logAndSwallow, objection } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { LocaleService } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { deepest, findUnits, labelOf, levelOf, parentOf, structureUnitOf } from './structure-units';
import type { OrgKey } from './texts/en';

type Without<Whole, Name extends string> = Whole extends unknown ? Omit<Whole, Name> : never;
/** What changes, whoever sends it. */
export type StructureChange = Without<UnitChange, 'caid' | 'requestId'>;

/** In place of a unit: right below the company. */
export const topLevelId = 'top';

export interface UnitChangeForm {
  unitNumber: string;
  unitName: string;
  /** From which the change counts; of an end, the last one. */
  day: Day;
  endDate: Day;
  /** The id of the unit that it is to report to, or `topLevelId`; empty until somebody has chosen one. */
  parentId: string;
  withChildren: boolean;
}

export type UnitChangeKind = Exclude<StructureChange['action'], 'REMOVE_ACTIVITY'>;

/**
 * What can be changed of a unit, in this order. Where it stands among others, it can have one below it, and be ended before it has begun.
 */
export function possibleChangesOf(unit: StructureUnit, isAmongOthers: boolean): UnitChangeKind[] {
  const { status = 'ACTIVE' } = unit;
  if (status === 'ENDED') return ['COPY'];
  return [
    ...(isAmongOthers && levelOf(unit) < deepest ? (['ADD'] as const) : []),
    ...(['EDIT', 'MOVE', 'COPY'] as const),
    ...(isAmongOthers || status === 'ACTIVE' ? (['END'] as const) : []),
  ];
}

/** What somebody changes: a unit, or for a new one the unit above it; none for one right below the company. */
export const formFor = (kind: UnitChangeKind, unit?: StructureUnit): UnitChangeForm => ({
  unitNumber: kind === 'EDIT' ? (unit?.unitNumber ?? '') : '',
  unitName: kind === 'EDIT' || kind === 'COPY' ? (unit?.unitName ?? '') : '',
  day: [today(), unit?.startDate ?? ''].sort().at(-1)!,
  endDate: '',
  parentId: kind === 'COPY' ? ((unit && parentOf(unit)?.id) ?? topLevelId) : '',
  withChildren: false,
});

export function structureChangeIn(kind: UnitChangeKind, form: UnitChangeForm, unit?: StructureUnit): StructureChange {
  const { day, endDate, withChildren } = form;
  const names = { unitNumber: form.unitNumber.trim(), unitName: form.unitName.trim() };
  const parentId = form.parentId === topLevelId ? null : form.parentId;
  if (kind === 'ADD') return { action: kind, parentId: unit?.id ?? null, ...names, startDate: day, ...(endDate && { endDate }) };
  const organizationUnitId = unit!.id;
  if (kind === 'EDIT') return { action: kind, organizationUnitId, effectiveDate: day, ...names };
  if (kind === 'MOVE') return { action: kind, organizationUnitId, effectiveDate: day, parentId };
  if (kind === 'COPY') return { action: kind, organizationUnitId, parentId, ...names, startDate: day, withChildren };
  return { action: kind, organizationUnitId, effectiveDate: day };
}

/** What to enter instead, and in which field. Where the form has no such field, it stands above them. */
const refusals: Record<UnitRefusal, readonly [text: OrgKey, field: keyof UnitChangeForm]> = {
  AFTER_PARENT_END: ['entOrg.afterParentEnd', 'endDate'],
  BEFORE_PARENT_START: ['entOrg.beforeParentStart', 'day'],
  NUMBER_TAKEN: ['entOrg.numberTaken', 'unitNumber'],
  BELOW_ITSELF: ['entOrg.belowItself', 'parentId'],
  TOO_DEEP: ['entOrg.tooDeep', 'parentId'],
  LATER_CHANGES: ['entOrg.laterChanges', 'day'],
  HAS_CHILDREN: ['entOrg.hasChildren', 'day'],
  NOT_THERE: ['entOrg.notThere', 'day'],
  HAS_COME: ['entOrg.hasCome', 'day'],
};
interface Refused {
  errors?: readonly { code?: string; detail?: { failedValidations?: readonly { code?: string }[] } }[];
}

/** The codes for which the service has refused a change. None where something else went wrong. */
function refusedFor(error: unknown): readonly string[] {
  const { errors = [] } = failureDataOf<Refused>(error);
  const found = errors.find(({ code }) => code === 'ValidationErrors');
  return found ? (found.detail?.failedValidations ?? []).map(({ code = '' }) => code) : [];
}

/** The last day of the unit above, which the refusal doesn’t tell. */
async function parentEnd(caid: string, action: StructureChange): Promise<Day | undefined> {
  const parentId = 'parentId' in action ? action.parentId : parentOf((await structureUnitOf(caid, action.organizationUnitId)).unit)?.id;
  return parentId ? (await structureUnitOf(caid, parentId)).unit.endDate : undefined;
}

/** The same in words, each at its field. */
async function wordsFor(error: unknown, caid: string, action: StructureChange): Promise<unknown> {
  const codes = refusedFor(error);
  if (codes.length === 0) return error;
  const { text } = inject(LocaleService);
  const isLate = codes.includes(unitRefusals.AFTER_PARENT_END);
  const end = isLate && (await parentEnd(caid, action).catch(logAndSwallow('The day on which the unit above ends is not told.')));
  const late = (key: LateKey) => (end ? text(`${key}On` satisfies OrgKey, [dates.day(end)]) : text(key));
  if (action.action === 'REMOVE_ACTIVITY' && isLate) {
    const header: OrgKey = 'entOrg.m3AfterParentEndCaption';
    return objection(
      new VandrelMessage(unitRefusals.AFTER_PARENT_END, late('entOrg.m3AfterParentEndTimelineMessage'), 'ERROR', [], header),
    );
  }
  return objection(
    codes.map((code) => {
      const [key, field] = Object.hasOwn(refusals, code) ? refusals[code as UnitRefusal] : (['entOrg.notChanged', 'parentId'] as const);
      if (code !== unitRefusals.AFTER_PARENT_END) return { messageId: code, messageText: text(key), entityIdList: [{ entityKey: field }] };
      const isPlace = action.action !== 'ADD';
      const messageText = late(isPlace ? 'entOrg.afterParentEndParent' : 'entOrg.afterParentEnd');
      return { messageId: code, messageText, entityIdList: [{ entityKey: isPlace ? 'parentId' : field }] };
    }),
  );
}
type LateKey = 'entOrg.afterParentEnd' | 'entOrg.afterParentEndParent' | 'entOrg.m3AfterParentEndTimelineMessage';

/** One change of the structure, which is there once, however often it has to be sent. */
export function structureChangeSave(caid: string, isNew: boolean): IdempotentSave<StructureChange, StructureUnit | undefined> {
  return new IdempotentSave({
    async create(action, requestId) {
      try {
        return await structureService.change({ caid }, { caid, requestId, ...action });
      } catch (error) {
        throw await wordsFor(error, caid, action);
      }
    },
    find: (action) => concerned(caid, action),
    isIt: hasArrived,
    ...(isNew && { refuse: (unit) => objection('entOrg.alreadyThere', labelOf(unit)) }),
  });
}

async function concerned(caid: string, action: StructureChange): Promise<StructureUnit[]> {
  if (action.action === 'ADD' || action.action === 'COPY') {
    const { parentId, unitNumber: searchText, startDate: effectiveDate } = action;
    const filters = { searchText, parentId, effectiveDate };
    return (await findUnits(caid, { filters, paging: { page: 0, size: 50 }, projections: [] })).units;
  }
  return [(await structureUnitOf(caid, action.organizationUnitId, 'effectiveDate' in action ? action.effectiveDate : '')).unit];
}

function hasArrived(unit: StructureUnit, action: StructureChange): boolean {
  switch (action.action) {
    case 'MOVE':
      return (parentOf(unit)?.id ?? null) === action.parentId;
    case 'END':
      return unit.endDate === action.effectiveDate;
    case 'REMOVE_ACTIVITY':
      return unit.effectivityTimeline?.every(({ id }) => id !== action.timelineId) ?? false;
    default:
      return unit.unitNumber === action.unitNumber && unit.unitName === action.unitName;
  }
}
