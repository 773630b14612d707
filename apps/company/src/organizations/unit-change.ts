import {
  type StructureUnit,
  structureService,
  type UnitChange,
  type UnitRefusal,
  unitRefusals,
} from '@vandrel/company/structure';
import { type Day, today } from '@vandrel/core/day';
import { failureDataOf } from '@vandrel/framework/answers';
import { logAndSwallow, objection } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { LocaleService } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import {
  findUnits,
  labelOf,
  levelOf,
  loadStructureUnit,
  maxLevel,
  parentOf,
} from './structure-units';
import type { OrgKey } from './texts/en';

type Without<Whole, Name extends string> = Whole extends unknown ? Omit<Whole, Name> : never;
/** A change of the structure, without the members that are added when it is sent. */
export type StructureChange = Without<UnitChange, 'caid' | 'requestId'>;

/** Used instead of a unit's id for the level right below the company. */
export const topLevelId = 'top';

export interface UnitChangeForm {
  unitNumber: string;
  unitName: string;
  /** The first day of the change. For the end of a unit, its last day. */
  day: Day;
  endDate: Day;
  /** The id of the unit above, or `topLevelId`. Empty until the user has chosen one. */
  parentId: string;
  withChildren: boolean;
}

export type UnitChangeKind = Exclude<StructureChange['action'], 'REMOVE_ACTIVITY'>;

/**
 * Returns the possible changes of a unit, in the order of the menu. `isInList`: true if the unit is
 * shown in a list or tree. Only there, the user can add a unit below it, or remove it before it has
 * started.
 */
export function possibleChangesOf(
  unit: StructureUnit,
  { isInList }: { isInList: boolean },
): UnitChangeKind[] {
  const { status = 'ACTIVE' } = unit;
  if (status === 'ENDED') return ['COPY'];
  const changes: UnitChangeKind[] = ['EDIT', 'MOVE', 'COPY'];
  if (isInList && levelOf(unit) < maxLevel) changes.unshift('ADD');
  if (isInList || status === 'ACTIVE') changes.push('END');
  return changes;
}

/**
 * Returns the form for a change. `unit` is the unit to change. For a new one, it is the unit above,
 * or undefined right below the company.
 */
export const formFor = (kind: UnitChangeKind, unit?: StructureUnit): UnitChangeForm => ({
  unitNumber: kind === 'EDIT' ? (unit?.unitNumber ?? '') : '',
  unitName: kind === 'EDIT' || kind === 'COPY' ? (unit?.unitName ?? '') : '',
  day: [today(), unit?.startDate ?? ''].sort().at(-1)!,
  endDate: '',
  parentId: kind === 'COPY' ? ((unit && parentOf(unit)?.id) ?? topLevelId) : '',
  withChildren: false,
});

export function structureChangeIn(
  kind: UnitChangeKind,
  form: UnitChangeForm,
  unit?: StructureUnit,
): StructureChange {
  const { day, endDate, withChildren } = form;
  const names = { unitNumber: form.unitNumber.trim(), unitName: form.unitName.trim() };
  const parentId = form.parentId === topLevelId ? null : form.parentId;
  if (kind === 'ADD')
    return {
      action: kind,
      parentId: unit?.id ?? null,
      ...names,
      startDate: day,
      ...(endDate && { endDate }),
    };
  const organizationUnitId = unit!.id;
  if (kind === 'EDIT') return { action: kind, organizationUnitId, effectiveDate: day, ...names };
  if (kind === 'MOVE') return { action: kind, organizationUnitId, effectiveDate: day, parentId };
  if (kind === 'COPY')
    return { action: kind, organizationUnitId, parentId, ...names, startDate: day, withChildren };
  return { action: kind, organizationUnitId, effectiveDate: day };
}

/**
 * The text for each refusal, and the field at which it is shown. If the form doesn't have that
 * field, the text is shown above all fields.
 */
const refusals: Record<UnitRefusal, { text: OrgKey; field: keyof UnitChangeForm }> = {
  AFTER_PARENT_END: { text: 'entOrg.afterParentEnd', field: 'endDate' },
  BEFORE_PARENT_START: { text: 'entOrg.beforeParentStart', field: 'day' },
  NUMBER_TAKEN: { text: 'entOrg.numberTaken', field: 'unitNumber' },
  BELOW_ITSELF: { text: 'entOrg.belowItself', field: 'parentId' },
  TOO_DEEP: { text: 'entOrg.tooDeep', field: 'parentId' },
  LATER_CHANGES: { text: 'entOrg.laterChanges', field: 'day' },
  HAS_CHILDREN: { text: 'entOrg.hasChildren', field: 'day' },
  NOT_THERE: { text: 'entOrg.notThere', field: 'day' },
  HAS_COME: { text: 'entOrg.hasCome', field: 'day' },
};
const unknownRefusal = { text: 'entOrg.notChanged', field: 'parentId' } as const;

interface Refused {
  errors?: readonly {
    code?: string;
    detail?: { failedValidations?: readonly { code?: string }[] };
  }[];
}

/** Returns the codes with which the service has refused a change. Empty for other errors. */
function refusalCodesOf(error: unknown): readonly string[] {
  const { errors = [] } = failureDataOf<Refused>(error);
  const validationError = errors.find(({ code }) => code === 'ValidationErrors');
  const validations = validationError?.detail?.failedValidations ?? [];
  return validations.map(({ code = '' }) => code);
}

/** Returns the last day of the unit above. The service's refusal doesn't contain it. */
async function parentEndFor(caid: string, change: StructureChange): Promise<Day | undefined> {
  let parentId: string | null | undefined;
  if ('parentId' in change) {
    parentId = change.parentId;
  } else {
    const { unit } = await loadStructureUnit(caid, change.organizationUnitId);
    parentId = parentOf(unit)?.id;
  }
  if (!parentId) return undefined;
  const { unit: parent } = await loadStructureUnit(caid, parentId);
  return parent.endDate;
}

type AfterParentEndKey =
  | 'entOrg.afterParentEnd'
  | 'entOrg.afterParentEndParent'
  | 'entOrg.m3AfterParentEndTimelineMessage';

const refusalMessage = (code: string, messageText: string, field: keyof UnitChangeForm) => ({
  messageId: code,
  messageText,
  entityIdList: [{ entityKey: field }],
});

/** Returns the error for the user. It shows the reason for each refusal at its field. */
async function errorFor(error: unknown, caid: string, change: StructureChange): Promise<unknown> {
  const codes = refusalCodesOf(error);
  if (codes.length === 0) return error;
  const { text } = inject(LocaleService);
  const { AFTER_PARENT_END } = unitRefusals;
  const isAfterParentEnd = codes.includes(AFTER_PARENT_END);
  const parentEnd = isAfterParentEnd
    ? await parentEndFor(caid, change).catch(
        logAndSwallow('The day on which the unit above ends is not told.'),
      )
    : undefined;
  /** Returns the text with the last day of the unit above, if it is known. */
  const afterParentEndText = (key: AfterParentEndKey) =>
    parentEnd ? text(`${key}On` satisfies OrgKey, [dates.day(parentEnd)]) : text(key);

  if (change.action === 'REMOVE_ACTIVITY' && isAfterParentEnd) {
    const header: OrgKey = 'entOrg.m3AfterParentEndCaption';
    const message = afterParentEndText('entOrg.m3AfterParentEndTimelineMessage');
    return objection(new VandrelMessage(AFTER_PARENT_END, message, 'ERROR', [], header));
  }
  const messageFor = (code: string) => {
    const refusal = Object.hasOwn(refusals, code) ? refusals[code as UnitRefusal] : unknownRefusal;
    const { field } = refusal;
    if (code !== AFTER_PARENT_END) return refusalMessage(code, text(refusal.text), field);
    return change.action === 'ADD'
      ? refusalMessage(code, afterParentEndText('entOrg.afterParentEnd'), field)
      : refusalMessage(code, afterParentEndText('entOrg.afterParentEndParent'), 'parentId');
  };
  return objection(codes.map(messageFor));
}

/** Saves one change of the structure. It is stored only once, even if it is sent several times. */
export function structureChangeSave(
  caid: string,
  { isNewUnit = false } = {},
): IdempotentSave<StructureChange, StructureUnit | undefined> {
  return new IdempotentSave({
    async create(change, requestId) {
      try {
        return await structureService.change({ caid }, { caid, requestId, ...change });
      } catch (error) {
        throw await errorFor(error, caid, change);
      }
    },
    find: (change) => changedUnits(caid, change),
    isIt: isStored,
    ...(isNewUnit && { refuse: (unit) => objection('entOrg.alreadyThere', labelOf(unit)) }),
  });
}

/** Returns the unit that the change is about. For a new unit, all units with its number. */
async function changedUnits(caid: string, change: StructureChange): Promise<StructureUnit[]> {
  if (change.action === 'ADD' || change.action === 'COPY') {
    const { parentId, unitNumber: searchText, startDate: effectiveDate } = change;
    const filters = { searchText, parentId, effectiveDate };
    const paging = { page: 0, size: 50 };
    const { units } = await findUnits(caid, { filters, paging, projections: [] });
    return units;
  }
  const day = 'effectiveDate' in change ? change.effectiveDate : '';
  const { unit } = await loadStructureUnit(caid, change.organizationUnitId, day);
  return [unit];
}

/** True if the stored unit shows that the change has arrived. */
function isStored(unit: StructureUnit, change: StructureChange): boolean {
  switch (change.action) {
    case 'MOVE':
      return (parentOf(unit)?.id ?? null) === change.parentId;
    case 'END':
      return unit.endDate === change.effectiveDate;
    case 'REMOVE_ACTIVITY':
      return unit.effectivityTimeline?.every(({ id }) => id !== change.timelineId) ?? false;
    default:
      return unit.unitNumber === change.unitNumber && unit.unitName === change.unitName;
  }
}
