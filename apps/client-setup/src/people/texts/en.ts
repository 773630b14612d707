export const en = {
  'setup.workers.list': 'People list',
  'setup.workers.list.text':
    'Includes all employees and contractors. Add at least one person to continue.',
  'setup.workers.name': 'Name',
  'setup.workers.kind': 'Type',
  'setup.workers.employees': 'Employees',
  'setup.workers.contractors': 'Contractors',
  'setup.workers.import': 'Import',
  'setup.workers.add': 'Add',
  'setup.workers.add.EMPLOYEE': 'Employee (W-2)',
  'setup.workers.add.INDEPENDENT_CONTRACTOR': 'Individual contractor (1099)',
  'setup.workers.add.COMPANY_CONTRACTOR': 'Company contractor',
  'setup.workers.none': 'People will appear here once you add them',
  'setup.workers.none.text': 'Include yourself if you’re a contractor or employee.',
  'setup.workers.tooMany': 'Your company has too many people to list here',
  'setup.workers.tooMany.text':
    'You can still add more and continue. The full list is under People.',
};
export type Key = keyof typeof en;
