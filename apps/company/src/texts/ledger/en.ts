export const en = {
  'vandrel.app.company.gl.title.singular.jobcostings': 'Job Costing',
  'vandrel.app.company.gl.title.singular.laborassignments': 'Labor Assignment',
  'vandrel.app.company.gl.title.singular.locations': 'Location added',
  'vandrel.app.company.gl.title.singular.organizations': 'Organization added',
  'vandrel.app.company.gl.title.singular.payitems': 'Payroll Item added',
  'vandrel.app.company.gl.title.singular.positions': 'Position Added',
  'vandrel.app.company.gl.title.singular.taxes': 'Tax added',
  'vandrel.app.company.gl.title.plural.jobcostings': '{0} Job Costings added',
  'vandrel.app.company.gl.title.plural.laborassignments': '{0} Labor Assignments added',
  'vandrel.app.company.gl.title.plural.locations': '{0} Locations added',
  'vandrel.app.company.gl.title.plural.organizations': '{0} Organizations added',
  'vandrel.app.company.gl.title.plural.payitems': '{0} Payroll Items added',
  'vandrel.app.company.gl.title.plural.positions': '{0} Positions Added',
  'vandrel.app.company.gl.title.plural.taxes': '{0} Taxes added',
  'vandrel.app.company.gl.text.singular': '{0} has inherited the General Ledger defaults.',
  'vandrel.app.company.gl.text.plural.jobcostings':
    'These job costings have inherited the General Ledger defaults.',
  'vandrel.app.company.gl.text.plural.laborassignments':
    'These labor assignments have inherited the General Ledger defaults.',
  'vandrel.app.company.gl.text.plural.locations':
    'These locations have inherited the General Ledger defaults.',
  'vandrel.app.company.gl.text.plural.organizations':
    'These organizations have inherited the General Ledger defaults.',
  'vandrel.app.company.gl.text.plural.payitems':
    'These payroll items have inherited the General Ledger defaults.',
  'vandrel.app.company.gl.text.plural.positions':
    'These positions have inherited the General Ledger defaults.',
  'vandrel.app.company.gl.text.plural.taxes':
    'These taxes have inherited the General Ledger defaults.',
  'vandrel.app.company.gl.access.action': 'To review the defaults, access General Ledger.',
  'vandrel.app.company.gl.noAccess.action':
    'Contact your General Ledger administrator to validate the account default is correct.',
  'vandrel.app.company.gl.goToGl': 'Go to General Ledger',
};
