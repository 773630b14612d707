export const en = {
  'benefitPlans.title': 'Benefit plans',
  'benefitPlans.description': 'Choose which plans your company offers to its employees.',
  'benefitPlans.checklist': 'Plans checklist',
  'benefitPlans.type.MEDICAL': 'Medical',
  'benefitPlans.type.DENTAL': 'Dental',
  'benefitPlans.type.VISION': 'Vision',
  'benefitPlans.type.LIFE': 'Life insurance',
  'benefitPlans.status.open': 'Not chosen yet',
  'benefitPlans.status.selected': '{0} of {1} plans offered',
  'benefitPlans.status.waived': 'Not offered',
  'benefitPlans.none': 'No plans to choose from yet',
  'benefitPlans.noneText': 'Your plans will appear here when your next plan year is ready.',

  'benefitPlans.plans': 'Plans to offer',
  'benefitPlans.costNote': 'Costs are per employee per month.',
  'benefitPlans.waive': 'Offer no plan of this type',
  'benefitPlans.saved': 'The plans are saved.',
  'benefitPlans.areas': 'Service areas',
  'benefitPlans.employees': 'Employees in {0}: {1}',
  'benefitPlans.employeesTitle': 'Employees',
  'benefitPlans.noEmployees': 'No employees in this service area',

  'vandrel.app.hnb.planSelection.ageVariedRate': 'Depends on age',
  'vandrel.app.hnb.planSelection.ageAndSalaryVariedRate': 'Depends on age and salary',
  'vandrel.app.hnb.planSelection.coverageUnitCost': '{0} per {1} of coverage',
};
export type Key = keyof typeof en;
