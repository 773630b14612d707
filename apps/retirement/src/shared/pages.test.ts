import { expect, test } from 'vitest';
import { above, pages, type RetirementPageId } from './pages';

test('every page stands below the plan, at the end of its trail', () => {
  expect(above('LoanDetailsApp')).toEqual([
    'RetirementDashboardApp',
    'RetirementEmployeeDataApp',
    'EmployeeDetailsApp',
    'EmployeeLoansApp',
  ]);
  const others = (Object.keys(pages) as RetirementPageId[]).filter((id) => id !== 'RetirementDashboardApp');
  expect(others.filter((id) => above(id)[0] !== 'RetirementDashboardApp')).toEqual([]);
});
