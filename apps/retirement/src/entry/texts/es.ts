import type { Key } from './en';

export const es: Record<Key, string> = {
  'retirement.tile': 'Plan de jubilación',
  'retirement.tile.caption': 'Su plan de jubilación ahora está aquí',
  'retirement.tile.text':
    'Vea quiénes participan, complete los datos faltantes y agregue empleados.',
  'retirement.tile.open': 'Verlo',
  'retirement.tile.dashboard': 'Tablero',
  'retirement.clients': 'Planes de jubilación',
  'retirement.clients.text': 'Elija la empresa cuyo plan quiere abrir.',
  'retirement.clients.company': 'Empresa',
  'retirement.clients.number': 'Número de cliente',
  'retirement.clients.plan': 'Plan',
  'retirement.clients.planOf': 'Plan {0}',
  'retirement.clients.collapse': 'Ocultar las empresas que dependen de {0}',
  'retirement.clients.expand': 'Mostrar las empresas que dependen de {0}',
  'retirement.clients.none': 'No hay planes de jubilación',
  'retirement.clients.noneText': 'Cuando una de sus empresas tenga un plan, aparecerá aquí.',
  'retirement.amendment': 'Un cambio del plan necesita su aprobación',
  'retirement.amendment.text':
    'Revise el borrador del nuevo contrato de adopción a más tardar el <strong>{0}</strong> para que entre en vigor a tiempo.',
  'retirement.amendment.others': 'Un cambio del plan necesita la aprobación de la empresa',
  'retirement.amendment.others.text':
    'Un administrador de la empresa puede aprobarlo hasta el <strong>{0}</strong> para que entre en vigor a tiempo.',
  'retirement.amendment.review': 'Revisar borrador',
  'retirement.employees': 'Personas en el plan',
  'retirement.employees.all': 'Empleados',
  'retirement.employees.incomplete': 'Con datos faltantes',
  'retirement.employees.open': 'Abrir los datos de empleados',
  'retirement.employees.complete': 'Completar los datos faltantes',
  'retirement.failedTest': 'No se superó una prueba del año pasado. Vea qué hacer.',
  'retirement.contact': '¿Preguntas sobre el plan?',
  'retirement.contact.own': 'Su especialista en jubilación',
  'retirement.contact.name': 'Nombre',
  'retirement.contact.phone': 'Teléfono',
  'retirement.contact.email': 'Correo electrónico',
};
