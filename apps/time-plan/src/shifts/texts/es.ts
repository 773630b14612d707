import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.admin.shift.copiedBefore':
    'Su primera copia sí se guardó. Copie de nuevo solo si quiere las dos.',
  'vandrel.app.time.admin.shift.add': 'Agregar un turno',
  'vandrel.app.time.admin.shift.edit': 'Editar turno',
  'vandrel.app.time.admin.shift.saved': 'El turno está guardado.',
  'vandrel.app.time.admin.shift.startDay': 'Comienza el',
  'vandrel.app.time.admin.shift.start': 'Hora de inicio',
  'vandrel.app.time.admin.shift.endDay': 'Termina el',
  'vandrel.app.time.admin.shift.end': 'Hora de fin',
  'vandrel.app.time.admin.shift.reversed': 'Ingrese una hora posterior al comienzo del turno.',
  'vandrel.app.time.admin.shift.unitEnded':
    'Este departamento termina el {0}. Elija otro o un día anterior.',
  'vandrel.app.time.admin.shift.note': 'Nota para el empleado',
  'vandrel.app.time.admin.shift.paid': 'Horas pagadas',
  'vandrel.app.time.admin.shift.unpaid': 'Horas no pagadas',
  'vandrel.app.time.admin.shift.options': 'Opciones',
  'vandrel.app.time.admin.shift.copyDays': 'Copiar a otros días',
  'vandrel.app.time.admin.shift.copyPeople': 'Copiar a otros empleados',
  'vandrel.app.time.admin.shift.delete': 'Eliminar turno',
  'vandrel.app.time.admin.shift.availability.none': 'Sin disponibilidad',
  'vandrel.app.time.admin.shift.availability.noneText': '{0} prefiere no trabajar este día.',
  'vandrel.app.time.admin.shift.availability.open': 'Disponibilidad total',
  'vandrel.app.time.admin.shift.availability.openText': '{0} puede trabajar a cualquier hora.',
  'vandrel.app.time.admin.shift.availability.some': 'Disponibilidad parcial',
  'vandrel.app.time.admin.shift.availability.someText': '{0} puede trabajar a estas horas: {1}',
  'vandrel.app.time.admin.shift.conflict.several': '{0} tiene conflictos.',
  'vandrel.app.time.admin.shift.conflict.timeOff': '{0} tiene un turno durante: {1}.',
  'vandrel.app.time.admin.shift.conflict.break': '{0} tiene un conflicto con un descanso.',
  'vandrel.app.time.admin.shift.conflict.meal': '{0} tiene un conflicto con una comida.',
  'vandrel.app.time.admin.schedule.notify.toast.success': 'Se avisó a los empleados de sus turnos.',

  'vandrel.app.time.admin.drawers.AdminScheduleDrawers.DuplicateShiftDrawer.toast.success':
    'El turno está copiado.',
  'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleShiftDrawer.datePicker.shiftDate.label':
    'Días a los que copiarlo',
  'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleShiftDrawer.datePicker.shiftDate.daysSelected.label':
    'Días elegidos: {0}',
  'vandrel.app.time.admin.shift.copy': 'Copiar',
  'vandrel.app.time.admin.shift.copy.hint': 'Elija días dentro de las próximas dos semanas.',
  'vandrel.app.time.admin.shift.copy.reset': 'Borrar días',
  'vandrel.app.time.admin.shift.copy.people': 'Empleados a los que copiarlo',
  'vandrel.app.time.admin.shift.copy.own': 'Ya tiene este turno',
  'vandrel.app.time.admin.shift.copy.nobody': 'No hay nadie más a quien copiarlo.',
  'vandrel.app.time.admin.shift.copy.unitEnded':
    'El departamento de este turno termina el {0}. Elija días anteriores.',

  'vandrel.app.time.admin.shift.deleteWhich': '¿Eliminar {0}?',

  'vandrel.app.time.admin.shift.template.dayNumber': '{0} (día {1})',
  'vandrel.app.time.admin.shift.template.hours': 'Total de horas',
  'vandrel.app.time.admin.shift.template.allDays': 'Agregarlo a todos los días de la plantilla',
  'vandrel.app.time.admin.shift.template.noWeekends': 'Omitir los fines de semana',
  'vandrel.app.time.admin.shift.template.sameTime': 'Ingrese un final distinto del comienzo.',
  'vandrel.app.time.admin.shift.template.deleteText':
    'El turno se quitará de la plantilla. Los turnos ya publicados no cambian.',

  'vandrel.app.time.admin.shift.availability.title': 'Disponibilidad de {0}',
  'vandrel.app.time.admin.shift.availability.saved': 'La disponibilidad está guardada.',
  'vandrel.app.time.admin.shift.levels': 'Dónde trabaja',
  'vandrel.app.time.admin.shift.levels.title': 'Dónde trabaja {0}',
  'vandrel.app.time.admin.shift.levels.none': 'No hay ningún departamento asignado.',
  'vandrel.app.time.admin.shift.list.none': 'No hay turnos.',
  'vandrel.app.time.admin.shift.availability.unknown': 'Todavía no está en Tiempo y asistencia',
  'vandrel.app.time.admin.shift.availability.unknownText':
    'Puede programar a este empleado desde su primer día.',
  'vandrel.app.time.admin.shift.availability.denied':
    'No tiene permiso para ver la disponibilidad de este empleado.',
};
