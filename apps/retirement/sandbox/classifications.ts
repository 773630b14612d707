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
const yearsAgo = { currentYear: 0, priorYear: 1 } as const;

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
  const yearNames = Object.keys(yearsAgo) as (keyof typeof yearsAgo)[];
  const changes = yearNames.map((name) => {
    const { hceType, keyType, allocationGroup } = change[name] ?? {};
    const group = groups.find(({ groupNumber }) => groupNumber === allocationGroup?.groupNumber);
    // Unknown types and groups have the number 0.
    const classes = {
      hceType: hceType && highlyCompensatedEmployeeTypes.indexOf(hceType) + 1,
      keyType: keyType && keyEmployeeTypes.indexOf(keyType) + 1,
      groupNumber: allocationGroup && (group?.groupNumber ?? 0),
    };
    const unknownFields = Object.keys(pickBy(classes, (number) => number === 0));
    return {
      year: member.year - yearsAgo[name],
      classes: pickBy(classes, Boolean) as PlanYearClasses,
      codes: unknownFields.map((field) => `${name}.${field}.EnumConstraint`),
    };
  });
  const codes = changes.flatMap((one) => one.codes);
  if (codes.length === 0) for (const { year, classes } of changes) member.classify(year, classes);
  return codes;
}
