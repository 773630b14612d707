import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.admin.hub.tasks.approvals': 'Por aprobar',
  'vandrel.app.time.admin.hub.tasks.actionItems': 'Pendientes',
  'vandrel.app.time.admin.stage.header.title': 'Tareas de tiempo',
  'vandrel.app.time.admin.tasks.all': 'Todas las tareas de tiempo',
  'vandrel.app.time.admin.tasks.back': 'Tareas',
  'vandrel.app.time.admin.tasks.count': '{0} por resolver',
  'vandrel.app.time.admin.tasks.failed': 'No se pudieron cargar estas tareas.',
  'vandrel.app.time.admin.tasks.none': 'Está al día',
  'vandrel.app.time.admin.tasks.none.text':
    'Las solicitudes nuevas y los registros faltantes aparecerán aquí.',
  'vandrel.app.time.admin.tasks.noneHere': 'No hay nada que revisar aquí',
  'vandrel.app.time.admin.tasks.andOne': 'y 1 persona más',
  'vandrel.app.time.admin.tasks.andOthers': 'y {0} personas más',
  'vandrel.app.time.admin.tasks.due.over': 'Vencida',
  'vandrel.app.time.admin.tasks.due.today': 'Vence hoy',
  'vandrel.app.time.admin.tasks.due.tomorrow': 'Vence mañana',
  'vandrel.app.time.admin.tasks.due.in': 'Vence en {0} días',
  'vandrel.app.time.admin.tasks.WAITING': 'Tarjeta de tiempo bloqueada',
  'vandrel.app.time.admin.tasks.FIX': 'Corregir',
  'vandrel.app.time.admin.tasks.REVIEW': 'Revisar',

  'vandrel.app.time.admin.tasks.TimeOffRequest': 'Tiempo libre',
  'vandrel.app.time.admin.tasks.TimeOffRequest.cancellation': 'Cancelar tiempo libre',
  'vandrel.app.time.admin.tasks.BuyoutRequest': 'Pago de tiempo libre',
  'vandrel.app.time.admin.tasks.BuyoutRequest.cancellation': 'Cancelar pago de tiempo libre',
  'vandrel.app.time.admin.tasks.CompTimeRequest': 'Tiempo compensatorio',
  'vandrel.app.time.admin.tasks.ShiftSwapPost': 'Turno ofrecido',
  'vandrel.app.time.admin.tasks.ShiftSwapPick': 'Solicitud de turno disponible',
  'vandrel.app.time.admin.tasks.MissingPunch': 'Registro faltante',
  'vandrel.app.time.admin.tasks.PayAdjustmentRequest': 'Ajuste de pago',
  'vandrel.app.time.admin.tasks.TimeCardException': 'Excepción',

  'vandrel.app.time.admin.tasks.end.AccessDenied': 'Usted no puede decidir esto',
  'vandrel.app.time.admin.tasks.end.AccessDenied.text':
    'No tiene permiso. Pida acceso a un administrador de su empresa.',
  'vandrel.app.time.admin.tasks.end.taskNoLongerValid': 'Aquí no queda nada por hacer',
  'vandrel.app.time.admin.tasks.end.taskNoLongerValid.text':
    'Alguien ya lo resolvió, se retiró la solicitud, o ya no le corresponde a usted.',
  'vandrel.app.time.admin.tasks.end.wrongCompany': 'Esto es de otra empresa',
  'vandrel.app.time.admin.tasks.end.wrongCompany.text': 'Solo se puede resolver allí.',

  'vandrel.app.time.admin.tasks.end.notOffered': 'Esto no se puede decidir aquí',
  'vandrel.app.time.admin.tasks.end.notOffered.text':
    'Es posible que se haya retirado o que no esté disponible para su empresa.',

  'vandrel.app.time.admin.tasks.approve': 'Aprobar',
  'vandrel.app.time.admin.tasks.deny': 'Rechazar',
  'vandrel.app.time.admin.tasks.denyAll': 'Rechazar todas',
  'vandrel.app.time.admin.tasks.submit': 'Enviar',
  'vandrel.app.time.admin.tasks.save': 'Guardar',
  'vandrel.app.time.admin.tasks.acknowledge': 'Marcar como revisado',
  'vandrel.app.time.admin.tasks.edit': 'Editar',
  'vandrel.app.time.admin.tasks.comment': 'Comentario para el empleado (opcional)',
  'vandrel.app.time.admin.tasks.comment.approve': 'Aprobar esta solicitud',
  'vandrel.app.time.admin.tasks.comment.deny': 'Rechazar esta solicitud',
  'vandrel.app.time.admin.tasks.comment.submit': 'Enviar sus decisiones',
  'vandrel.app.time.admin.drawers.AddCommentTaskDrawer.toast.request.approved.message':
    'La solicitud está aprobada.',
  'vandrel.app.time.admin.drawers.AddCommentTaskDrawer.toast.request.denied.message':
    'La solicitud está rechazada.',
  'vandrel.app.time.admin.tasks.partly': 'Algunos días están aprobados; los demás, rechazados.',

  'vandrel.app.time.admin.tasks.hours': '{0} h',
  'vandrel.app.time.admin.tasks.type': 'Tipo',
  'vandrel.app.time.admin.tasks.what': 'Qué',
  'vandrel.app.time.admin.tasks.day': 'Día',
  'vandrel.app.time.admin.tasks.days': 'Días',
  'vandrel.app.time.admin.tasks.time': 'Hora',
  'vandrel.app.time.admin.tasks.where': 'Dónde',
  'vandrel.app.time.admin.tasks.asked': 'Solicitada el',
  'vandrel.app.time.admin.tasks.note': 'Nota',
  'vandrel.app.time.admin.tasks.mgrNote': 'Comentario del gerente',
  'vandrel.app.time.admin.tasks.decided.approved': 'Aprobada por',
  'vandrel.app.time.admin.tasks.decided.partly': 'Aprobada en parte por',
  'vandrel.app.time.admin.tasks.decided.denied': 'Rechazada por',
  'vandrel.app.time.admin.tasks.message': 'Detalles',
  'vandrel.app.time.admin.tasks.noteWrong': 'Escriba una nota. No puede contener < ni >.',

  'vandrel.app.time.admin.drawers.TimeOffRequestTaskDrawer.alert.title.cancel':
    'Este tiempo libre ya está aprobado',
  'vandrel.app.time.admin.drawers.TimeOffRequestTaskDrawer.alert.content.cancel':
    'El empleado quiere cancelarlo. Si usted lo aprueba, vuelven a ser días de trabajo.',
  'vandrel.app.time.admin.tasks.low': 'El saldo no alcanza para estos días.',
  'vandrel.app.time.admin.tasks.available': 'Disponible ahora',
  'vandrel.app.time.admin.tasks.payable': 'Se puede pagar',
  'vandrel.app.time.admin.tasks.unlimited': 'Sin límite',
  'vandrel.app.time.admin.tasks.requested': 'Solicitado',
  'vandrel.app.time.admin.tasks.returned': 'Devuelto',
  'vandrel.app.time.admin.tasks.remaining': 'Restante',
  'vandrel.app.time.admin.tasks.balanceThen': 'Saldo al {0}',
  'vandrel.app.time.admin.tasks.individually': 'Aprobar o rechazar cada día',
  'vandrel.app.time.admin.tasks.individually.hint': 'Días que se aprueban. Los demás se rechazan.',
  'vandrel.app.time.admin.tasks.together': 'Aprobar o rechazar todos los días juntos',
  'vandrel.app.time.admin.tasks.others': 'También ausentes esos días',
  'vandrel.app.time.admin.tasks.others.none': 'Nadie más está ausente.',
  'vandrel.app.time.admin.tasks.overtime': 'Horas extra trabajadas',

  'vandrel.app.time.admin.tasks.mendedOne': 'El registro se agregó.',
  'vandrel.app.time.admin.tasks.mended': 'Los registros se agregaron.',
  'vandrel.app.time.admin.tasks.locked':
    'La tarjeta de tiempo de este día está bloqueada. Es posible que no pueda cambiarla.',
  'vandrel.app.time.admin.tasks.worked': '{0} – {1}',
  'vandrel.app.time.admin.tasks.yourNote': 'Su nota',
  'vandrel.app.time.admin.tasks.elsewhere': 'Cambiar {0}',
  'vandrel.app.time.admin.tasks.elsewhere.department': 'Cambiar departamento',
  'vandrel.app.time.admin.drawers.TimeCardExceptionTaskDrawer.acknowledge.success':
    'La excepción está revisada.',

  'vandrel.app.time.admin.tasks.poster': 'Lo ofrece',
  'vandrel.app.time.admin.tasks.offered':
    'Si usted lo aprueba, otras personas pueden solicitar este turno.',
  'vandrel.app.time.admin.tasks.open.one':
    'Una persona puede tener este turno. Elija quién lo recibe; a los demás se les rechaza.',
  'vandrel.app.time.admin.tasks.open.several':
    'Hasta {0} personas pueden tener este turno. Elija quién lo recibe; a los demás se les rechaza.',
  'vandrel.app.time.admin.tasks.full':
    'No quedan turnos. Para elegir a otra persona, quite primero una de sus elecciones.',
  'vandrel.app.time.admin.tasks.wouldWorkOver': '{0} extra esa semana',
  'vandrel.app.time.admin.tasks.conflict': 'Trabaja en otro lugar o está ausente a esa hora',
  'vandrel.app.time.admin.tasks.approveAnyway': '¿Aprobar de todos modos?',
  'vandrel.app.time.admin.tasks.overtimeWarning': 'Con este turno, {0} puede tener horas extra.',
  'vandrel.app.time.admin.tasks.conflictWarning':
    'Trabaja en otro lugar o está ausente a esa hora: {0}.',
  'vandrel.app.time.admin.tasks.wages': 'Estimar salarios',
  'vandrel.app.time.admin.tasks.wages.title': 'Salarios estimados por este turno',
  'vandrel.app.time.admin.tasks.wages.unknown': 'Desconocido',
  'vandrel.app.time.admin.tasks.wages.failed': 'No se pudieron estimar los salarios.',

  'vandrel.app.time.admin.tasks.units': 'Ingresado',
  'vandrel.app.time.admin.tasks.rate': 'Tarifa',
  'vandrel.app.time.admin.tasks.amount': 'Importe',
  'vandrel.app.time.admin.tasks.hidden': 'Usted no puede ver importes',
  'vandrel.app.time.admin.tasks.editAdjustment': 'Editar el ajuste de pago',
  'vandrel.app.time.admin.tasks.adjusted': 'El ajuste de pago se guardó.',
  'vandrel.app.time.admin.tasks.acknowledged': 'El ajuste de pago está revisado.',

  'vandrel.app.time.admin.timeOff.gotIt': 'Entendido',
  'vandrel.app.time.admin.timeOff.refused.locked': 'La tarjeta de tiempo está bloqueada',
  'vandrel.app.time.admin.timeOff.refused.locked.text':
    'Estos días no se pueden cambiar. Hable con quien bloqueó la tarjeta de tiempo.',
  'vandrel.app.time.admin.timeOff.refused.closed': 'La tarjeta de tiempo está cerrada',
  'vandrel.app.time.admin.timeOff.refused.closed.text':
    'El período de pago de estos días ya terminó. Si aún se le debe este tiempo libre al empleado, agréguelo a la próxima nómina y ajuste el saldo.',
  'vandrel.app.time.admin.timeOff.refused.maxNegative': 'El saldo no alcanza',
  'vandrel.app.time.admin.timeOff.refused.maxNegative.text':
    'Con estos días, el saldo quedaría por debajo de lo que permite la política.',
  'vandrel.app.time.admin.timeOff.refused.overtaken': 'Esta solicitud cambió',
  'vandrel.app.time.admin.timeOff.refused.overtaken.text':
    'Se resolvió o se cambió después de que usted la abrió.',
  'vandrel.app.time.admin.timeOff.refused.failed': 'Su decisión no se guardó',
  'vandrel.app.time.admin.timeOff.refused.failed.text':
    'Algo salió mal. Inténtelo de nuevo en un momento.',
  'vandrel.app.time.admin.timeOff.refused.unsure': 'No pudimos confirmar su decisión',
  'vandrel.app.time.admin.timeOff.refused.unsure.text':
    'Es posible que se haya guardado. Inténtelo de nuevo en un momento.',
};
