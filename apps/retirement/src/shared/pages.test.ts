import { expect, test } from 'vitest';
import { pages, parentPageIdsOf, type RetirementPageId } from './pages';

test('Every page is below the plan’s dashboard in the breadcrumbs', () => {
  expect(parentPageIdsOf('LoanDetailsApp')).toEqual([
    'RetirementDashboardApp',
    'RetirementEmployeeDataApp',
    'EmployeeDetailsApp',
    'EmployeeLoansApp',
  ]);
  const others = (Object.keys(pages) as RetirementPageId[]).filter(
    (id) => id !== 'RetirementDashboardApp',
  );
  expect(others.filter((id) => parentPageIdsOf(id)[0] !== 'RetirementDashboardApp')).toEqual([]);
});
