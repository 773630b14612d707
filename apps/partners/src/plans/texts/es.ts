import type { Key } from './en';

export const es: Record<Key, string> = {
  'benefitPlans.title': 'Planes de beneficios',
  'benefitPlans.description': 'Elija qué planes ofrece su empresa a los empleados.',
  'benefitPlans.checklist': 'Lista de planes',
  'benefitPlans.type.MEDICAL': 'Médico',
  'benefitPlans.type.DENTAL': 'Dental',
  'benefitPlans.type.VISION': 'Visión',
  'benefitPlans.type.LIFE': 'Seguro de vida',
  'benefitPlans.status.open': 'Sin elegir',
  'benefitPlans.status.selected': 'Planes ofrecidos: {0} de {1}',
  'benefitPlans.status.waived': 'No se ofrece',
  'benefitPlans.none': 'Aún no hay planes para elegir',
  'benefitPlans.noneText': 'Sus planes aparecerán aquí cuando esté listo el próximo año del plan.',

  'benefitPlans.plans': 'Planes para ofrecer',
  'benefitPlans.costNote': 'Los costos son por empleado y mes.',
  'benefitPlans.waive': 'No ofrecer ningún plan de este tipo',
  'benefitPlans.saved': 'Los planes se guardaron.',
  'benefitPlans.areas': 'Áreas de servicio',
  'benefitPlans.employees': 'Empleados en {0}: {1}',
  'benefitPlans.employeesTitle': 'Empleados',
  'benefitPlans.noEmployees': 'No hay empleados en esta área de servicio',

  'vandrel.app.hnb.planSelection.ageVariedRate': 'Depende de la edad',
  'vandrel.app.hnb.planSelection.ageAndSalaryVariedRate': 'Depende de la edad y el salario',
  'vandrel.app.hnb.planSelection.coverageUnitCost': '{0} por cada {1} de cobertura',
};
