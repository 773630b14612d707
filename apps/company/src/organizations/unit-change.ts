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
import { deepest, findUnits, labelOf, levelOf, parentOf, structureUnitOf } from './structure-units';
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
 * Returns the possible changes of a unit, in the order of the menu. `isAmongOthers`: true if the
 * unit is shown in a list or tree. Only there, the user can add a unit below it, or remove it
 * before it has started.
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
  errors?: readonly {
    code?: string;
    detail?: { failedValidations?: readonly { code?: string }[] };
  }[];
}

/** Returns the codes with which the service has refused a change. Empty for other errors. */
function refusedFor(error: unknown): readonly string[] {
  const { errors = [] } = failureDataOf<Refused>(error);
  const found = errors.find(({ code }) => code === 'ValidationErrors');
  return found ? (found.detail?.failedValidations ?? []).map(({ code = '' }) => code) : [];
}

/** Returns the last day of the unit above. The service's refusal doesn't contain it. */
async function parentEnd(caid: string, action: StructureChange): Promise<Day | undefined> {
  const parentId =
    'parentId' in action
      ? action.parentId
      : parentOf((await structureUnitOf(caid, action.organizationUnitId)).unit)?.id;
  return parentId ? (await structureUnitOf(caid, parentId)).unit.endDate : undefined;
}

/** Returns the refusals as texts, each at its field. */
async function wordsFor(error: unknown, caid: string, action: StructureChange): Promise<unknown> {
  const codes = refusedFor(error);
  if (codes.length === 0) return error;
  const { text } = inject(LocaleService);
  const isLate = codes.includes(unitRefusals.AFTER_PARENT_END);
  const end =
    isLate &&
    (await parentEnd(caid, action).catch(
      logAndSwallow('The day on which the unit above ends is not told.'),
    ));
  const late = (key: LateKey) =>
    end ? text(`${key}On` satisfies OrgKey, [dates.day(end)]) : text(key);
  if (action.action === 'REMOVE_ACTIVITY' && isLate) {
    const header: OrgKey = 'entOrg.m3AfterParentEndCaption';
    return objection(
      new VandrelMessage(
        unitRefusals.AFTER_PARENT_END,
        late('entOrg.m3AfterParentEndTimelineMessage'),
        'ERROR',
        [],
        header,
      ),
    );
  }
  return objection(
    codes.map((code) => {
      const [key, field] = Object.hasOwn(refusals, code)
        ? refusals[code as UnitRefusal]
        : (['entOrg.notChanged', 'parentId'] as const);
      if (code !== unitRefusals.AFTER_PARENT_END)
        return { messageId: code, messageText: text(key), entityIdList: [{ entityKey: field }] };
      const isPlace = action.action !== 'ADD';
      const messageText = late(isPlace ? 'entOrg.afterParentEndParent' : 'entOrg.afterParentEnd');
      return {
        messageId: code,
        messageText,
        entityIdList: [{ entityKey: isPlace ? 'parentId' : field }],
      };
    }),
  );
}
type LateKey =
  | 'entOrg.afterParentEnd'
  | 'entOrg.afterParentEndParent'
  | 'entOrg.m3AfterParentEndTimelineMessage';

/** Saves one change of the structure. It is stored only once, even if it is sent several times. */
export function structureChangeSave(
  caid: string,
  isNew: boolean,
): IdempotentSave<StructureChange, StructureUnit | undefined> {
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
    return (await findUnits(caid, { filters, paging: { page: 0, size: 50 }, projections: [] }))
      .units;
  }
  return [
    (
      await structureUnitOf(
        caid,
        action.organizationUnitId,
        'effectiveDate' in action ? action.effectiveDate : '',
      )
    ).unit,
  ];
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
