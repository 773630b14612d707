import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.admin.scheduler.drawer.addShift': 'Agregar un turno',
  'vandrel.app.time.admin.scheduler.drawer.editShift': 'Editar turno',
  'vandrel.app.time.admin.scheduler.drawer.saved':
    'El turno está guardado. Su empleado lo verá cuando usted lo publique.',
  'vandrel.app.time.admin.scheduler.drawer.employee': 'Empleado',
  'vandrel.app.time.admin.scheduler.drawer.day': 'Fecha',
  'vandrel.app.time.admin.scheduler.drawer.start': 'Hora de inicio',
  'vandrel.app.time.admin.scheduler.drawer.end': 'Hora de fin',
  'vandrel.app.time.admin.scheduler.drawer.reversed': 'Es antes del inicio. ¿Termina otro día?',
  'vandrel.app.time.admin.scheduler.drawer.later': 'Termina otro día',
  'vandrel.app.time.admin.scheduler.drawer.overnight': 'Termina el día siguiente',
  'vandrel.app.time.admin.scheduler.drawer.endDay': 'Termina el',
  'vandrel.app.time.admin.scheduler.drawer.timeOff':
    '{0} tiene tiempo libre durante este turno: {1}.',
  'vandrel.app.time.admin.scheduler.drawer.timeOffCount': '{0} ({1} veces)',
  'vandrel.app.time.admin.scheduler.drawer.rebooked':
    '{0} no puede trabajar en todos los lugares que eligió. Ahora el turno está programado donde trabaja habitualmente: revíselo abajo.',

  'vandrel.app.time.admin.scheduler.drawer.addNeed': 'Agregar necesidad de personal',
  'vandrel.app.time.admin.scheduler.drawer.editNeed': 'Editar necesidad de personal',
  'vandrel.app.time.admin.scheduler.drawer.needSaved': 'La necesidad de personal está guardada.',
  'vandrel.app.time.admin.scheduler.drawer.wanted': 'Empleados necesarios',
  'vandrel.app.time.admin.scheduler.drawer.wantedWrong': 'Ingrese un número entero, como 3.',
  'vandrel.app.time.admin.scheduler.drawer.duration': 'Horas',
  'vandrel.app.time.admin.scheduler.drawer.assigned': 'Asignadas',
  'vandrel.app.time.admin.scheduler.drawer.assignedOf': '{0} de {1}',
  'vandrel.app.time.admin.scheduler.drawer.note': 'Nota',
  'vandrel.app.time.admin.scheduler.drawer.people': 'Empleados asignados',
  'vandrel.app.time.admin.scheduler.drawer.hidden':
    'También asignados, pero no en su lista: {0}. Siguen asignados.',
  'vandrel.app.time.admin.scheduler.drawer.nobody': 'Este grupo no tiene empleados.',
  'vandrel.app.time.admin.scheduler.drawer.availability.AVAILABLE': 'Disponible',
  'vandrel.app.time.admin.scheduler.drawer.availability.PARTIALLY_AVAILABLE':
    'Parcialmente disponible',
  'vandrel.app.time.admin.scheduler.drawer.availability.NOT_AVAILABLE': 'No disponible',
  'vandrel.app.time.admin.scheduler.drawer.availability.works': 'Ya trabaja: {0}',
  'vandrel.app.time.admin.scheduler.drawer.availability.From': 'Disponible de {0} a {1}',

  'vandrel.app.time.admin.scheduler.drawer.copy.wholeDay': 'Copiar este día',
  'vandrel.app.time.admin.scheduler.drawer.copy.week': 'Copiar esta semana',
  'vandrel.app.time.admin.scheduler.drawer.copy.copy': 'Copiar',
  'vandrel.app.time.admin.scheduler.drawer.copy.day': 'Copiar al',
  'vandrel.app.time.admin.scheduler.drawer.copy.firstDay': 'Copiar a la semana que comienza el',
  'vandrel.app.time.admin.scheduler.drawer.copy.people': 'Para estos empleados',
  'vandrel.app.time.admin.scheduler.drawer.copy.withPeople':
    'Copiar también a los empleados asignados',
  'vandrel.app.time.admin.scheduler.drawer.copy.done': 'El turno está copiado.',
  'vandrel.app.time.admin.scheduler.drawer.copy.needDone': 'La necesidad de personal está copiada.',
  'vandrel.app.time.admin.scheduler.drawer.copy.allDone': 'El horario está copiado.',
  'vandrel.app.time.admin.scheduler.drawer.copy.duration_Week.shift': 'Semana: {0} turno del {1}',
  'vandrel.app.time.admin.scheduler.drawer.copy.duration_Week.shifts': 'Semana: {0} turnos del {1}',
  'vandrel.app.time.admin.scheduler.drawer.copy.duration_Week.need':
    'Semana: {0} necesidad del {1}',
  'vandrel.app.time.admin.scheduler.drawer.copy.duration_Week.needs':
    'Semana: {0} necesidades del {1}',
  'vandrel.app.time.admin.scheduler.drawer.copy.duration_Day.shift': 'Día: {0} turno del {1}',
  'vandrel.app.time.admin.scheduler.drawer.copy.duration_Day.shifts': 'Día: {0} turnos del {1}',
  'vandrel.app.time.admin.scheduler.drawer.copy.duration_Day.need': 'Día: {0} necesidad del {1}',
  'vandrel.app.time.admin.scheduler.drawer.copy.duration_Day.needs': 'Día: {0} necesidades del {1}',
  'vandrel.app.time.admin.scheduler.drawer.copy.GenericDateError': 'Ingrese una fecha cercana.',
  'vandrel.app.time.admin.scheduler.drawer.copy.MustStartOnOrAfter':
    'Debe comenzar a partir del {0}',
  'vandrel.app.time.admin.scheduler.drawer.copy.MustStartOn': 'Debe comenzar un {0}',
  'vandrel.app.time.admin.scheduler.drawer.copy.CannotCopyToSameDay':
    'El turno ya está en este día. Elija otro.',
  'vandrel.app.time.admin.scheduler.drawer.copy.CannotCopyToSameWeek':
    'Estos turnos ya están en esta semana. Elija otra.',

  'vandrel.app.time.admin.scheduler.drawer.grouping.title': 'Agrupar turnos',
  'vandrel.app.time.admin.scheduler.drawer.grouping.type': 'Agrupar por',
  'vandrel.app.time.admin.scheduler.drawer.grouping.details': 'Mostrar solo',
};
