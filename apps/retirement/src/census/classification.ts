import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { PEOPLE } from '@vandrel/people/adding';
import { compact } from 'es-toolkit';
import type { AllocationGroup, PlanClassification } from '../shared/census-records';
import { rels } from '../shared/codes';
import type { EmployeeDrawerContext } from '../shared/drawers';
import { ask } from '../shared/remote';
import { hceOrKeyAnswerOf } from './census-form';
import { refuseStaff, withFieldRefusals } from './census-service';
import type { YearsForm } from './year-fields';

export interface ClassificationForm extends YearsForm {
  /** The number of the group. */
  groupCurrentYear: string;
  groupPriorYear: string;
  /** The groups that the plan offers. */
  groups: readonly AllocationGroup[];
}

const neither = {
  hceType: 'nonHighlyCompensated',
  keyType: 'nonKey',
} as const satisfies PlanClassification['currentYear'];

function classificationFormOf({
  currentYear,
  priorYear,
  planAllocationGroups,
}: PlanClassification): ClassificationForm {
  const { hceType: hceTypeCurrentYear = '', keyType: keyTypeCurrentYear = '' } = currentYear ?? {};
  const { hceType: hceTypePriorYear = '', keyType: keyTypePriorYear = '' } = priorYear ?? {};
  return {
    hceTypeCurrentYear,
    keyTypeCurrentYear,
    hceTypePriorYear,
    keyTypePriorYear,
    thisYearClassification: hceOrKeyAnswerOf(hceTypeCurrentYear, keyTypeCurrentYear, neither),
    lastYearClassification: hceOrKeyAnswerOf(hceTypePriorYear, keyTypePriorYear, neither),
    groupCurrentYear: String(currentYear?.allocationGroup?.groupNumber ?? ''),
    groupPriorYear: String(priorYear?.allocationGroup?.groupNumber ?? ''),
    groups: compact(planAllocationGroups ?? []),
  };
}

function classificationIn(form: ClassificationForm): PlanClassification {
  const yearOf = (hceType: string, keyType: string, group: string) => {
    const allocationGroup = form.groups.find(({ groupNumber }) => String(groupNumber) === group);
    return {
      ...(hceType && { hceType }),
      ...(keyType && { keyType }),
      ...(allocationGroup && { allocationGroup }),
    };
  };
  return {
    currentYear: yearOf(form.hceTypeCurrentYear, form.keyTypeCurrentYear, form.groupCurrentYear),
    priorYear: yearOf(form.hceTypePriorYear, form.keyTypePriorYear, form.groupPriorYear),
  } as PlanClassification;
}

async function loadForm({ employee }: EmployeeDrawerContext) {
  const classification = await ask.record<PlanClassification>(employee, rels.classification);
  return classificationFormOf(classification);
}

export const classificationDrawer = (): EditDrawer<ClassificationForm, EmployeeDrawerContext> =>
  new EditDrawer<ClassificationForm, EmployeeDrawerContext>({
    open: loadForm,
    loadCurrent: loadForm,
    async save(form, { employee }) {
      refuseStaff();
      const call = { method: 'PATCH', body: classificationIn(form), tells: PEOPLE } as const;
      await withFieldRefusals(ask.done(employee, rels.classification, call));
    },
    toast: 'census.saved',
  });
