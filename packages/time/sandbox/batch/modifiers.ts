import type { Person } from '@vandrel/sandbox/world';
import { batchModifierTypes, unassigned } from '../../src/codes/codes';
import type {
  BatchModifier,
  ManyPeopleOperations,
  ModifierDetail,
} from '../../src/many-people/records';
import type { WorkDetails } from '../../src/records/records';
import { decline, type Localized, type RequestContext } from '../handlers';
import { userIdOf } from '../schedules/usual';
import type { CardChange } from '../time-cards/change';
import { appliedTo, modifiers } from '../time-cards/modifiers';
import { canHavePoints, enteredPointsOf, pointsHandlers } from '../time-cards/points';
import { differentials, differentialsByEntry } from '../time-cards/shift-differentials';
import { entriesOf, type WorkedDay } from '../time-cards/worked-stretches';
import { timeOfDay } from '../wall-clock';

export type ModifiersAsked = ManyPeopleOperations['ADMIN.BATCHACTION.MANAGE_MODIFIERS']['params'];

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
const forMany: readonly { id: number; type: number; name: Localized }[] = [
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
export const modifiersForMany = (who: RequestContext): BatchModifier[] => [
  ...modifiers(who).map(({ ModifierID, ModifierName, ModifierType }) => ({
    ModifierID,
    ModifierName,
    ModifierType,
  })),
  ...forMany.map(({ id, type, name }) => ({
    ModifierID: id,
    ModifierName: name[who.language],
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

interface Chosen extends ModifierDetail {
  type: number;
}
export function modifiersChosen(
  who: RequestContext,
  { ModifiersDetailsList: details, OverridenPayRate, ActionType }: ModifiersAsked,
): Chosen[] {
  if (details.length === 0) decline(who, texts.none);
  const known = new Map(
    modifiersForMany(who).map(({ ModifierID, ModifierType }) => [ModifierID, ModifierType]),
  );
  const chosen = details.map((one) => ({
    ...one,
    type: known.get(one.ModifierID) ?? decline(who, texts.unknown),
  }));
  if (ActionType === 'REMOVE_MODIFIERS') return chosen;
  if (chosen.some(({ type }) => isRate(type)) && !(Number(OverridenPayRate) > 0))
    decline(who, texts.rate);
  const isWhole = ({ ModifierParam1, ModifierDateTime1, ModifierDateTime2 }: Chosen) =>
    differentials.some(({ id }) => id === ModifierParam1) && ModifierDateTime1 && ModifierDateTime2;
  if (chosen.some((one) => (one.type === APPLY || one.type === OVERRIDE) && !isWhole(one)))
    decline(who, texts.differential);
  return chosen;
}

/** Returns where the entries will be booked. 0 keeps a level as it is. */
export function placeAsked(
  asked: ModifiersAsked,
  person: Person,
  { book }: RequestContext,
): WorkDetails {
  if (asked.UseHomeLaborLevels) return book.laborLevels.usualFor(person);
  const unit = asked.LaborLevelIds.findLast((id) => Number(id) > 0);
  const job = asked.LLDetailIDJC;
  const labor = asked.LLDetailIDLD;
  return {
    LaborLevelDetailID: Number(unit ?? 0),
    JobCostingDetailID: Number(job),
    LaborDistributionDetailID: Number(labor),
  };
}
export const isPlaceChosen = (place: WorkDetails) =>
  Object.values(place).some((id) => id > 0 || id === unassigned);

/**
 * Changes the card, and returns a function for the remaining changes. Call that after the card was
 * saved, as the service may still refuse it.
 */
export function modify(
  who: RequestContext,
  person: Person,
  days: readonly WorkedDay[],
  asked: ModifiersAsked,
  chosen: Chosen[],
  card: CardChange,
) {
  const { book } = who;
  const isApplied = asked.ActionType === 'APPLY_MODIFIERS';
  const ids = new Set(chosen.map(({ ModifierID }) => ModifierID));
  const own = chosen.filter(({ type }) => isRate(type) || type === EXCUSE);
  const work = days.flatMap((day) =>
    entriesOf(day, person, book).flatMap((entry) => (entry.worked ? { day, entry } : [])),
  );
  if (own.length > 0)
    for (const { day, entry } of work) {
      const others = appliedTo(book, entry.id).filter(({ ModifierID }) => !ids.has(ModifierID));
      const added = own.map(({ ModifierID, type }) => ({
        ModifierID,
        ...(isRate(type) && { OverridenPayRate: asked.OverridenPayRate }),
      }));
      card.applyRules({ day, entries: [entry] }, isApplied ? [...others, ...added] : others);
    }

  const dates = days.map(({ day }) => day);
  const pointChanges = chosen.flatMap(
    ({ type, ModifierParam1: rule, ModifierParam3: value = 0 }) => {
      if (type !== ADD_POINTS && type !== MODIFY_POINTS) return [];
      const isNew = isApplied && type === ADD_POINTS;
      const entered = isNew
        ? dates.map((day) => ({ id: 0, day, rule: { id: rule } }))
        : enteredPointsOf(person, book, dates, rule);
      if (entered.length === 0) decline(who, texts.noPoints);
      if (isApplied && !entered.every((one) => canHavePoints(value, one.rule.id, one.day, book)))
        decline(who, texts.points);
      return entered.map((one) => ({ ...one, value }));
    },
  );

  return () => {
    const { ADD_UPDATE_POINTS: save, DELETE_POINTS: remove } = pointsHandlers;
    for (const {
      id: PointsTrackingDataID,
      day: ApplyToDate,
      rule,
      value: Points,
    } of pointChanges) {
      const about = {
        PointsTrackingDataID,
        UserID: userIdOf(person),
        ApplyToDate,
        Points,
        Note: '',
      };
      if (isApplied) save({ ...about, PointsTrackingRuleID: rule.id }, who, {});
      else remove({ PointsTrackingDataID }, who, {});
    }
    for (const {
      ModifierParam1: id = 0,
      ModifierDateTime1: from = '',
      ModifierDateTime2: to = '',
      type,
    } of chosen) {
      if (type !== APPLY && type !== CANCEL && type !== OVERRIDE) continue;
      const added =
        isApplied && type !== CANCEL ? [{ id, from: timeOfDay(from), to: timeOfDay(to) }] : [];
      for (const { entry } of work) {
        const others = (differentialsByEntry(book).get(entry.id) ?? []).filter(
          (one) => type !== OVERRIDE && id > 0 && one.id !== id,
        );
        differentialsByEntry(book).set(entry.id, [...others, ...added]);
      }
    }
  };
}
