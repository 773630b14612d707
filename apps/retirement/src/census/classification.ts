import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { PEOPLE } from '@vandrel/people/adding';
import { compact } from 'es-toolkit';
import type { AllocationGroup, PlanClassification } from '../shared/census-records';
import { highlyCompensatedEmployeeTypes, keyEmployeeTypes, rels } from '../shared/codes';
import type { EmployeeContext } from '../shared/drawers';
import { ask } from '../shared/remote';
import { isEither, type Neither } from './census-form';
import { refusable, refuseStaff } from './census-service';
import type { YearsForm } from './year-fields';

export interface ClassificationForm extends YearsForm {
  /** The number of the group. */
  groupCurrentYear: string;
  groupPriorYear: string;
  /** What the plan has to choose from. */
  groups: readonly AllocationGroup[];
}

const neither: Neither = [highlyCompensatedEmployeeTypes[0], keyEmployeeTypes[0]];

function classificationFormOf({ currentYear, priorYear, planAllocationGroups }: PlanClassification): ClassificationForm {
  const [hceTypeCurrentYear = '', keyTypeCurrentYear = ''] = [currentYear?.hceType, currentYear?.keyType];
  const [hceTypePriorYear = '', keyTypePriorYear = ''] = [priorYear?.hceType, priorYear?.keyType];
  return {
    hceTypeCurrentYear,
    keyTypeCurrentYear,
    hceTypePriorYear,
    keyTypePriorYear,
    thisYearClassification: isEither(hceTypeCurrentYear, keyTypeCurrentYear, neither),
    lastYearClassification: isEither(hceTypePriorYear, keyTypePriorYear, neither),
    groupCurrentYear: String(currentYear?.allocationGroup?.groupNumber ?? ''),
    groupPriorYear: String(priorYear?.allocationGroup?.groupNumber ?? ''),
    groups: compact(planAllocationGroups ?? []),
  };
}

function classificationIn(form: ClassificationForm): PlanClassification {
  const yearOf = (hceType: string, keyType: string, group: string) => {
    const allocationGroup = form.groups.find(({ groupNumber }) => String(groupNumber) === group);
    return { ...(hceType && { hceType }), ...(keyType && { keyType }), ...(allocationGroup && { allocationGroup }) };
  };
  return {
    currentYear: yearOf(form.hceTypeCurrentYear, form.keyTypeCurrentYear, form.groupCurrentYear),
    priorYear: yearOf(form.hceTypePriorYear, form.keyTypePriorYear, form.groupPriorYear),
  } as PlanClassification;
}

const read = async ({ employee }: EmployeeContext) =>
  classificationFormOf(await ask.record<PlanClassification>(employee, rels.classification));

export const classification = (): EditDrawer<ClassificationForm, EmployeeContext> =>
  new EditDrawer<ClassificationForm, EmployeeContext>({
    open: read,
    now: read,
    async save(form, { employee }) {
      refuseStaff();
      const call = { method: 'PATCH', body: classificationIn(form), tells: PEOPLE } as const;
      await refusable(ask.done(employee, rels.classification, call));
    },
    toast: 'census.saved',
  });
