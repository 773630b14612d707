import type { Person } from '@vandrel/sandbox/world';
import { omit, sumBy } from 'es-toolkit';
import type { AppliedModifier, TimeModifier } from '../../src/admin-time-card/admin-time-card';
import { modifierTypes } from '../../src/codes/codes';
import type { TimeBook } from '../book';
import type { RequestContext } from '../handlers';
import { canSeePay } from '../people/administrators';
import { storedPerBook } from '../stored-per-book';

const excuseId = 3;
const modifierRules = [
  {
    id: 1,
    type: modifierTypes.OVERRIDE_SHIFT_PAY_RATE,
    name: { en: 'Different pay rate', es: 'Otra tarifa de pago' },
  },
  {
    id: 2,
    type: modifierTypes.OVERRIDE_SLICE_PAY_RATE,
    name: { en: 'Different pay rate for part of the time', es: 'Otra tarifa para una parte' },
  },
  {
    id: excuseId,
    type: modifierTypes.EXCUSE,
    name: { en: 'Excuse', es: 'Disculpar' },
  },
] as const;

/** By the id of the entry. */
const modifiersByEntry = storedPerBook(() => new Map<number, readonly AppliedModifier[]>());
export const appliedModifiersOf = (book: TimeBook, entry: number): readonly AppliedModifier[] =>
  modifiersByEntry(book).get(entry) ?? [];
export const isValidModifierList = (modifiers: readonly AppliedModifier[]): boolean =>
  modifiers.every(({ ModifierID, OverridenPayRate }) => {
    const rule = modifierRules.find(({ id }) => id === ModifierID);
    const needsRate = rule?.type === modifierTypes.OVERRIDE_SHIFT_PAY_RATE;
    return rule && (!needsRate || Number(OverridenPayRate) > 0);
  });
export const applyModifiers = (
  book: TimeBook,
  entry: number,
  modifiers: readonly AppliedModifier[],
) => modifiersByEntry(book).set(entry, modifiers);

export const availableModifiers = ({ language }: RequestContext): TimeModifier[] =>
  modifierRules.map(({ id, type, name }) => ({
    ModifierID: id,
    ModifierName: name[language],
    ModifierType: type,
  }));
export const modifierRecordsOf = (context: RequestContext, entry: number): TimeModifier[] =>
  appliedModifiersOf(context.book, entry).map((one) => ({
    ...availableModifiers(context).find(({ ModifierID }) => ModifierID === one.ModifierID)!,
    ...(canSeePay(context) ? one : omit(one, ['OverridenPayRate'])),
  }));
/** Adds the rates that the user can't see, and therefore hasn't sent. So they stay the same. */
export function withHiddenRates(
  context: RequestContext,
  entry: number,
  sentModifiers: readonly AppliedModifier[],
): readonly AppliedModifier[] {
  if (canSeePay(context)) return sentModifiers;
  const appliedModifiers = appliedModifiersOf(context.book, entry);
  return sentModifiers.map((modifier) => {
    const appliedModifier = appliedModifiers.find(
      ({ ModifierID }) => ModifierID === modifier.ModifierID,
    );
    return { OverridenPayRate: appliedModifier?.OverridenPayRate, ...modifier };
  });
}

export const isExcused = (book: TimeBook, entries: readonly number[]): boolean =>
  entries.some((entry) =>
    appliedModifiersOf(book, entry).some(({ ModifierID }) => ModifierID === excuseId),
  );

/** Returns how much the pay changes because of other rates. A salary never changes. */
export function centsOfModifiedRates(
  person: Person,
  entries: readonly { id: number; seconds: number; overtime: number }[],
  book: TimeBook,
): number {
  if (person.pay.type !== 'hourly') return 0;
  return sumBy(entries, ({ id, seconds, overtime }) => {
    const modifierWithRate = appliedModifiersOf(book, id).find(
      ({ OverridenPayRate }) => OverridenPayRate,
    );
    if (!modifierWithRate) return 0;
    const centsPerHour =
      100 * (Number(modifierWithRate.OverridenPayRate) - Number(person.pay.rate));
    // Overtime is paid one and a half times.
    return Math.round((centsPerHour * (seconds + overtime / 2)) / 3600);
  });
}
