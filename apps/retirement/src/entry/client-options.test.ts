import { expect, test } from 'vitest';
import type { RetirementPlan } from '../shared/records';
import { optionsOf } from './client-options';

const company = (companyId: number) => ({ companyId, companyName: `C${companyId}` });
const parent = (companyId: number) => ({ ...company(companyId), isParent: true });
const plans: RetirementPlan[] = [
  { id: 'alone', companies: [parent(1)] },
  { id: 'family', companies: [company(2), parent(3), company(4)] },
  { id: 'equals', companies: [company(5), company(6)] },
];
const listWith = (collapsedPlanIds: string[]) => {
  const options = optionsOf(plans, new Set(collapsedPlanIds));
  return options.map(({ company: { companyId }, ownership }) => [companyId, ownership]);
};

test('Companies are listed below the parent company of their plan, and collapse with it', () => {
  expect(listWith([])).toEqual([
    [1, undefined],
    [3, 'PARENT_EXPANDED'],
    [2, 'CHILD'],
    [4, 'CHILD'],
    [5, undefined],
    [6, undefined],
  ]);
  expect(listWith(['alone', 'family', 'equals'])).toEqual([
    [1, undefined],
    [3, 'PARENT_COLLAPSED'],
    [5, undefined],
    [6, undefined],
  ]);
});
