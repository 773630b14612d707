import type { Key } from './en';

export const es: Record<Key, string> = {
  'payroll.checkDate': 'Fecha de pago: {0}',
  'payroll.deadline': 'enviar {0}',
  'payroll.deadlinePassed': 'debía enviarse {0}',
  'payroll.status.INITIAL': 'Sin iniciar',
  'payroll.status.ENTRY': 'En curso',
  'payroll.status.SUBMITTED': 'Enviada',
  'payroll.status.HELD': 'Retenida',
  'payroll.status.RELEASED': 'Procesada',
  'payroll.status.PAID': 'Pagada',
  'payroll.open.INITIAL': 'Iniciar nómina',
  'payroll.open.ENTRY': 'Continuar',
  'payroll.open.SUBMITTED': 'Ver',
  'payroll.open.RELEASED': 'Ver',
  'payroll.noAccess.title': 'No puede procesar la nómina de esta empresa',
  'payroll.noAccess.text': 'Pida acceso a un administrador de la empresa.',
  'payroll.noAccess.toStaff': 'Su función no la incluye.',

  'payroll.center.title': 'Nómina',
  'payroll.center.toDo': 'Pendientes',
  'payroll.center.done': 'Enviadas',
  'payroll.center.checkStubs': 'Talones de pago',
  'payroll.center.voidCheck': 'Anular un cheque',
  'payroll.center.showAll': 'Mostrar las {0}',
  'payroll.center.emptyTitle': 'No hay ninguna nómina que procesar',
  'payroll.center.emptyText':
    'La próxima aparecerá aquí en cuanto se configure su período de pago.',

  'payroll.stage.title': 'Nómina del {0}',
  'payroll.stage.toCenter': 'Todas las nóminas',
  'payroll.stage.failedTitle': 'La nómina no se abrió',
  'payroll.stage.failedText': 'No se ha perdido nada. Inténtelo de nuevo en un momento.',
  'payroll.step.start': 'Iniciar',
  'payroll.step.enterPay': 'Ingresar pagos',
  'payroll.step.review': 'Revisar',
  'payroll.step.submit': 'Enviar',

  'payroll.start.title': '¿Cómo quiere comenzar?',
  'payroll.start.autoCreateChecks': 'Crear los cheques automáticamente',
  'payroll.start.enterChecksMyself': 'Ingresar todo por mi cuenta',
  'payroll.start.enterChecksMyselfText':
    'Aparecen todos los beneficiarios, y usted ingresa su pago.',
  'payroll.start.aiImport': 'Importar horas',
  'payroll.start.aiImportText':
    'Leeremos las horas de su archivo y crearemos cheques para que usted los revise.',
  'payroll.start.continue': 'Ingresar pagos',
  'payroll.start.using': 'Se crean cheques para',
  'payroll.start.employee': 'empleados con',
  'payroll.start.contractor': 'contratistas con',
  'payroll.start.employeeAndContractor': 'empleados y contratistas con',
  'payroll.start.salary': 'salario',
  'payroll.start.standardHours': 'horas habituales',
  'payroll.start.recurringHours': 'conceptos recurrentes',
  'payroll.start.andText': 'y',
  'payroll.start.timeCards': 'Incluyen las horas de las tarjetas de tiempo aprobadas.',
  'payroll.start.toTimeCards': 'Ir a las tarjetas de tiempo',
  'payroll.start.noDefaultPayPreferences':
    'Las preferencias de su empresa no incluyen cheques automáticos.',

  'payroll.why.onLeave': 'De licencia',
  'payroll.why.hasLeft': 'Ya no trabaja aquí',
  'payroll.why.noRate': 'Sin tarifa de pago',
  'payroll.why.openTimeCard': 'Tarjeta de tiempo sin aprobar',
  'payroll.why.changedTimeCard': 'La tarjeta de tiempo cambió',
  'payroll.why.noWages': 'Falta el salario o las horas',

  'payroll.unsaved.header': '¿Guardar antes de continuar?',
  'payroll.unsaved.one':
    'El pago de {0} beneficiario no se ha guardado. Se perderá si continúa sin guardar.',
  'payroll.unsaved.many':
    'Los pagos de {0} beneficiarios no se han guardado. Se perderán si continúa sin guardar.',
  'payroll.unsaved.save': 'Guardar y continuar',
  'payroll.unsaved.leave': 'Continuar sin guardar',

  'payroll.message.notSaved': 'Este cheque no se guardó. Guárdelo de nuevo.',
  'payroll.message.submitted':
    'Esta nómina se envió mientras tanto, por eso sus cambios no se guardaron.',
  'payroll.message.printed':
    'Este cheque se imprimió mientras tanto, por eso sus cambios no se guardaron.',
  'payroll.message.manyHours': 'Son más horas de las que tiene el período de pago.',
  'payroll.message.hiddenAmount':
    'Aquí hay horas o unidades que no se pagan: las reemplaza un importe que usted no puede ver. Pida que lo revise alguien que pueda ver los pagos.',
  'payroll.message.changedTimeCard':
    'La tarjeta de tiempo cambió después de completar este cheque. Para usarla, complete de nuevo el pago habitual.',
  'payroll.message.negativeHours': 'Las horas suman menos de cero.',
  'payroll.message.overtaken': 'Otra persona guardó aquí un pago distinto. Elija cuál conservar.',
  'payroll.message.faultyEntries':
    'Algunos valores faltan o no son correctos. Corríjalos y guarde de nuevo.',

  'payroll.section.NEWLY_ADDED_PAYEE': 'Nuevos',
  'payroll.section.HOURLY': 'Por hora',
  'payroll.section.SALARY': 'Con sueldo',
  'payroll.section.OTHER': 'Contratistas',
  'payroll.section.VENDOR': 'Proveedores',
  'payroll.usualEarnings': 'Conceptos habituales',

  'payroll.check.kind.REGULAR': 'Cheque {0}',
  'payroll.check.kind.VENDOR': 'Cheque {0}',
  'payroll.check.kind.PRE_CALCD': 'Cheque {0}, precalculado',
  'payroll.check.kind.NTOG': 'Cheque {0}, neto a bruto',
  'payroll.check.kind.GTON': 'Cheque {0}, bruto a neto',
  'payroll.check.kind.MANUAL': 'Cheque {0}, manual',
  'payroll.check.kind.VOID': 'Anulado',
  'payroll.check.kind.DISABILITY': 'Incapacidad',
  'payroll.check.number': 'N.º {0}',

  'payroll.delete.header': '¿Eliminar este cheque?',
  'payroll.delete.voidText': 'El cheque que anula vuelve a contar, y {0} conserva ese pago.',
  'payroll.delete.text': '{0}, {1}: también se eliminará el pago ingresado en él.',

  PAYEE_ROW_ADD_NOTE: 'Agregar una nota',
  PAYEE_ROW_NOTE_COUNT: 'Notas: {0}',

  'ASSIGNMENT SAVE ERROR':
    'El cheque está guardado, pero el reparto de su pago no. Inténtelo de nuevo.',
  'qel.payroll.app.assignmentSaveToastNotification': 'El reparto del pago está guardado.',
};
