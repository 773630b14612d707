import type { TimeModifier } from '@vandrel/time/admin-time-card';
import { modifierTypes } from '@vandrel/time/codes';
import { expect, test } from 'vitest';
import { choiceOf, modifiersToApply, rulesFor } from './rules';

const {
  OVERRIDE_SHIFT_PAY_RATE: rate,
  OVERRIDE_SLICE_PAY_RATE: partRate,
  EXCUSE: excuse,
} = modifierTypes;
const texts = {
  text: (key: string) => key.split('.').at(-1)!,
  time: (at: string) => at.slice(11, 16),
  showsRates: true,
};
const modifier = (
  ModifierID: number,
  ModifierType: number,
  ModifierName = '',
  more: Partial<TimeModifier> = {},
): TimeModifier => ({
  ModifierID,
  ModifierType,
  ModifierName,
  ...more,
});
const part = (from: string, to: string) => ({
  ModifierDateTime1: `2026-03-05T${from}:00`,
  ModifierDateTime2: `2026-03-05T${to}:00`,
});

test('Modifiers show their name and times, and stay applied if the user can’t apply them anymore', () => {
  const applied = [
    modifier(3, excuse, ' Late ', part('08:00', '09:00')),
    modifier(3, excuse, 'Late', part('13:00', '14:00')),
    modifier(9, rate, '', { ...part('08:00', '12:00'), OverridenPayRate: '30.00' }),
  ];
  const rules = rulesFor(
    applied,
    [modifier(3, excuse), modifier(2, partRate), modifier(1, rate, 'Night')],
    texts,
  );
  expect(rules.map((one) => [one.id, one.name, one.isApplied, one.isFixed])).toEqual([
    ['modifier_3', 'Late (08:00 - 09:00)', true, false],
    ['modifier_3_1', 'Late (13:00 - 14:00)', true, false],
    ['modifier_9', 'rate', true, true],
    ['modifier_1', 'Night', false, false],
  ]);

  const { chosenById, rates } = choiceOf(applied);
  const changed = {
    chosenById: { ...chosenById, modifier_3: false, modifier_1: true },
    rates: { ...rates, modifier_1: '$ 21.5' },
  };
  expect(modifiersToApply(rules, changed)).toEqual([
    { ModifierID: 3, ...part('13:00', '14:00') },
    { ModifierID: 9, ...part('08:00', '12:00'), OverridenPayRate: '30.00' },
    { ModifierID: 1, OverridenPayRate: '21.5' },
  ]);
});

test.each([
  {
    what: 'users who can see it can change it',
    showsRates: true,
    OverridenPayRate: '30.00',
    isShown: true,
    sent: { ModifierID: 1, OverridenPayRate: '31' },
  },
  {
    what: 'it stays as it is for users who can’t see it',
    showsRates: false,
    OverridenPayRate: '30.00',
    isShown: false,
    sent: { ModifierID: 1, OverridenPayRate: '30.00' },
  },
  {
    what: 'none is sent if the service hides it',
    showsRates: true,
    OverridenPayRate: undefined,
    isShown: false,
    sent: { ModifierID: 1 },
  },
])('Changed pay rate of an entry: $what', ({ showsRates, OverridenPayRate, isShown, sent }) => {
  const applied = [modifier(1, rate, 'Night', { OverridenPayRate })];
  const rules = rulesFor(applied, [modifier(1, rate), modifier(3, excuse)], {
    ...texts,
    showsRates,
  });
  expect(rules.map(({ hasRate }) => hasRate)).toEqual([isShown, false]);
  const { chosenById } = choiceOf(applied);
  expect(
    modifiersToApply(rules, {
      chosenById: { ...chosenById, modifier_3: true },
      rates: { modifier_1: '31' },
    }),
  ).toEqual([sent, { ModifierID: 3 }]);
});
