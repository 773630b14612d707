import type { en } from './en';

export const es: Record<keyof typeof en, string> = {
  'vandrel.app.company.gl.title.singular.jobcostings': 'Trabajo agregado',
  'vandrel.app.company.gl.title.singular.laborassignments': 'Asignación laboral agregada',
  'vandrel.app.company.gl.title.singular.locations': 'Ubicación agregada',
  'vandrel.app.company.gl.title.singular.organizations': 'Organización agregada',
  'vandrel.app.company.gl.title.singular.payitems': 'Concepto de nómina agregado',
  'vandrel.app.company.gl.title.singular.positions': 'Puesto agregado',
  'vandrel.app.company.gl.title.singular.taxes': 'Impuesto agregado',
  'vandrel.app.company.gl.title.plural.jobcostings': '{0} trabajos agregados',
  'vandrel.app.company.gl.title.plural.laborassignments': '{0} asignaciones laborales agregadas',
  'vandrel.app.company.gl.title.plural.locations': '{0} ubicaciones agregadas',
  'vandrel.app.company.gl.title.plural.organizations': '{0} organizaciones agregadas',
  'vandrel.app.company.gl.title.plural.payitems': '{0} conceptos de nómina agregados',
  'vandrel.app.company.gl.title.plural.positions': '{0} puestos agregados',
  'vandrel.app.company.gl.title.plural.taxes': '{0} impuestos agregados',
  'vandrel.app.company.gl.text.singular':
    '{0} tiene ahora las cuentas predeterminadas del libro mayor.',
  'vandrel.app.company.gl.text.plural.jobcostings':
    'Estos trabajos tienen ahora las cuentas predeterminadas del libro mayor.',
  'vandrel.app.company.gl.text.plural.laborassignments':
    'Estas asignaciones laborales tienen ahora las cuentas predeterminadas del libro mayor.',
  'vandrel.app.company.gl.text.plural.locations':
    'Estas ubicaciones tienen ahora las cuentas predeterminadas del libro mayor.',
  'vandrel.app.company.gl.text.plural.organizations':
    'Estas organizaciones tienen ahora las cuentas predeterminadas del libro mayor.',
  'vandrel.app.company.gl.text.plural.payitems':
    'Estos conceptos de nómina tienen ahora las cuentas predeterminadas del libro mayor.',
  'vandrel.app.company.gl.text.plural.positions':
    'Estos puestos tienen ahora las cuentas predeterminadas del libro mayor.',
  'vandrel.app.company.gl.text.plural.taxes':
    'Estos impuestos tienen ahora las cuentas predeterminadas del libro mayor.',
  'vandrel.app.company.gl.access.action': 'Para revisarlas, abra el libro mayor.',
  'vandrel.app.company.gl.noAccess.action':
    'Pida a quien administra el libro mayor que compruebe la cuenta.',
  'vandrel.app.company.gl.goToGl': 'Ir al libro mayor',
};
