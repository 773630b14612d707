import { pickBy } from 'es-toolkit';
import type { AllocationGroup, PlanClassification } from '../src/shared/census-records';
import { highlyCompensatedEmployeeTypes, keyEmployeeTypes } from '../src/shared/codes';
import type { PlanYearClasses } from './employed-person';
import type { Member } from './member';

/** The groups that employer contributions are divided by. */
const groups: readonly AllocationGroup[] = [
  { groupNumber: 1, groupDescription: 'Owners' },
  { groupNumber: 2, groupDescription: 'Managers' },
  { groupNumber: 3, groupDescription: 'All other employees' },
];
const years = { currentYear: 0, priorYear: 1 } as const;

/** The census stores types as numbers from 1. Responses have their names. */
const yearIn = ({ hceType, keyType, groupNumber }: PlanYearClasses) =>
  pickBy(
    {
      hceType: hceType && highlyCompensatedEmployeeTypes[hceType - 1],
      keyType: keyType && keyEmployeeTypes[keyType - 1],
      allocationGroup: groups.find((group) => group.groupNumber === groupNumber),
    },
    Boolean,
  );

export const classificationOf = (member: Member): PlanClassification => ({
  currentYear: yearIn(member.classesIn(member.year)),
  priorYear: yearIn(member.classesIn(member.year - 1)),
  planAllocationGroups: [...groups],
});

/** Returns the errors. If there are any, nothing is changed. */
export function classify(member: Member, change: PlanClassification): string[] {
  const given = (Object.keys(years) as (keyof typeof years)[]).flatMap((name) => {
    const { hceType, keyType, allocationGroup } = change[name] ?? {};
    const hce = hceType && highlyCompensatedEmployeeTypes.indexOf(hceType) + 1;
    const key = keyType && keyEmployeeTypes.indexOf(keyType) + 1;
    const group =
      allocationGroup &&
      (groups.find(({ groupNumber }) => groupNumber === allocationGroup.groupNumber)?.groupNumber ??
        0);
    const year = { hceType: hce, keyType: key, groupNumber: group };
    const codes = Object.entries(year).flatMap(([field, code]) =>
      code === 0 ? [`${name}.${field}.EnumConstraint`] : [],
    );
    return [
      { year: member.year - years[name], classes: pickBy(year, Boolean) as PlanYearClasses, codes },
    ];
  });
  const codes = given.flatMap((one) => one.codes);
  if (codes.length === 0) for (const { year, classes } of given) member.classify(year, classes);
  return codes;
}
