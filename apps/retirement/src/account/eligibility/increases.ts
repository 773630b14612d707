import type { RetirementAccount } from '../../shared/account-records';

type Preference = NonNullable<RetirementAccount['contributionAutoIncreasePreference']>;

/** Returns the planned increases, Roth first. Returns none if the schedule is incomplete. */
export function plannedIncreases({
  increaseAmountType,
  nextAutoIncreaseDate,
  frequency,
  contributionIncrements = [],
}: Preference) {
  if (!increaseAmountType || !nextAutoIncreaseDate || !frequency) return [];
  const roth = contributionIncrements.find(
    ({ source, increaseAmount }) => source === 'roth' && increaseAmount,
  );
  const preTax = contributionIncrements.find(({ source }) => source === 'preTax');
  return [
    ...(roth ? [{ ...roth, source: 'roth' as const }] : []),
    ...(preTax ? [{ ...preTax, source: 'preTax' as const }] : []),
  ];
}
