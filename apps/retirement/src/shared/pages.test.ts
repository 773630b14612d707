import { expect, test } from 'vitest';
import { pages, parentPageIdsOf, type RetirementPageId } from './pages';

test('Every page is below the plan’s dashboard in the breadcrumbs', () => {
  expect(parentPageIdsOf('LoanDetailsApp')).toEqual([
    'RetirementDashboardApp',
    'RetirementEmployeeDataApp',
    'EmployeeDetailsApp',
    'EmployeeLoansApp',
  ]);
  const allIds = Object.keys(pages) as RetirementPageId[];
  const idsElsewhere = allIds.filter(
    (id) => id !== 'RetirementDashboardApp' && parentPageIdsOf(id)[0] !== 'RetirementDashboardApp',
  );
  expect(idsElsewhere).toEqual([]);
});
