import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.batch': 'Edición masiva de tarjetas de tiempo',
  'vandrel.app.time.batch.type': 'Tipo',
  'vandrel.app.time.batch.day': 'Día',
  'vandrel.app.time.batch.days': 'Días',
  'vandrel.app.time.batch.from': 'Primer día',
  'vandrel.app.time.batch.to': 'Último día',
  'vandrel.app.time.batch.time': 'Hora',
  'vandrel.app.time.batch.repeated': 'También el',
  'vandrel.app.time.batch.note': 'Nota',
  'vandrel.app.time.batch.where': 'Asignado a',
  'vandrel.app.time.batch.home': 'Los niveles laborales habituales de cada empleado',
  'vandrel.app.time.batch.asIs': 'Dejar como está',
  'vandrel.app.time.batch.notified': '¿A quién se debe avisar?',
  'vandrel.app.time.batch.notified.text':
    'Esto puede tardar un poco. Enviaremos un correo cuando esté listo.',
  'vandrel.app.time.batch.email': 'Correo electrónico (opcional)',

  'vandrel.app.time.batch.fault.day': 'Ingrese una fecha válida.',
  'vandrel.app.time.batch.fault.tooEarly': 'Elija el {0} o un día posterior.',
  'vandrel.app.time.batch.fault.tooLate': 'Elija el {0} o un día anterior.',
  'vandrel.app.time.batch.fault.reversed': 'Elija un día que no sea anterior al primero.',
  'vandrel.app.time.batch.fault.tooMany': 'Elija {0} días como máximo.',
  'vandrel.app.time.batch.fault.note':
    'Ingrese un motivo de hasta 100 caracteres, sin " % * ; < = > +.',
  'vandrel.app.time.batch.fault.email':
    'Ingrese una dirección de correo, por ejemplo ana@example.com.',
  'vandrel.app.time.batch.fault.where': 'Elija a qué se asigna este trabajo.',

  'vandrel.app.time.batch.punch': 'Agregar un registro',
  'vandrel.app.time.batch.punch.text':
    'Cuando todo un equipo no pudo registrar su entrada o salida.',
  'vandrel.app.time.batch.punch.done': 'El registro se agregó.',

  'vandrel.app.time.batch.work': 'Agregar turnos de trabajo',
  'vandrel.app.time.batch.work.text': 'Las mismas horas para todos, en uno o varios días.',
  'vandrel.app.time.batch.work.done': 'Los turnos de trabajo se agregaron.',

  'vandrel.app.time.batch.nonWork': 'Agregar un turno sin trabajo',
  'vandrel.app.time.batch.nonWork.text': 'Un día festivo, o un día en que estuvieron cerrados.',
  'vandrel.app.time.batch.nonWork.done': 'El turno sin trabajo se agregó.',

  'vandrel.app.time.batch.delete': 'Eliminar tarjetas de tiempo',
  'vandrel.app.time.batch.delete.text':
    'Eliminar los registros de los días que elija. Los ajustes de pago y el tiempo libre solicitado se conservan.',
  'vandrel.app.time.batch.delete.askTitle': '¿Eliminar estos registros?',
  'vandrel.app.time.batch.delete.ask': 'Empleados: {0}. Días: {1}. Esto no se puede deshacer.',
  'vandrel.app.time.batch.delete.done': 'Los registros de estas tarjetas de tiempo se eliminaron.',

  'vandrel.app.time.batch.reassign': 'Reasignar niveles laborales',
  'vandrel.app.time.batch.reassign.text':
    'Pasar el trabajo existente a otro departamento o trabajo.',
  'vandrel.app.time.batch.reassign.done': 'El trabajo se reasignó.',

  'vandrel.app.time.batch.close': 'Cerrar o bloquear tarjetas de tiempo',
  'vandrel.app.time.batch.close.text':
    'Para todos, hasta el día que elija. Antes verá lo que todavía falta.',
  'vandrel.app.time.batch.close.done': 'Las tarjetas de tiempo se cerraron o bloquearon.',
  'vandrel.app.time.batch.close.kind': 'Acción',
  'vandrel.app.time.batch.close.CLOSE': 'Cerrar: nadie puede cambiarlas',
  'vandrel.app.time.batch.close.LOCK': 'Bloquear: solo los administradores pueden cambiarlas',
  'vandrel.app.time.batch.close.day': 'Hasta este día inclusive',

  'vandrel.app.time.batch.open': 'Abrir tarjetas de tiempo',
  'vandrel.app.time.batch.open.text':
    'Permitir que las tarjetas cerradas o bloqueadas se cambien de nuevo.',
  'vandrel.app.time.batch.open.done': 'Las tarjetas de tiempo se abrieron.',
  'vandrel.app.time.batch.open.day': 'Desde este día',
  'vandrel.app.time.batch.open.then': 'Después',
  'vandrel.app.time.batch.open.locked': 'Bloquear estas tarjetas de tiempo después de abrirlas',

  'vandrel.app.time.batch.forecast': 'Llenar tarjetas con las horas previstas',
  'vandrel.app.time.batch.forecast.text': 'Llenar los próximos días con las horas programadas.',
  'vandrel.app.time.batch.forecast.done':
    'Las tarjetas de tiempo se llenaron con las horas previstas.',

  'vandrel.app.time.batch.reprocess': 'Volver a procesar tarjetas de tiempo',
  'vandrel.app.time.batch.reprocess.text':
    'Recalcular las horas de todos después de cambiar una regla.',
  'vandrel.app.time.batch.reprocess.done': 'Las tarjetas de tiempo se recalcularon.',

  'vandrel.app.time.batch.check.list': 'Lo que todavía falta hasta ese día',
  'vandrel.app.time.batch.check.name': 'Empleado',
  'vandrel.app.time.batch.check.missing': 'Registros faltantes',
  'vandrel.app.time.batch.check.unapproved': 'Días sin aprobar',

  'vandrel.app.time.batch.adjustments': 'Administrar ajustes de pago',
  'vandrel.app.time.batch.adjustments.text':
    'Agregar el mismo bono o gasto para muchos empleados, o eliminar ajustes de pago.',
  'vandrel.app.time.batch.adjustments.done': 'Los ajustes de pago se cambiaron.',
  'vandrel.app.time.batch.adjustments.kind': 'Acción',
  'vandrel.app.time.batch.adjustments.ADD_PAYADJUSTMENT': 'Agregar un ajuste de pago',
  'vandrel.app.time.batch.adjustments.DELETE_PAYADJUSTMENT': 'Eliminar ajustes de pago',
  'vandrel.app.time.batch.adjustments.type': 'Ajuste de pago',
  'vandrel.app.time.batch.adjustments.typeMissing': 'Elija un ajuste de pago.',
  'vandrel.app.time.batch.adjustments.choose': 'Elegir…',
  'vandrel.app.time.batch.adjustments.all': 'Todos',
  'vandrel.app.time.batch.adjustments.amount': 'Importe por persona',

  'vandrel.app.time.batch.modifiers': 'Administrar modificadores',
  'vandrel.app.time.batch.modifiers.text':
    'Aplicar otra tarifa de pago, puntos o diferenciales de turno, o quitarlos.',
  'vandrel.app.time.batch.modifiers.done': 'Los modificadores se cambiaron.',
  'vandrel.app.time.batch.modifiers.action': 'Acción',
  'vandrel.app.time.batch.modifiers.APPLY_MODIFIERS': 'Aplicar',
  'vandrel.app.time.batch.modifiers.REMOVE_MODIFIERS': 'Quitar',
  'vandrel.app.time.batch.modifiers.which': 'Modificadores',
  'vandrel.app.time.batch.modifiers.missing': 'Elija al menos un modificador.',
  'vandrel.app.time.batch.modifiers.clear': 'Borrar todo',
  'vandrel.app.time.batch.modifiers.rate': 'Otra tarifa por hora',
  'vandrel.app.time.batch.modifiers.rateMissing':
    'Ingrese una tarifa mayor que 0, por ejemplo 21.50.',
  'vandrel.app.time.batch.modifiers.rule': 'Grupo de reglas de puntos',
  'vandrel.app.time.batch.modifiers.ruleMissing': 'Elija un grupo de reglas.',
  'vandrel.app.time.batch.modifiers.points': 'Puntos',
  'vandrel.app.time.batch.modifiers.pointsMissing': 'Ingrese los puntos, por ejemplo 1.5.',
  'vandrel.app.time.batch.modifiers.differential': 'Diferencial de turno',
  'vandrel.app.time.batch.modifiers.differentialMissing': 'Elija un diferencial de turno.',
  'vandrel.app.time.batch.modifiers.start': 'Desde',
  'vandrel.app.time.batch.modifiers.end': 'Hasta',
  'vandrel.app.time.batch.modifiers.choose': 'Elegir…',
  'vandrel.app.time.batch.modifiers.any': 'Todos',
  'vandrel.app.time.batch.modifiers.another': 'Agregar otro',
  'vandrel.app.time.batch.modifiers.fewer': 'Quitar el último',
  'vandrel.app.time.batch.modifiers.where': 'Niveles laborales',
  'vandrel.app.time.batch.modifiers.home': 'Usar los niveles laborales habituales de cada empleado',
};
