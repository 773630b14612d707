import type { Key } from './en';

export const es: Record<Key, string> = {
  'retirement.payroll.banner.hero.title': 'Aportes de sus nóminas',
  'retirement.payroll.banner.hero.desc':
    'Después de cada nómina, envíe lo que se dedujo para el plan.',
  'retirement.payroll.banner.hero.pi.client.desc':
    'Su nómina envía los aportes al plan automáticamente. Usted no tiene que hacer nada.',
  'retirement.payroll.banner.hero.button.addNewPayroll.label': 'Enviar aportes',
  'retirement.payroll.banner.hero.button.viewPlanYearTotals.label': 'Ver los totales anuales',
  'retirement.payroll.banner.summaryOfChange.title':
    'Empleados que han cambiado sus aportes desde el {1}: {0}',
  'retirement.payroll.banner.summaryOfChange.desc':
    'Vea qué ha cambiado antes de procesar la próxima nómina.',
  'retirement.payroll.banner.summaryOfChange.link': 'Descargar los cambios',

  'retirement.payrolls': 'Nóminas enviadas al plan',
  'retirement.payrolls.none': 'Todavía no hay nóminas',
  'retirement.payrolls.noneText': 'Las nóminas aparecen aquí cuando el plan tiene sus aportes.',
  'retirement.payrolls.checkDate': 'Fecha de pago',
  'retirement.payrolls.submitDate': 'Enviada el',
  'retirement.payrolls.totalAmount': 'Importe',
  'retirement.payrolls.confirmationNumber': 'Número de confirmación',
  'retirement.payrolls.actions': 'Acciones',
  'retirement.payrolls.actionsFor': 'Acciones para la nómina del {0}, {1}',
  'retirement.payrolls.employee': 'Empleado',
  'retirement.payrolls.contributions': 'Aportes',
  'retirement.payrolls.withdrawn': 'Total del débito',
  'retirement.payrolls.loanNumber.A': 'Préstamo A',
  'retirement.payrolls.loanAmount.A': 'Pago préstamo A',
  'retirement.payrolls.loanNumber.B': 'Préstamo B',
  'retirement.payrolls.loanAmount.B': 'Pago préstamo B',
  'retirement.payrolls.amountWrong': 'Escriba un importe, como 1,250.50.',
  'retirement.historySummaryTable.cell.action.viewDetails': 'Ver los detalles',
  'retirement.historySummaryTable.cell.action.exportInfo': 'Descargar como hoja de cálculo',

  'retirement.payrollHistoryDetails.title': 'Nómina del {0}',
  'retirement.payrollHistoryDetails.none': 'No se ha elegido ninguna nómina',
  'retirement.payrollHistoryDetails.backButton': 'Volver a los aportes de la nómina',
  'retirement.payrollHistoryDetails.correct': 'Para corregir una nómina ya enviada:',
  'retirement.payrollHistoryDetails.employees': 'Empleados de esta nómina',
  'retirement.payrollHistoryDetails.table.employeeId': 'ID: {0}',
  'retirement.payrollHistoryDetails.totals.title': 'Total del débito: {0}',
  'retirement.payrollHistoryDetails.totals.salary': 'Salario',
  'retirement.payrollHistoryDetails.totals.hours': 'Horas',
  'retirement.payrollHistoryDetails.totals.pretax': 'Aportes antes de impuestos',
  'retirement.payrollHistoryDetails.totals.catchup': 'Aportes adicionales',
  'retirement.payrollHistoryDetails.totals.match': 'Aporte equivalente del empleador',
  'retirement.payrollHistoryDetails.totals.catchupMatch': 'Aporte equivalente a los adicionales',
  'retirement.payrollHistoryDetails.totals.loan': 'Pagos de préstamos',
  'retirement.payrollHistoryDetails.totals.roth': 'Aportes Roth',
  'retirement.payrollHistoryDetails.totals.rothCatchup': 'Aportes Roth adicionales',
  'retirement.payrollHistoryDetails.totals.profitSharing': 'Participación en las ganancias',
  'retirement.payrollHistoryDetails.totals.safeHarborHEC': 'Aportes de puerto seguro',
  'retirement.payrollHistoryDetails.totals.socSecWages': 'Salario sujeto al Seguro Social',

  'retirement.annual.payroll.totals.banner.title':
    'Lo que ha ganado cada empleado en un año del plan',
  'retirement.annual.payroll.totals.banner.desc.before':
    'Las pruebas del plan se basan en estas cifras. Puede corregir las de este año y, hasta el 15 de marzo, las del año pasado.',
  'retirement.annual.payroll.totals.banner.desc.after':
    'Las pruebas del plan se basan en estas cifras. Puede corregir las de este año. El año pasado está cerrado.',
  'retirement.annualTotals.year': 'Año del plan',
  'retirement.annualTotals.none': 'No hay nóminas en {0}',
  'retirement.annualTotals.actionsFor': 'Acciones para {0}',
  'retirement.annualTotals.hoursWrong': 'Escriba las horas del año, como 2,080.',
  'retirement.annualTotals.saved': 'Guardado',
  'retirement.annualTotals.editEntry.button': 'Corregir',
  'retirement.annualTotals.editEntry.title': 'Totales de {1}: {0}',
  'retirement.annualTotals.editEntry.modal.salary': 'Salario',
  'retirement.annualTotals.editEntry.modal.hours': 'Horas',
  'retirement.annualTotals.editEntry.modal.socSecWages': 'Salario sujeto al Seguro Social',

  'retirement.new.payroll.title': '¿Qué nómina quiere enviar?',
  'retirement.new.payroll.desc': 'Los aportes se envían al plan nómina por nómina.',
  'retirement.new.payroll.checkDate.title': 'Fecha de pago',
  'retirement.new.payroll.checkDate.empty.error': 'Escriba la fecha de pago.',
  'retirement.new.payroll.checkDate.invalid.error': 'Escriba un día del {0} al {1}.',
  'retirement.new.payroll.repeated':
    'El plan ya tiene una nómina con esta fecha de pago. Continúe solo si esta es otra.',
  'retirement.new.payroll.late':
    'Han pasado más de siete días hábiles desde esta fecha de pago. Para un plan agrupado es tarde, y su proveedor podría comunicarse con usted.',
  'retirement.new.payroll.noBankAccount':
    'No hay una cuenta bancaria para el débito, así que no puede enviar aportes. Abra Configuración de la empresa, elija Cuentas bancarias y agregue una.',
  'retirement.new.payroll.how': '¿Cómo quiere ingresarla?',
  'retirement.new.payroll.file': 'Desde un archivo',
  'retirement.new.payroll.file.desc': 'Una hoja de cálculo con el salario y los aportes de todos.',
  'retirement.new.payroll.people': 'Elegir a quién se le pagó',
  'retirement.new.payroll.people.desc': 'Calculamos sus aportes y usted puede corregirlos.',

  'retirement.import.payroll.none': 'No hay ninguna nómina que enviar',
  'retirement.import.payroll.noneText': 'Primero elija cuál es.',
  'retirement.import.payroll.unfinished': 'Su borrador para el {0} todavía no se ha enviado',
  'retirement.import.payroll.unfinished.text':
    'Continúe donde lo dejó. Si empieza otra nómina, esta se descarta.',
  'retirement.import.payroll.unfinished.repeated':
    'El plan ya tiene una nómina con esta fecha de pago. Continúe solo si la suya es otra, o descarte su borrador.',
  'retirement.import.payroll.unfinished.running':
    'Todavía la estamos leyendo. Puede tardar unos minutos.',
  'retirement.import.payroll.unfinished.continue': 'Continuar el borrador',
  'retirement.import.payroll.unfinished.forget': 'Descartar el borrador',
  'retirement.import.payroll.dismiss': '¿Descartar sus cambios?',
  'retirement.import.payroll.dismiss.text':
    'Corrigió cifras de esta nómina. Sus correcciones se perderán.',
  'retirement.import.payroll.dismiss.yes': 'Descartar los cambios',
  'retirement.import.payroll.ready': '{1}: La nómina del {0} está lista para revisarse.',
  'retirement.import.payroll.notReady':
    '{1}: No podemos usar la nómina del {0}. Revise qué tiene de incorrecto.',
  'retirement.import.payroll.wait':
    'Puede tardar unos minutos. Puede salir de esta página: le avisaremos cuando esté lista.',
  'retirement.import.payroll.busy': 'Estamos leyendo la nómina',
  'retirement.import.payroll.done': 'La nómina se ha leído',
  'retirement.import.payroll.lost': 'No podemos ver ahora cómo va',
  'retirement.import.payroll.preparing': 'Estamos preparando los aportes',

  'retirement.import.payroll.step.upload': 'Archivo',
  'retirement.import.payroll.step.select': 'Empleados',
  'retirement.import.payroll.step.entries': 'Aportes',
  'retirement.import.payroll.step.review': 'Revisión',
  'retirement.import.payroll.select.stepper.stepOfSteps': 'Paso {0} de {1}',
  'retirement.import.payroll.edit.check.date': 'Cambiar la fecha de pago',
  'retirement.import.payroll.edit.check.date.desc':
    'Si cambia la fecha, empezará esta nómina de nuevo.',

  'retirement.import.payroll.upload.banner.title': 'Elija el archivo de la nómina',
  'retirement.import.payroll.upload.banner.desc': 'Aportes de la nómina del {0}',
  'retirement.import.payroll.upload.file': 'Su hoja de cálculo',
  'retirement.import.payroll.upload.limits':
    'Un archivo XLSX, XLS o CSV de hasta {0} MB, sin contraseña.',
  'retirement.import.payroll.upload.template': 'Descargar la plantilla',
  'retirement.import.payroll.upload.remove': 'Quitar {0}',
  'retirement.import.payroll.upload.finding': 'Revise esto',
  'retirement.import.payroll.upload.fine': 'Leímos su archivo. Empleados que contiene: {0}.',
  'retirement.import.payroll.upload.missing': 'Primero elija un archivo.',
  'retirement.import.payroll.upload.running': 'Espere hasta que se haya leído el archivo.',
  'retirement.import.payroll.upload.rejected':
    'No podemos usar esto. Corríjalo e inténtelo de nuevo.',
  'retirement.import.payroll.upload.unsafe':
    'No podemos abrir este archivo de forma segura. Tiene una contraseña o un virus. Quite la contraseña o empiece de nuevo con la plantilla.',

  'retirement.import.payroll.select.banner.title': 'Elija a quién se le pagó',
  'retirement.import.payroll.select.banner.desc': 'Nómina del {0}',
  'retirement.import.payroll.select.banner.linkText': 'Agregue a los empleados que faltan',
  'retirement.import.payroll.select.banner.desc2': 'en los datos de empleados del plan.',
  'retirement.import.payroll.select.count': 'Empleados elegidos:',
  'retirement.import.payroll.select.none': 'No hay empleados',
  'retirement.import.payroll.select.table.rowHeader.desc.id': 'ID: {0}',
  'retirement.import.payroll.select.table.header.participation.tooltip':
    '“Participación” indica si la persona aporta al plan. Elija a todos los que recibieron un pago, aunque no aporten.',
  'retirement.import.payroll.select.table.mobile.participation': 'Participación',
  'retirement.import.payroll.select.table.mobile.ssn': 'Número de Seguro Social',
  'retirement.import.payroll.select.table.mobile.employeeStatus': 'Empleo',
  'retirement.import.payroll.employeeStatus.A': 'Activo',
  'retirement.import.payroll.employeeStatus.I': 'Inactivo',
  'retirement.import.payroll.employeeStatus.T': 'Ya no trabaja aquí',

  'retirement.import.payroll.addInfo.banner.title': 'Complete los aportes',
  'retirement.import.payroll.addInfo.banner.desc':
    'Compruebe lo que se dedujo en la nómina del {0} y agregue lo que falta.',
  'retirement.import.payroll.edit.info.banner.title': 'Compruebe lo que dice el archivo',
  'retirement.import.payroll.edit.info.banner.desc':
    'Corrija lo que esté mal en la nómina del {0} y agregue lo que falta.',
  'retirement.import.payroll.selectAdd.title': 'Empleados y sus aportes',
  'retirement.import.payroll.selectAdd.table.rowHeaders.menu.editEntry': 'Editar',
  'retirement.import.payroll.addInfo.editModal.inputLabel.loanNumber': 'Número del préstamo {0}',
  'retirement.import.payroll.addInfo.editModal.inputLabel.loanAmount': 'Pago del préstamo {0}',
  'retirement.import.payroll.loanNumber.missing':
    'Escriba el número del préstamo. Solo tiene dígitos.',
  'retirement.import.payroll.missing': 'Empleados con datos faltantes o incorrectos: {0}',
  'retirement.import.payroll.contributionsWrong':
    'Revise los aportes. Escriba 0 donde no haya. Un empleado no puede aportar más que su salario.',
  'retirement.import.payroll.loanAmountWrong':
    'Revise el pago del préstamo. No puede superar lo que queda por pagar.',
  'retirement.import.payroll.missing.show': 'Mostrar solo a ellos',
  'retirement.import.payroll.incomplete': 'Primero complete lo que falta.',
  'retirement.import.payroll.state': 'Estado',
  'retirement.import.payroll.state.missing': 'Incompleto',
  'retirement.import.payroll.state.complete': 'Completo',
  'retirement.import.payroll.column.loanNumber': 'Número del préstamo',
  'retirement.import.payroll.column.loanAmount': 'Pago del préstamo',
  'retirement.import.payroll.column.other': 'Falta algo',

  'retirement.import.payroll.review.banner.title': 'Revise y envíe',
  'retirement.import.payroll.review.banner.desc':
    'Esto es lo que recibirá el plan por la nómina del {0}.',
  'retirement.import.payroll.review.missingBank.title': 'No hay una cuenta bancaria para el débito',
  'retirement.import.payroll.review.missingBank.description':
    'Abra Configuración de la empresa y elija Cuentas bancarias. Agregue una cuenta y vuelva: su nómina queda como está.',
  'retirement.import.payroll.review.missingBank.close': 'Volver a los aportes de la nómina',
  'retirement.import.reviewAndSubmit.totalsCard.title': 'Totales de esta nómina',
  'retirement.import.reviewAndSubmit.totalsCard.totalWithdrawal': 'Total del débito',
  'retirement.import.payroll.withdrawal': 'Débito',
  'retirement.import.payroll.account': 'De la cuenta',
  'retirement.import.payroll.submit': 'Enviar aportes',
  'retirement.import.payroll.repeat': '¿Enviar otra nómina de esta fecha?',
  'retirement.import.payroll.repeat.text':
    'El plan ya tiene una nómina con la fecha de pago {0}. Envíe esta solo si se trata de otra nómina.',
  'retirement.import.payroll.unknown': 'Todavía no sabemos si la nómina se envió',
  'retirement.import.payroll.notArrived': 'La nómina no se envió',
  'retirement.import.payroll.sent': 'Se enviaron los aportes de la nómina del {0}',
  'retirement.import.payroll.sent.number': 'Su número de confirmación es {0}.',
};
