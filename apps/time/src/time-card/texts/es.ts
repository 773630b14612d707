import type { Key } from './en';

export const es: Record<Key, string> = {
  'app.time.card.title': 'Tarjeta de tiempo',
  'app.time.card.views': 'Mostrar la tarjeta de tiempo por',
  'app.time.card.week': 'Semana',
  'app.time.card.period': 'Período de pago',
  'app.time.card.previousWeek': 'Semana anterior',
  'app.time.card.nextWeek': 'Semana siguiente',
  'app.time.card.previousPeriod': 'Período de pago anterior',
  'app.time.card.nextPeriod': 'Período de pago siguiente',
  'app.time.card.failed': 'No podemos mostrar su tarjeta de tiempo en este momento',
  'app.time.card.work': 'Trabajo',
  'app.time.card.nonwork': 'Tiempo libre',
  'app.time.card.unpaid': 'Sin pago',
  'app.time.card.total': 'Total',
  'app.time.card.hours': 'h',
  'app.time.card.now': 'ahora',
  'app.time.card.missing': 'falta',
  'app.time.card.empty': 'Sin registros',
  'app.time.card.mend': 'Falta un registro: {0}. Abra el día para agregarlo.',
  'app.time.card.lacking': 'Falta un registro: {0}',
  'app.time.shared.notes.error.invalidCharacters': 'Las notas no pueden contener < ni >.',
  'app.time.card.locked':
    'Estos días están bloqueados. Si algo no es correcto, consulte a su gerente.',
  'app.time.card.fill': 'Llenar la hoja de horas',
  'app.time.employee.timecard.timesheetSuccessfullySaved': 'Su hoja de horas está enviada.',
  'app.time.employee.timecard.approveall': 'Aprobar todo',
  'app.time.employee.timecard.approved': 'Aprobado',
  'app.time.employee.timecard.unapproved': 'Sin aprobar',
  'app.time.employee.timecard.error': 'Falta un registro',
  'app.time.employee.timecard.sent': 'Enviado a su gerente',
  'app.time.employee.timecard.approvedByManager': 'Aprobado por su gerente',
  'app.time.employee.timecard.approvalsubmittedtoast': 'Su aprobación está guardada.',
  'app.time.employee.timecard.changed':
    'Sus horas cambiaron desde que las abrió. Revíselas e inténtelo de nuevo.',
  'app.time.employee.timecard.unapprovalSaved': 'Su aprobación se retiró.',
  'app.time.employee.timecard.yourpunchsavedfor': 'Su registro del {0} está guardado.',
  'app.time.employee.timecard.ack.acknowledgement': 'Apruebe su tarjeta de tiempo',
  'app.time.employee.timecard.ack.text':
    'Al aprobar, confirma que estas horas son correctas y están completas.',
  'app.time.employee.timecard.ack.agree': 'Aprobar',

  'app.time.employee.timecarddrawer.approveday': 'Aprobar el día',
  'app.time.employee.timecarddrawer.unapproveday': 'Retirar la aprobación',
  'app.time.employee.timecarddrawer.locked':
    'Este día está bloqueado. Si algo no es correcto, consulte a su gerente.',
  'app.time.employee.timecarddrawer.running':
    'Podrá aprobar este día cuando haya registrado su salida.',
  'app.time.employee.timecarddrawer.sent':
    'Si ya lo envió, su gerente todavía tiene que revisarlo: no lo envíe otra vez.',
  'app.time.employee.timecarddrawer.sentAt':
    'Ya envió esto ({0}). Su gerente todavía tiene que revisarlo.',
  'app.time.employee.timecarddrawer.missing.3': 'Falta su salida',
  'app.time.employee.timecarddrawer.missing.5': 'Falta el final de la comida',
  'app.time.employee.timecarddrawer.missing.2': 'Falta su entrada',
  'app.time.employee.timecarddrawer.missing.4': 'Falta el inicio de la comida',
  'app.time.employee.timecarddrawer.missing.other': 'Falta un registro',
  'app.time.employee.timecarddrawer.time': 'Hora',
  'app.time.employee.timecarddrawer.day': 'Día',
  'app.time.employee.timecarddrawer.dayMissing': 'Ingrese el día.',
  'app.time.employee.timecarddrawer.note': 'Nota para su gerente',
  'app.time.employee.timecarddrawer.save': 'Guardar registro',
  'app.time.employee.timecarddrawer.transfer': 'Agregar un traslado',
  'app.time.employee.postshifttransferdrawer.arrived':
    'Su primer traslado, de las {0}, sí se guardó. Guarde de nuevo solo si también quiere agregar este.',
  'app.time.employee.postshifttransferdrawer.text':
    '¿A qué hora empezó a trabajar en otro departamento?',
  'app.time.employee.postshifttransferdrawer.transfererror':
    'Ingrese una hora entre las {0} y las {1}.',
  'app.time.employee.postshifttransferdrawer.toast': 'Su traslado está guardado.',

  'app.time.adjustments': 'Ajustes de pago',
  'app.time.adjustments.add': 'Agregar un ajuste',
  'app.time.adjustments.history': 'Historial',
  'app.time.adjustments.edit': 'Editar el ajuste',
  'app.time.adjustments.none': 'Aún no hay ajustes',
  'app.time.adjustments.noneText':
    'Aquí aparece lo que se le paga además de sus horas, como el millaje.',
  'app.time.adjustments.approve': 'Aprobar todo',
  'app.time.adjustments.changed':
    'Un importe cambió desde que abrió esto. Revíselo y apruébelo de nuevo.',
  'app.time.adjustments.otherType':
    'Otra persona cambió para qué es este ajuste mientras usted lo editaba. Sus cambios no se guardaron. Vuelva atrás para ver qué es ahora.',
  'app.time.adjustments.again': 'Ya está agregado',
  'app.time.adjustments.againText': 'Ese día ya tiene el mismo ajuste. ¿Quiere agregarlo de nuevo?',
  'app.time.adjustments.addAgain': 'Agregarlo de nuevo',
  'app.time.adjustments.approved': 'Sus ajustes están aprobados.',
  'app.time.adjustments.type': '¿Para qué es?',
  'app.time.adjustments.typeMissing': 'Elija para qué es.',
  'app.time.adjustments.choose': 'Elija',
  'app.time.adjustments.date': 'Día',
  'app.time.adjustments.dateMissing': 'Ingrese un día que no esté bloqueado: {0} o posterior.',
  'app.time.adjustments.change': 'Editar',
  'app.time.adjustments.deleteHeader': '¿Eliminar este ajuste?',
  'app.time.adjustments.deleteText': 'No se pagará, salvo que ya se haya enviado su nómina.',
  'app.time.adjustments.deleted': 'El ajuste se eliminó.',
  'app.time.employee.timecard.adjustmentsuccessfullysubmitted': 'Su ajuste está guardado.',
  'app.time.employee.payadjustmentdrawer.tabs.add.outside.date.range.header':
    '¿Guardarlo para otro período?',
  'app.time.employee.payadjustmentdrawer.tabs.add.outside.date.range':
    'Este día está fuera del período que muestra su tarjeta de tiempo. ¿Quiere guardarlo de todos modos?',

  'app.time.comp.title': 'Tiempo compensatorio',
  'app.time.comp.text':
    'Convierta sus horas extra en tiempo libre en vez de pago. Su gerente decide.',
  'app.time.comp.available': 'Puede solicitar hasta {0} h de este período.',
  'app.time.comp.hours': 'Horas',
  'app.time.comp.hoursWrong': 'Ingrese más de 0 horas y como máximo {0}.',
  'app.time.comp.ask': 'Solicitar tiempo compensatorio',
  'app.time.comp.saved': 'Su solicitud se envió.',
  'app.time.comp.arrived':
    'Su solicitud de {0} h ya se envió y no se puede cambiar. Solicite solo las horas adicionales que necesite.',
  'app.time.comp.pendingAlert':
    'Su solicitud de tiempo compensatorio espera la decisión de su gerente.',
  'app.time.comp.approvedAlert': '{0} h extra se convertirán en tiempo libre.',
  'app.time.comp.waiting': 'Pendiente',
  'app.time.comp.granted': 'Aprobada',
  'app.time.comp.denied': 'Rechazada',
};
