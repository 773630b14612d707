import { expect, test } from 'vitest';
import type { RetirementPlan } from '../shared/records';
import { optionsOf } from './client-options';

const company = (companyId: number, isParent?: boolean) => ({
  companyId,
  companyName: `C${companyId}`,
  isParent,
});
const plans: RetirementPlan[] = [
  { id: 'alone', companies: [company(1, true)] },
  { id: 'family', companies: [company(2), company(3, true), company(4)] },
  { id: 'equals', companies: [company(5), company(6)] },
];
const shown = (collapsed: string[]) =>
  optionsOf(plans, new Set(collapsed)).map(({ company: { companyId }, ownership }) => [
    companyId,
    ownership,
  ]);

test('Companies are listed below the parent company of their plan, and collapse with it', () => {
  const [alone, ...equals] = [1, 5, 6].map((id) => [id, undefined]);
  expect(shown([])).toEqual([alone, [3, 'PARENT_EXPANDED'], [2, 'CHILD'], [4, 'CHILD'], ...equals]);
  expect(shown(['alone', 'family', 'equals'])).toEqual([alone, [3, 'PARENT_COLLAPSED'], ...equals]);
});
