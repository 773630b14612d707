import type { Person } from '@vandrel/sandbox/world';
import { batchModifierTypes, unassigned } from '../../src/codes/codes';
import type {
  BatchModifier,
  ManyPeopleOperations,
  ModifierDetail,
} from '../../src/many-people/records';
import type { WorkDetails } from '../../src/records/records';
import type { TimeBook } from '../book';
import { type Localized, type RequestContext, refuseBecause } from '../handlers';
import { userIdOf } from '../schedules/usual';
import type { CardChange } from '../time-cards/change';
import { appliedModifiersOf, availableModifiers } from '../time-cards/modifiers';
import { canHavePoints, enteredPointsOf, pointsHandlers } from '../time-cards/points';
import { differentials, differentialsByEntry } from '../time-cards/shift-differentials';
import { type CardEntry, entriesOf, type WorkedDay } from '../time-cards/worked-stretches';
import { timeOfDay } from '../wall-clock';

export type ModifiersParams = ManyPeopleOperations['ADMIN.BATCHACTION.MANAGE_MODIFIERS']['params'];

const {
  OVERRIDE_SHIFT_PAY_RATE,
  OVERRIDE_SLICE_PAY_RATE,
  MODIFIERSTYPE_EXCUSE: EXCUSE,
  MODIFIERSTYPE_ADDPOINTS: ADD_POINTS,
  MODIFIERSTYPE_MODIFYPOINTS: MODIFY_POINTS,
  MODIFIERSTYPE_APPLYSHIFTDIFFERENTIAL: APPLY,
  MODIFIERSTYPE_CANCELSHIFTDIFFERENTIAL: CANCEL,
  MODIFIERSTYPE_OVERRIDE_SHIFT_DIFFERENTIAL_MODIFIER: OVERRIDE,
} = batchModifierTypes;
/** Modifiers that can only be applied to many entries at once. */
const batchModifiers: readonly { id: number; type: number; name: Localized }[] = [
  { id: 4, type: ADD_POINTS, name: { en: 'Add points', es: 'Agregar puntos' } },
  { id: 5, type: MODIFY_POINTS, name: { en: 'Change points', es: 'Cambiar puntos' } },
  {
    id: 6,
    type: APPLY,
    name: { en: 'Pay a shift differential', es: 'Pagar un diferencial de turno' },
  },
  {
    id: 7,
    type: CANCEL,
    name: { en: 'Don’t pay a shift differential', es: 'No pagar diferencial de turno' },
  },
  {
    id: 8,
    type: OVERRIDE,
    name: { en: 'Pay a different shift differential', es: 'Pagar otro diferencial de turno' },
  },
];
export const modifiersForMany = (context: RequestContext): BatchModifier[] => [
  ...availableModifiers(context).map(({ ModifierID, ModifierName, ModifierType }) => ({
    ModifierID,
    ModifierName,
    ModifierType,
  })),
  ...batchModifiers.map(({ id, type, name }) => ({
    ModifierID: id,
    ModifierName: name[context.language],
    ModifierType: type,
  })),
];

const texts = {
  none: { en: 'Choose a modifier.', es: 'Elija un modificador.' },
  unknown: { en: 'This modifier no longer exists.', es: 'Este modificador ya no existe.' },
  rate: { en: 'Enter the different pay rate.', es: 'Ingrese la otra tarifa de pago.' },
  differential: {
    en: 'Choose a shift differential and its times.',
    es: 'Elija un diferencial de turno y sus horas.',
  },
  points: {
    en: 'Choose a rule group that’s in effect on all of these days, and up to 99 points.',
    es: 'Elija un grupo de reglas vigente en todos esos días y hasta 99 puntos.',
  },
  noPoints: {
    en: 'They have no such points on these days.',
    es: 'No tiene esos puntos en esos días.',
  },
} as const;
const isRate = (type: number) =>
  type === OVERRIDE_SHIFT_PAY_RATE || type === OVERRIDE_SLICE_PAY_RATE;
const isDifferential = (type: number) => type === APPLY || type === CANCEL || type === OVERRIDE;

interface ChosenModifier extends ModifierDetail {
  type: number;
}
export function chosenModifiersOf(
  context: RequestContext,
  { ModifiersDetailsList: details, OverridenPayRate, ActionType }: ModifiersParams,
): ChosenModifier[] {
  if (details.length === 0) refuseBecause(context, texts.none);
  const typesById = new Map(
    modifiersForMany(context).map(({ ModifierID, ModifierType }) => [ModifierID, ModifierType]),
  );
  const chosenModifiers = details.map((one) => ({
    ...one,
    type: typesById.get(one.ModifierID) ?? refuseBecause(context, texts.unknown),
  }));
  if (ActionType === 'REMOVE_MODIFIERS') return chosenModifiers;
  if (chosenModifiers.some(({ type }) => isRate(type)) && !(Number(OverridenPayRate) > 0))
    refuseBecause(context, texts.rate);
  const isComplete = ({ ModifierParam1, ModifierDateTime1, ModifierDateTime2 }: ChosenModifier) =>
    differentials.some(({ id }) => id === ModifierParam1) && ModifierDateTime1 && ModifierDateTime2;
  const paidDifferentials = chosenModifiers.filter(
    ({ type }) => type === APPLY || type === OVERRIDE,
  );
  if (!paidDifferentials.every(isComplete)) refuseBecause(context, texts.differential);
  return chosenModifiers;
}

/** Returns where the entries will be booked. 0 keeps a level as it is. */
export function requestedPlace(
  params: ModifiersParams,
  person: Person,
  { book }: RequestContext,
): WorkDetails {
  if (params.UseHomeLaborLevels) return book.laborLevels.defaultPlaceOf(person);
  const unit = params.LaborLevelIds.findLast((id) => Number(id) > 0);
  return {
    LaborLevelDetailID: Number(unit ?? 0),
    JobCostingDetailID: Number(params.LLDetailIDJC),
    LaborDistributionDetailID: Number(params.LLDetailIDLD),
  };
}
export const isPlaceChosen = (place: WorkDetails) =>
  Object.values(place).some((id) => id > 0 || id === unassigned);

interface WorkEntry {
  day: WorkedDay;
  entry: CardEntry;
}
/** Changes the pay rates and excuses of entries. These are a part of the time card. */
function changeEntryModifiers(
  book: TimeBook,
  work: readonly WorkEntry[],
  params: ModifiersParams,
  chosenModifiers: readonly ChosenModifier[],
  card: CardChange,
): void {
  const chosenForEntries = chosenModifiers.filter(({ type }) => isRate(type) || type === EXCUSE);
  if (chosenForEntries.length === 0) return;
  const isApplied = params.ActionType === 'APPLY_MODIFIERS';
  const addedModifiers = chosenForEntries.map(({ ModifierID, type }) => ({
    ModifierID,
    ...(isRate(type) && { OverridenPayRate: params.OverridenPayRate }),
  }));
  const chosenIds = new Set(chosenModifiers.map(({ ModifierID }) => ModifierID));
  for (const { day, entry } of work) {
    const otherModifiers = appliedModifiersOf(book, entry.id).filter(
      ({ ModifierID }) => !chosenIds.has(ModifierID),
    );
    card.applyModifiers(
      { day, entries: [entry] },
      isApplied ? [...otherModifiers, ...addedModifiers] : otherModifiers,
    );
  }
}

/** Pays shift differentials for entries, or stops paying them. */
function changeDifferentials(
  book: TimeBook,
  work: readonly WorkEntry[],
  { type, ModifierParam1: id = 0, ModifierDateTime1, ModifierDateTime2 }: ChosenModifier,
  isApplied: boolean,
): void {
  const addedDifferentials =
    isApplied && type !== CANCEL
      ? [{ id, from: timeOfDay(ModifierDateTime1), to: timeOfDay(ModifierDateTime2) }]
      : [];
  for (const { entry } of work) {
    const differentialsBefore = differentialsByEntry(book).get(entry.id) ?? [];
    // An override replaces all others. Without an id, all are replaced as well.
    const otherDifferentials =
      type === OVERRIDE || id <= 0 ? [] : differentialsBefore.filter((one) => one.id !== id);
    differentialsByEntry(book).set(entry.id, [...otherDifferentials, ...addedDifferentials]);
  }
}

/**
 * Changes the card, and returns a function for the remaining changes. Call that after the card was
 * saved, as the service may still refuse it.
 */
export function changeModifiers(
  context: RequestContext,
  person: Person,
  days: readonly WorkedDay[],
  params: ModifiersParams,
  chosenModifiers: readonly ChosenModifier[],
  card: CardChange,
): () => void {
  const { book } = context;
  const isApplied = params.ActionType === 'APPLY_MODIFIERS';
  const work = days.flatMap((day) => {
    const entries = entriesOf(day, person, book).filter(({ worked }) => worked);
    return entries.map((entry) => ({ day, entry }));
  });
  changeEntryModifiers(book, work, params, chosenModifiers, card);

  const dates = days.map(({ day }) => day);
  const pointChanges = chosenModifiers.flatMap(
    ({ type, ModifierParam1: rule, ModifierParam3: value = 0 }) => {
      if (type !== ADD_POINTS && type !== MODIFY_POINTS) return [];
      const isNew = isApplied && type === ADD_POINTS;
      const points = isNew
        ? dates.map((day) => ({ id: 0, day, rule: { id: rule } }))
        : enteredPointsOf(person, book, dates, rule);
      if (points.length === 0) refuseBecause(context, texts.noPoints);
      if (isApplied && !points.every((one) => canHavePoints(value, one.rule.id, one.day, book)))
        refuseBecause(context, texts.points);
      return points.map(({ id, day, rule: { id: ruleId } }) => ({ id, day, ruleId, value }));
    },
  );

  return () => {
    const { ADD_UPDATE_POINTS: savePoints, DELETE_POINTS: deletePoints } = pointsHandlers;
    for (const { id: PointsTrackingDataID, day, ruleId, value } of pointChanges) {
      const change = {
        PointsTrackingDataID,
        UserID: userIdOf(person),
        ApplyToDate: day,
        Points: value,
        Note: '',
        PointsTrackingRuleID: ruleId,
      };
      if (isApplied) savePoints(change, context, {});
      else deletePoints({ PointsTrackingDataID }, context, {});
    }
    for (const modifier of chosenModifiers)
      if (isDifferential(modifier.type)) changeDifferentials(book, work, modifier, isApplied);
  };
}
