import { typedFigure } from '@vandrel/framework/money';
import type { AppliedModifier, TimeModifier } from '@vandrel/time/admin-time-card';
import { modifierTypes } from '@vandrel/time/codes';
import type { WallClock } from '@vandrel/time/records';
import { isEqual } from 'es-toolkit';
import type { Key } from '../texts/en';

const idPrefix = 'vandrel.app.time.card.rules.type';
/** Default names for rules without a name. */
const names: Readonly<Record<number, Key>> = {
  [modifierTypes.OVERRIDE_SHIFT_PAY_RATE]: `${idPrefix}.rate`,
  [modifierTypes.OVERRIDE_SLICE_PAY_RATE]: `${idPrefix}.partRate`,
  [modifierTypes.EXCUSE]: `${idPrefix}.excuse`,
};

/** A rule that applies to an entry, or could apply. */
export interface Rule {
  /**
   * The id of the rule's check box. One rule can apply several times, each time to another part of
   * the entry.
   */
  id: string;
  name: string;
  modifier: TimeModifier;
  isApplied: boolean;
  /** The user can no longer apply this rule, so it can't be changed. */
  isFixed: boolean;
  hasRate: boolean;
}
/** The user's choices and rates, by rule id. */
export interface RuleChoice {
  chosen: Readonly<Record<string, boolean>>;
  rates: Readonly<Record<string, string>>;
}

interface Words {
  text(key: Key): string;
  time(at: WallClock): string;
  showsRates: boolean;
}

/** Returns the rules that apply to the entry, followed by the others that are available. */
export function rulesFor(
  applied: readonly TimeModifier[],
  all: readonly TimeModifier[],
  { text, time, showsRates }: Words,
): Rule[] {
  const offered = all.filter(
    ({ ModifierType }) => ModifierType !== modifierTypes.OVERRIDE_SLICE_PAY_RATE,
  );
  const isTime = (at: WallClock | undefined): at is WallClock =>
    at !== undefined && !Number.isNaN(Date.parse(at));
  const nameOf = ({
    ModifierName,
    ModifierType,
    ModifierDateTime1: from,
    ModifierDateTime2: to,
  }: TimeModifier) => {
    const usual = names[ModifierType ?? -1];
    const name = ModifierName?.trim() || (usual ? text(usual) : '');
    const isOneOfSeveral = applied.filter((one) => one.ModifierType === ModifierType).length > 1;
    if (!isOneOfSeveral || !isTime(from) || !isTime(to)) return name;
    const part = ` (${time(from)} - ${time(to)})`;
    return name.endsWith(part) ? name : name + part;
  };
  const rule = (modifier: TimeModifier, isApplied: boolean, id: string): Rule => ({
    id,
    modifier,
    isApplied,
    name: nameOf(modifier),
    isFixed: !offered.some(({ ModifierID }) => ModifierID === modifier.ModifierID),
    // A hidden rate can't be changed while the rule applies.
    hasRate:
      modifier.ModifierType === modifierTypes.OVERRIDE_SHIFT_PAY_RATE &&
      (!isApplied || (showsRates && Boolean(modifier.OverridenPayRate))),
  });
  const isNew = ({ ModifierID }: TimeModifier) =>
    !applied.some((one) => one.ModifierID === ModifierID);
  return [
    ...applied.map((one, index) => rule(one, true, appliedId(one, applied, index))),
    ...offered.filter(isNew).map((one) => rule(one, false, `modifier_${one.ModifierID}`)),
  ];
}

const appliedId = ({ ModifierID }: TimeModifier, applied: readonly TimeModifier[], at: number) =>
  `modifier_${ModifierID}${applied.findIndex((one) => one.ModifierID === ModifierID) === at ? '' : `_${at}`}`;

export const choiceOf = (applied: readonly TimeModifier[]): RuleChoice => ({
  chosen: Object.fromEntries(applied.map((one, index) => [appliedId(one, applied, index), true])),
  rates: Object.fromEntries(
    applied.map((one, index) => [appliedId(one, applied, index), one.OverridenPayRate ?? '']),
  ),
});

/** Returns the rate if it is valid. It has to be above 0, and payroll accepts less than 100,000. */
export function rateIn(text: string): string | undefined {
  const rate = typedFigure(text);
  return rate && Number(rate) > 0 && Number(rate) < 100_000 ? rate : undefined;
}

/** Returns all rules that the entry will have after saving. */
export const modifiersToApply = (
  rules: readonly Rule[],
  { chosen, rates }: RuleChoice,
): AppliedModifier[] =>
  rules
    .filter(({ id }) => chosen[id])
    .map(
      ({ id, hasRate, isFixed, modifier: { ModifierName: _, ModifierType: __, ...modifier } }) =>
        hasRate && !isFixed ? { ...modifier, OverridenPayRate: rateIn(rates[id] ?? '') } : modifier,
    );

/** Returns true if the entry has exactly these rules. */
export function hasRules(
  applied: readonly TimeModifier[],
  wanted: readonly AppliedModifier[],
): boolean {
  const standing = (all: readonly AppliedModifier[]) =>
    all.map((one) => `${one.ModifierID} ${Number(one.OverridenPayRate ?? 0)}`).sort();
  return isEqual(standing(applied), standing(wanted));
}
