import type { Person } from '@vandrel/sandbox/world';
import { omit, sumBy } from 'es-toolkit';
import type { AppliedModifier, TimeModifier } from '../../src/admin-time-card/admin-time-card';
import { modifierTypes } from '../../src/codes/codes';
import type { TimeBook } from '../book';
import type { RequestContext } from '../handlers';
import { oncePerBook } from '../once-per-book';
import { canSeePay } from '../people/administrators';

const rules = [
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
    id: 3,
    type: modifierTypes.EXCUSE,
    name: { en: 'Excuse', es: 'Disculpar' },
  },
] as const;

/** By the id of the entry. */
const applied = oncePerBook(() => new Map<number, readonly AppliedModifier[]>());
export const appliedTo = (book: TimeBook, entry: number): readonly AppliedModifier[] =>
  applied(book).get(entry) ?? [];
export const isValidModifierList = (modifiers: readonly AppliedModifier[]): boolean =>
  modifiers.every(({ ModifierID, OverridenPayRate }) => {
    const rule = rules.find(({ id }) => id === ModifierID);
    return (
      rule && (rule.type !== modifierTypes.OVERRIDE_SHIFT_PAY_RATE || Number(OverridenPayRate) > 0)
    );
  });
export const apply = (book: TimeBook, entry: number, modifiers: readonly AppliedModifier[]) =>
  applied(book).set(entry, modifiers);

export const modifiers = ({ language }: RequestContext): TimeModifier[] =>
  rules.map(({ id, type, name }) => ({
    ModifierID: id,
    ModifierName: name[language],
    ModifierType: type,
  }));
export const modifiersOf = (who: RequestContext, entry: number): TimeModifier[] =>
  appliedTo(who.book, entry).map((one) => ({
    ...modifiers(who).find(({ ModifierID }) => ModifierID === one.ModifierID)!,
    ...(canSeePay(who) ? one : omit(one, ['OverridenPayRate'])),
  }));
/** Adds the rates that the user can't see, and therefore hasn't sent. So they stay the same. */
export function withHiddenRates(
  who: RequestContext,
  entry: number,
  sent: readonly AppliedModifier[],
): readonly AppliedModifier[] {
  if (canSeePay(who)) return sent;
  const rateOf = (id: number) =>
    appliedTo(who.book, entry).find(({ ModifierID }) => ModifierID === id)?.OverridenPayRate;
  return sent.map((one) => ({ OverridenPayRate: rateOf(one.ModifierID), ...one }));
}

export const isExcused = (book: TimeBook, entries: readonly number[]): boolean =>
  entries.some((entry) => appliedTo(book, entry).some(({ ModifierID }) => ModifierID === 3));

/** Returns how much the pay changes because of other rates. A salary never changes. */
export function centsOfRates(
  person: Person,
  entries: readonly { id: number; seconds: number; overtime: number }[],
  book: TimeBook,
): number {
  if (person.pay.type !== 'hourly') return 0;
  return sumBy(entries, ({ id, seconds, overtime }) => {
    const rate = appliedTo(book, id).find(
      ({ OverridenPayRate }) => OverridenPayRate,
    )?.OverridenPayRate;
    return rate
      ? Math.round(
          (100 * (Number(rate) - Number(person.pay.rate)) * (seconds + overtime / 2)) / 3600,
        )
      : 0;
  });
}
