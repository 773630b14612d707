import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.admin.schedule.template.transfer': '{0}: {1}',
  'vandrel.app.time.admin.schedule.template.label': 'Plantillas de horario',
  'vandrel.app.time.admin.schedule.template.back': 'Horario',
  'vandrel.app.time.admin.schedule.template.failed':
    'No podemos abrir las plantillas en este momento',
  'vandrel.app.time.admin.schedule.template.none': 'Todavía no hay plantillas',
  'vandrel.app.time.admin.schedule.template.noneText':
    'Una plantilla contiene turnos que se repiten. Publíquela para agregarlos al horario de los empleados.',
  'vandrel.app.time.admin.schedule.template.new': 'Nueva plantilla',
  'vandrel.app.time.admin.schedule.template.edit': 'Editar la plantilla',
  'vandrel.app.time.admin.schedule.template.delete': 'Eliminar la plantilla',
  'vandrel.app.time.admin.schedule.template.options': 'Más opciones de {0}',
  'vandrel.app.time.admin.schedule.template.repeats': 'Se repite cada {0} días.',
  'vandrel.app.time.admin.schedule.template.repeatsDaily': 'Se repite cada día.',
  'vandrel.app.time.admin.schedule.template.byHand': 'Usted la publica manualmente.',
  'vandrel.app.time.admin.schedule.template.automatic':
    'Se publica automáticamente. Por ahora, está publicada hasta el {0}.',
  'vandrel.app.time.admin.schedule.template.automaticSoon': 'Se publica automáticamente.',
  'vandrel.app.time.admin.schedule.template.hours': 'Total de horas: {0}',
  'vandrel.app.time.admin.schedule.template.shifts': 'Turnos de {0}',
  'vandrel.app.time.admin.schedule.template.days': 'Días',
  'vandrel.app.time.admin.schedule.template.day': 'Día {0}',
  'vandrel.app.time.admin.schedule.template.earlier': 'Horas anteriores',
  'vandrel.app.time.admin.schedule.template.later': 'Horas siguientes',
  'vandrel.app.time.admin.schedule.template.addOn': 'Agregar un turno el {0}, día {1}',
  'vandrel.app.time.admin.schedule.template.free': 'Sin turnos',
  'vandrel.app.time.admin.schedule.template.noShifts': 'Esta plantilla todavía no tiene turnos',
  'vandrel.app.time.admin.schedule.template.addShifts': 'Agregar un turno',
  'vandrel.app.time.admin.schedule.template.dontShow': 'No volver a mostrar',

  'vandrel.app.time.admin.schedule.template.assign': 'Asignar empleados',
  'vandrel.app.time.admin.schedule.template.assigned': 'Empleados: {0}',
  'vandrel.app.time.admin.schedule.template.assign.apply': 'Aplicar',
  'vandrel.app.time.admin.schedule.template.assign.saved': 'Los empleados están asignados.',
  'vandrel.app.time.admin.schedule.template.assign.nobody': 'No hay nadie a quien asignar.',
  'vandrel.app.time.admin.schedule.template.assign.elsewhere':
    '{0} tiene otra plantilla asignada y se quitará de ella.',
  'vandrel.app.time.admin.schedule.template.assign.elsewhereMany':
    '{0} tienen otras plantillas asignadas y se quitarán de ellas.',
  'vandrel.app.time.admin.schedule.template.assign.other': '1 persona más',
  'vandrel.app.time.admin.schedule.template.assign.others': '{0} personas más',
  'vandrel.app.time.admin.schedule.template.employees': 'Empleados asignados',
  'vandrel.app.time.admin.schedule.template.nobody': 'Todavía no hay nadie asignado.',
  'vandrel.app.time.admin.schedule.template.ownedBy': 'Plantilla privada de {0}',

  'vandrel.app.time.admin.schedule.template.changed':
    'Otra persona ha cambiado los turnos de esta plantilla. Revíselos e inténtelo de nuevo.',
  'vandrel.app.time.admin.schedule.template.saved': 'La plantilla se guardó.',
  'vandrel.app.time.admin.schedule.template.name': 'Nombre',
  'vandrel.app.time.admin.schedule.template.nameMissing': 'Escriba un nombre.',
  'vandrel.app.time.admin.schedule.template.length': 'Se repite después de cuántos días',
  'vandrel.app.time.admin.schedule.template.lengthWrong': 'Escriba un número de días del 1 al {0}.',
  'vandrel.app.time.admin.schedule.template.start': 'Fecha del día 1',
  'vandrel.app.time.admin.schedule.template.owner': 'Propietario',
  'vandrel.app.time.admin.schedule.template.me': 'Yo',
  'vandrel.app.time.admin.schedule.template.isAutoPublish': 'Publicar automáticamente',
  'vandrel.app.time.admin.schedule.template.isAutoPublish.hint':
    'Los turnos nuevos se agregan a tiempo automáticamente.',
  'vandrel.app.time.admin.schedule.template.publishAt': 'Publicar a las',
  'vandrel.app.time.admin.schedule.template.publishUntil': 'Último día que se publica (opcional)',
  'vandrel.app.time.admin.schedule.template.overridesTemplates':
    'Reemplazar turnos de otras plantillas',
  'vandrel.app.time.admin.schedule.template.overridesTemplates.hint':
    'Se reemplazarán los turnos que otras plantillas agregaron automáticamente.',
  'vandrel.app.time.admin.schedule.template.overridesByHand':
    'Reemplazar turnos agregados manualmente',
  'vandrel.app.time.admin.schedule.template.overridesByHand.hint':
    'Se reemplazarán los horarios que se crearon a mano.',
  'vandrel.app.time.admin.schedule.template.isPrivate': 'Privada',
  'vandrel.app.time.admin.schedule.template.isPrivate.hint': 'Solo la ve su propietario.',

  'vandrel.app.time.admin.schedule.template.publish': 'Publicar',
  'vandrel.app.time.admin.schedule.template.publish.hint':
    'Elija los días en que los empleados reciben estos turnos.',
  'vandrel.app.time.admin.schedule.template.publish.autoHint':
    'Elija el primer día en que los empleados reciben estos turnos.',
  'vandrel.app.time.admin.schedule.template.publish.from': 'Primer día',
  'vandrel.app.time.admin.schedule.template.publish.to': 'Último día',
  'vandrel.app.time.admin.schedule.template.publish.effective': 'Desde',
  'vandrel.app.time.admin.schedule.template.grid.header.button.publish.toast.success':
    'La plantilla se publicó.',
  'vandrel.app.time.admin.schedule.template.left.card.delete.message':
    'Se eliminará “{0}”. Los turnos ya publicados no cambian.',
  'vandrel.app.time.admin.schedule.template.left.card.delete.successToast': '“{0}” se eliminó.',
};
