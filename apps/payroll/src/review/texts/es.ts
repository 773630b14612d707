import type { Key } from './en';

export const es: Record<Key, string> = {
  'payroll.review.back': 'Cambiar pagos',
  'payroll.review.viewPay': 'Ver pagos',
  'payroll.review.submit': 'Enviar nómina',
  'payroll.review.submitAgain': 'Enviar de nuevo',
  'payroll.review.retry': 'Intentar de nuevo',
  'payroll.review.notAllowed':
    'Puede revisar esta nómina. Tiene que enviarla alguien con permiso para enviar nóminas.',
  'payroll.review.nobodyPaid': 'Todavía no se paga a nadie',
  'payroll.review.nobodyPaidText':
    'Ingrese el pago de al menos una persona. Después podrá enviar la nómina aquí.',

  'payroll.review.confirm.title': '¿Enviar esta nómina?',
  'payroll.review.confirm.text': 'Después de enviarla, ya no podrá cambiar los pagos.',
  'payroll.review.confirm.company': 'Empresa',
  'payroll.review.confirm.checks': 'Cheques',
  'payroll.review.confirm.method': 'Forma de pago',
  'payroll.review.confirm.date': 'Fecha de pago',
  'payroll.review.confirm.total': 'Pago total',
  'payroll.review.confirm.notYet': 'Todavía no',

  'payroll.review.sending': 'Su nómina se está enviando',
  'payroll.review.sendingText': 'Puede salir de esta página. Su nómina no se enviará dos veces.',
  'payroll.review.findingOut': 'Estamos comprobando si su nómina se envió',
  'payroll.review.findingOutText': 'Se perdió la conexión mientras se enviaba.',
  'payroll.review.unknown': 'No sabemos con certeza si su nómina se envió',
  'payroll.review.unknownText':
    'Se perdió la conexión mientras se enviaba. Compruébelo de nuevo en cuanto tenga conexión.',
  'payroll.review.checkAgain': 'Comprobar de nuevo',
  'payroll.review.notArrived': 'Su nómina no se envió',
  'payroll.review.notArrivedText':
    'Se perdió la conexión. Envíe su nómina de nuevo: no se pagará dos veces a nadie.',
  'payroll.review.standingFailed': 'No podemos saber si esta nómina se envió',
  'payroll.review.standingFailedText': 'Inténtelo de nuevo antes de enviarla.',

  'payroll.review.refused': 'Su nómina no se envió',
  'payroll.review.payChanged': 'Los pagos cambiaron desde que los revisó.',
  'payroll.review.payChangedTo': 'Los pagos cambiaron desde que los revisó: {0} ahora son {1}.',
  'payroll.review.refusedText': 'Inténtelo de nuevo o llame a su representante.',
  'payroll.review.about': '{0}, fecha de pago {1}: {2}',

  'payroll.review.submitted': 'Su nómina se ha enviado',
  'payroll.review.submittedBy': 'El {1} la envió {0}.',
  'payroll.review.submittedPaid': 'Estos cheques se pagarán el {0}.',
  'payroll.review.submittedNothing': 'No hay nada más que hacer.',
  'payroll.review.done': 'Esta nómina está terminada',
  'payroll.review.doneText': 'Estos cheques ya se pagaron. Su fecha de pago fue el {0}.',

  'payroll.review.payrollSubmitHighlightSingular': '{0} cosa requiere su atención',
  'payroll.review.payrollSubmitHighlightPlural': '{0} cosas requieren su atención',

  'payroll.review.wireTransferHoldHeader': 'Esta nómina necesita una transferencia bancaria',
  'payroll.review.wireTransferHoldMessage':
    'Pagaremos a todos en cuanto recibamos el dinero. Las instrucciones dicen qué hacer.',
  'payroll.review.payrollSubmitWireTransferHeader': 'Se necesita una transferencia bancaria',
  'payroll.review.payrollSubmitWireTransferClientInitializedGeneral':
    'Esta nómina supera el importe que podemos debitar. Transfiera el dinero para que llegue a más tardar el {0}.',
  'payroll.review.payrollSubmitWireTransferClientInitializedPEOKDS':
    'Esta nómina supera el importe que podemos debitar. Transfiera el dinero, incluidos los cargos por sus servicios, para que llegue a más tardar el {0}.',
  'payroll.review.payrollSubmitWireTransferVandrelInitialized':
    'Esta nómina supera el importe que solemos debitar. Cobraremos el dinero por transferencia el {0}.',
  'payroll.review.wireInstructions': 'Instrucciones de transferencia',
  'payroll.review.payrollSubmitHoldHeader': 'Llámenos, por favor',
  'payroll.review.payrollSubmitContactRepresentative':
    'Su representante tiene una pregunta sobre esta nómina antes de que se pueda pagar.',
  'payroll.review.payrollSubmitReviewingheader': 'Estamos revisando esta nómina',
  'payroll.review.payrollSubmitReviewingBody':
    'No tiene que hacer nada. Le llamaremos si tenemos preguntas.',
  'payroll.review.payrollSubmitBankChangesBody':
    'Han cambiado cuentas bancarias. Nos aseguramos de que los cambios sean suyos.',
  'payroll.review.payrollSubmitSuccessChecking': 'Estamos comprobando esta nómina',
  'payroll.review.payrollSubmitCheckingBody': 'Tarda unos minutos. No tiene que hacer nada.',
  'payroll.review.payrollSubmitSuccessMultiPayPeriodHoldHeader': 'Primero va una nómina anterior',
  'payroll.review.payrollSubmitSuccessMultiPayPeriodHoldBody':
    'Procesaremos esta nómina en cuanto se pague la anterior.',
  'payroll.review.payrollSubmitSuccessMultiReportingBody1':
    'Varias nóminas se declaran juntas. Esta espera a las demás.',
  'payroll.review.payrollSubmitReleasedHeader': 'Su nómina está programada',
  'payroll.review.payrollSubmitReleasedBodyLine1':
    'Se pagará con el método de pago más rápido que eligió.',
  'payroll.review.payrollSubmitBackDatedHeader': 'La fecha de pago ya pasó',
  'payroll.review.payrollSubmitBackDatedBody2':
    'Estamos comprobando qué impuestos vencen antes por esto.',
  'payroll.review.payrollSubmitQuarterPayrollHeader': 'Esta nómina es de un trimestre anterior',
  'payroll.review.payrollSubmitQuarterPayrollBody':
    'Corregiremos las declaraciones de ese trimestre y le llamaremos si necesitamos algo.',
  'payroll.review.payrollSubmitHoldTitle': 'Esta nómina está retenida',
  'payroll.review.multiHoldTitle': 'Esta nómina está retenida',
  'payroll.review.multiHoldMessage': 'Hay varios motivos.',
  'payroll.review.invoice': 'Factura {0}: {1}',
  'payroll.review.payInvoice': 'Pagar la factura',
  'payroll.review.toDashboard': 'Ir al tablero',
  'payroll.review.viewPayrollDetails': 'Ver detalles',

  'payroll.review.summary.total': 'Pago total',
  'payroll.review.summary.checks': 'Cheques',
  'payroll.review.summary.checkDate': 'Fecha de pago',
  'payroll.review.summary.businessDay': 'en {0} día hábil',
  'payroll.review.summary.businessDays': 'en {0} días hábiles',
  'payroll.review.summary.today': 'hoy',

  'payroll.review.totals.title': 'Ingresos',
  'payroll.review.totals.failed': 'Los totales no se cargaron',
  'payroll.review.totals.failedText': 'Podrá enviar la nómina cuando se carguen.',
  'payroll.review.totals.name': 'Concepto',
  'payroll.review.totals.hours': 'Horas',
  'payroll.review.totals.amount': 'Importe',
  'payroll.review.totals.memo': '{0} (no pagadas)',
  'payroll.review.totals.memoHours': 'Horas informativas (no pagadas)',
  'payroll.review.totals.payForHours': 'Pago por horas',
  'payroll.review.totals.workers': 'A empleados y contratistas',
  'payroll.review.totals.vendors': 'A proveedores',
  'payroll.review.totals.total': 'Pago total',
  'payroll.review.totals.preCheck': 'Cuando envíe la nómina, todos podrán ver lo que cobrarán.',

  'payroll.review.alerts.title': 'Antes de enviar',
  'payroll.review.alerts.nothing': 'No encontramos nada que corregir.',
  'payroll.review.alerts.nothingChecked':
    'No encontramos nada que corregir en lo que pudimos comprobar.',
  'payroll.review.alerts.unchecked':
    'No podemos comprobar esta nómina por usted. Revísela antes de enviarla.',
  'payroll.review.alerts.failed': 'No pudimos comprobar todo lo que puede faltar.',
  'payroll.review.alerts.withoutCheck': '{0} persona no recibirá cheque.',
  'payroll.review.alerts.withoutChecks': '{0} personas no recibirán cheque.',
  'payroll.review.alerts.doubtful': 'Revise el pago de {0} persona.',
  'payroll.review.alerts.doubtfulMany': 'Revise el pago de {0} personas.',
  'payroll.review.alerts.more': 'y {0} más',
  'payroll.review.alerts.PERSON': 'Falta verificar la cuenta bancaria nueva de {0} persona.',
  'payroll.review.alerts.PEOPLE_COUNT':
    'Falta verificar las cuentas bancarias nuevas de {0} personas.',
  'payroll.review.alerts.PERSON_NEEDS': '{0} cambio de cuenta bancaria necesita aprobación.',
  'payroll.review.alerts.PEOPLE_NEED': '{0} cambios de cuenta bancaria necesitan aprobación.',
  'payroll.review.alerts.bankChanges': 'Revisar cambios de cuenta',
  'payroll.review.alerts.unprinted': 'Los cheques de {0} no se han impreso.',
  'payroll.review.alerts.hiddenCheck': '{0} beneficiario todavía no puede ver su cheque.',
  'payroll.review.alerts.hiddenChecks':
    '{0} cheques todavía no pueden ser vistos por sus beneficiarios.',

  'payroll.review.payment.title': 'Método de pago',
  'payroll.review.payment.ACH': 'Depósito directo estándar',
  'payroll.review.payment.ACHText': 'En la fecha de pago, como siempre.',
  'payroll.review.payment.SDACH': 'Depósito directo el mismo día',
  'payroll.review.payment.SDACHText': 'En la fecha de pago, aunque la envíe el día anterior.',
  'payroll.review.payment.RTP': 'Pago en tiempo real',
  'payroll.review.payment.RTPText': 'En segundos, si el banco lo acepta.',
  'payroll.review.payment.check': 'Cheques impresos',
  'payroll.review.payment.asUsual': 'Su método habitual',
  'payroll.review.payment.closed':
    'No disponible para esta nómina. Su representante puede decirle por qué.',
  'payroll.review.payment.allBanks': 'Los bancos de todos aceptan pagos en tiempo real.',
  'payroll.review.payment.learnMore': 'Comparar',
  'payroll.review.payment.change': 'Cambiar',
  'payroll.review.payment.blocked':
    'El depósito directo está desactivado para esta nómina. Todos reciben un cheque impreso.',
  'payroll.review.payment.failed': 'Los métodos de pago no se cargaron',
  'payroll.review.payment.failedText': 'Si la envía ahora, la nómina se paga como siempre.',
  'payroll.review.payment.failedLater': 'Su nómina no se ve afectada.',
  'payroll.review.payment.usual': 'Esta nómina se paga como siempre.',
  'payroll.review.payment.fastFailed':
    'No pudimos comprobar qué métodos de pago más rápidos están disponibles.',
  'payroll.review.payment.releasedWarning':
    'Esta nómina ya se envió. Para cambiar cómo se paga, envíela de nuevo.',
  'payroll.review.payment.changed': 'Envíe la nómina para aplicar este cambio.',
  'payroll.review.payment.premium':
    'Se debe enviar {0}. Después, solo el procesamiento premium permite pagar a todos a tiempo.',

  'payroll.review.delivery.title': 'Entrega de cheques impresos',
  'payroll.review.delivery.failed': 'La entrega no se cargó',
  'payroll.review.delivery.failedText': 'Esto no retrasa su nómina.',
  'payroll.review.delivery.to': 'Para {0}',
  'payroll.review.delivery.change': 'Cambiar',

  'payroll.review.reports.PYRJRN': 'Registro de nómina',
  'payroll.review.reports.PFEPREPRO': 'Estimación de fondos para la nómina',
  'payroll.review.reports.CASHREQ': 'Fondos necesarios',
  'payroll.review.reports.EESHFLDEDNOTTKN': 'Deducciones no cubiertas',
  'payroll.review.reports.AGYVNDJRNL': 'Registro de agencias y proveedores',
  'payroll.review.reports.JOB': 'Costos por trabajo',
  'payroll.review.reports.LABOR': 'Distribución de la mano de obra',
  'payroll.review.reports.title': 'Informes',
  'payroll.review.reports.text': 'Vea la nómina en detalle.',
  'payroll.review.reports.unavailable':
    'Lo sentimos, no se pueden generar informes. Llame a su representante de Vandrel para recibir ayuda.',
  'payroll.review.reports.none': 'No hay informes que pueda abrir.',
  'payroll.review.reports.noneChosen': 'No ha elegido ningún informe.',
  'payroll.review.reports.failed': 'No pudimos obtener los informes',
  'payroll.review.reports.failedText': 'Esto no afecta a su nómina.',
  'payroll.review.reports.create': 'Crear informes',
  'payroll.review.reports.viewAll': 'Abrir todos',
  'payroll.review.reports.downloadAll': 'Descargar todos',
  'payroll.review.reports.manage': 'Elegir informes',
  'payroll.review.reports.started': 'En curso',
  'payroll.review.reports.notStarted': 'Sin crear todavía',
  'payroll.review.reports.notice':
    'Los informes tardan un momento. Puede seguir trabajando: los encontrará aquí.',
  'payroll.review.reports.blocked': 'Su navegador bloqueó algunos informes. Ábralos en la lista.',

  'payroll.review.manage.title': 'Elegir informes',
  'payroll.review.manage.text': '¿Qué informes quiere y en qué formato?',
  'payroll.review.manage.custom': 'Sus propios informes',
  'payroll.review.manage.customFailed': 'Sus propios informes no se cargaron.',
  'payroll.review.manage.remember': 'Usar esta elección también en las próximas nóminas',
  'payroll.review.manage.apply': 'Aplicar',

  'payroll.review.details.title': 'Por qué esta nómina está retenida',
  'payroll.review.details.checkDate': 'Fecha de pago: {0}',
  'payroll.review.details.none': 'Nada retiene esta nómina.',

  'payroll.review.wire.title': 'Transferencia bancaria',
  'payroll.review.wire.amount': 'Importe',
  'payroll.review.wire.date': 'Debe llegar a más tardar el',
  'payroll.review.wire.dateVandrel': 'Lo cobraremos el',
  'payroll.review.wire.bank': 'Banco',
  'payroll.review.wire.routing': 'Número de ruta',
  'payroll.review.wire.account': 'Número de cuenta',
  'payroll.review.wire.reference': 'Referencia',
  'payroll.review.wire.steps': 'Qué hacer',
  'payroll.review.wire.unknown': 'Verá las instrucciones aquí después de enviar la nómina.',
  'payroll.review.wire.wireThresholdInstructionsClientInitiatedStepOne':
    'Pida a su banco una transferencia por el importe de arriba.',
  'payroll.review.wire.wireThresholdInstructionsClientInitiatedStepTwo':
    'Dé a su banco la cuenta y la referencia exactamente como aparecen aquí.',
  'payroll.review.wire.wireThresholdInstructionsClientInitiatedStepThree':
    'Asegúrese de que el dinero llegue a más tardar en la fecha de arriba.',
  'payroll.review.wire.wireThresholdInstructionsClientInitiatedStepFour':
    'Pagaremos a todos en cuanto llegue. No tiene que volver a enviar nada.',
  'payroll.review.wire.wireThresholdInstructionsVandrelInitiatedStepOne':
    'Asegúrese de que su cuenta cubra el importe en la fecha de arriba.',
  'payroll.review.wire.wireThresholdInstructionsVandrelInitiatedStepTwo':
    'Lo cobraremos por transferencia y pagaremos a todos. No tiene que hacer nada más.',

  'qel.payroll.app.drawer.quickPaymentOptions.title': 'Método de pago',
  'qel.payroll.app.drawer.quickPaymentOptions.cardHeader.quickPaymentsTitle': 'Pagos más rápidos',
  'qel.payroll.app.drawer.quickPaymentOptions.cardHeader.myOptionsTitle': 'Sus opciones',
  'qel.payroll.app.drawer.quickPaymentOptions.cardHeader.updateBtn': 'Actualizar',
  'qel.payroll.app.drawer.quickPaymentOptions.rtpWorkerEligibility.infoIcon.tileMessage':
    '{1} de {2} personas pueden recibir pagos en tiempo real. Las demás cobran de la forma habitual.',
  'qel.payroll.app.drawer.quickPaymentOptions.rtpWorkerEligibility.infoIcon.reviewAndSubmitMessage':
    'De quienes cobran ahora, {1} de {2} pueden recibir pagos en tiempo real. Los demás cobran de la forma habitual.',
  'qel.payroll.app.drawer.quickPaymentOptions.rtpWorkerEligibility.retryLink':
    'Comprobar de nuevo qué bancos aceptan pagos en tiempo real',
  'qel.payroll.app.drawer.quickPaymentOptions.rtpWorkerEligibility.checkBackLater':
    'Ahora no podemos comprobar qué bancos aceptan pagos en tiempo real. Inténtelo más tarde.',
};
