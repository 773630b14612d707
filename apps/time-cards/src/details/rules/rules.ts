import { typedFigure } from '@vandrel/framework/money';
import type { AppliedModifier, TimeModifier } from '@vandrel/time/admin-time-card';
import { modifierTypes } from '@vandrel/time/codes';
import type { WallClock } from '@vandrel/time/records';
import { isEqual, omit } from 'es-toolkit';
import type { Key } from '../texts/en';

const textPrefix = 'vandrel.app.time.card.rules.type';
/** Default names for rules without a name. */
const names: Readonly<Record<number, Key>> = {
  [modifierTypes.OVERRIDE_SHIFT_PAY_RATE]: `${textPrefix}.rate`,
  [modifierTypes.OVERRIDE_SLICE_PAY_RATE]: `${textPrefix}.partRate`,
  [modifierTypes.EXCUSE]: `${textPrefix}.excuse`,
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
  chosenById: Readonly<Record<string, boolean>>;
  rates: Readonly<Record<string, string>>;
}

interface RuleTexts {
  text(key: Key): string;
  time(at: WallClock): string;
  showsRates: boolean;
}

/** Returns the rules that apply to the entry, followed by the others that are available. */
export function rulesFor(
  applied: readonly TimeModifier[],
  available: readonly TimeModifier[],
  { text, time, showsRates }: RuleTexts,
): Rule[] {
  const offeredModifiers = available.filter(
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
    const defaultName = names[ModifierType ?? -1];
    const name = ModifierName?.trim() || (defaultName ? text(defaultName) : '');
    const isOneOfSeveral = applied.filter((one) => one.ModifierType === ModifierType).length > 1;
    if (!isOneOfSeveral || !isTime(from) || !isTime(to)) return name;
    const part = ` (${time(from)} - ${time(to)})`;
    return name.endsWith(part) ? name : name + part;
  };
  const ruleOf = (
    modifier: TimeModifier,
    { id, isApplied }: Pick<Rule, 'id' | 'isApplied'>,
  ): Rule => ({
    id,
    modifier,
    isApplied,
    name: nameOf(modifier),
    isFixed: !offeredModifiers.some(({ ModifierID }) => ModifierID === modifier.ModifierID),
    // A hidden rate can't be changed while the rule applies.
    hasRate:
      modifier.ModifierType === modifierTypes.OVERRIDE_SHIFT_PAY_RATE &&
      (!isApplied || (showsRates && Boolean(modifier.OverridenPayRate))),
  });
  const isNew = ({ ModifierID }: TimeModifier) =>
    !applied.some((one) => one.ModifierID === ModifierID);
  return [
    ...applied.map((one, index) => ruleOf(one, { id: appliedId(applied, index), isApplied: true })),
    ...offeredModifiers
      .filter(isNew)
      .map((one) => ruleOf(one, { id: `modifier_${one.ModifierID}`, isApplied: false })),
  ];
}

/** Returns the id of an applied rule. If the same rule applies several times, the ids differ. */
function appliedId(applied: readonly TimeModifier[], index: number): string {
  const { ModifierID } = applied[index]!;
  const firstIndex = applied.findIndex((one) => one.ModifierID === ModifierID);
  return index === firstIndex ? `modifier_${ModifierID}` : `modifier_${ModifierID}_${index}`;
}

export const choiceOf = (applied: readonly TimeModifier[]): RuleChoice => ({
  chosenById: Object.fromEntries(applied.map((_, index) => [appliedId(applied, index), true])),
  rates: Object.fromEntries(
    applied.map((one, index) => [appliedId(applied, index), one.OverridenPayRate ?? '']),
  ),
});

/** Returns the rate if it is valid. It has to be above 0, and payroll accepts less than 100,000. */
export function rateIn(text: string): string | undefined {
  const rate = typedFigure(text);
  return rate && Number(rate) > 0 && Number(rate) < 100_000 ? rate : undefined;
}

/** Returns all rules that the entry will have after saving. */
export function modifiersToApply(
  rules: readonly Rule[],
  { chosenById, rates }: RuleChoice,
): AppliedModifier[] {
  const chosenRules = rules.filter(({ id }) => chosenById[id]);
  return chosenRules.map(({ id, hasRate, isFixed, modifier }) => {
    const applied = omit(modifier, ['ModifierName', 'ModifierType']);
    const canChangeRate = hasRate && !isFixed;
    return canChangeRate ? { ...applied, OverridenPayRate: rateIn(rates[id] ?? '') } : applied;
  });
}

/** Returns true if the entry has exactly these rules. */
export function hasRules(
  applied: readonly TimeModifier[],
  expected: readonly AppliedModifier[],
): boolean {
  const idsWithRates = (modifiers: readonly AppliedModifier[]) =>
    modifiers.map((one) => `${one.ModifierID} ${Number(one.OverridenPayRate ?? 0)}`).sort();
  return isEqual(idsWithRates(applied), idsWithRates(expected));
}
