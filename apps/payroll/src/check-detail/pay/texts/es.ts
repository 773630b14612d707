import type { Key } from './en';

export const es: Record<Key, string> = {
  'payroll.pay.earning': 'Ingresos',
  'payroll.pay.otherItem': 'Otros conceptos',
  'payroll.pay.deduction': 'Deducciones',
  'payroll.pay.vendor': 'Pago',
  'payroll.pay.leaveOut': 'No incluir {0} en este cheque',
  'payroll.pay.takeAfterAll': 'Incluir {0} otra vez',
  'payroll.pay.leftOut': 'No se incluye en este cheque',
  'payroll.pay.printed': 'Este cheque ya está impreso y no se puede cambiar.',
  'payroll.pay.depositWarning':
    'Este cheque no tiene pago, pero una de sus deducciones va a una cuenta bancaria. Exclúyala si no debe pagarse otra vez.',

  'payroll.line.rate': 'Tarifa',
  'payroll.line.calcRate': 'Tarifa calculada',
  'payroll.line.customRate': 'Tarifa propia',
  'payroll.line.amount': 'Importe',
  'payroll.line.calcAmount': 'Importe calculado',
  'payroll.line.customAmount': 'Importe propio',
  'payroll.line.grossUpTo': 'Cubre la diferencia hasta el pago bruto',
  'payroll.line.hr': '{0}/h',
  'payroll.line.unit': '{0}/unidad',
  'payroll.line.shift': 'turno {0}',
  'payroll.line.additionalRate': '{0} más',
  'payroll.line.overtimeFactor': '{0} veces la tarifa habitual',
  'payroll.line.additionalAmount.ADD': 'con {0} más',
  'payroll.line.additionalAmount.SUBTRACT': 'con {0} menos (-)',
  'payroll.line.additionalAmount.MULTIPLY': 'por {0} (x)',
  'payroll.line.additionalAmount.DIVIDE': 'dividido por {0} (/)',
  'payroll.line.RATE_X_UNITS': 'Tarifa por unidades',
  'payroll.line.RATE_X_HOURS': 'Tarifa por horas',

  'payroll.pay.standard': 'Pagar el importe habitual',
  'payroll.pay.standard.header': '¿Pagar el importe habitual?',
  'payroll.pay.standard.text':
    'Esto reemplaza el pago de este cheque. Se perderán los cambios sin guardar.',
  'payroll.pay.standard.hiddenText':
    'Esto reemplaza todo el pago de este cheque, también el que usted no puede ver, como un bono. Se perderán los cambios sin guardar.',
  'payroll.pay.standard.extraText':
    'Esto también reemplaza el bono u otro pago adicional de este cheque.',
  'payroll.pay.standard.hiddenNo': 'Conservar el pago',
  'payroll.pay.standard.yes': 'Pagar el importe habitual',
  'payroll.pay.standard.no': 'Conservar mis cambios',

  'payroll.pay.addCheck': 'Agregar un cheque',
  'payroll.pay.addCheck.REGULAR': 'Cheque normal',
  'payroll.pay.addCheck.NET_TO_GROSS': 'De neto a bruto',
  'payroll.pay.addCheck.GROSS_TO_NET': 'De bruto a neto',
  'payroll.pay.addCheck.MANUAL_PRE_CALC_CHECK': 'Cheque manual',
  'payroll.pay.addCheck.template': 'Con una plantilla',
  'payroll.pay.templates': 'Plantillas de cheques',
  'payroll.pay.templates.text': 'Agrega un cheque con los conceptos de la plantilla.',
  'payroll.pay.templates.none': 'Todavía no hay plantillas',
  'payroll.pay.templates.use': 'Usar',
  'payroll.pay.chooseGrossUp': 'Elija un ingreso',
  'payroll.pay.calculate': 'Calcular',
  'payroll.pay.manual': 'manual',

  'qel.payroll.app.checkView.netPayAmount': 'Pago neto',
  'qel.payroll.app.checkView.grossUpTo': 'Se paga como',
  'qel.payroll.app.message.field112': '{0}: ingrese un importe de {1} a {2}.',
  'qel.payroll.app.drawer.preCalc.info.createCheck.title': 'Cheque {0}',
  'qel.payroll.app.drawer.preCalc.info.createCheck.n2g': 'De neto a bruto',
  'qel.payroll.app.drawer.preCalc.info.createCheck.g2n': 'De bruto a neto',
  'qel.payroll.app.drawer.preCalc.info.createCheck.manual': 'nuevo',
  'qel.payroll.app.drawer.preCalc.info.createCheck.n2gSub':
    'Ingrese el pago neto. Calcularemos el pago bruto.',
  'qel.payroll.app.drawer.preCalc.info.createCheck.g2nSub':
    'Ingrese el pago bruto. Calcularemos el pago neto después de impuestos y deducciones.',
  'qel.payroll.app.drawer.preCalc.info.createCheck.manualSub':
    'Registre el pago que {0} ya recibió, con los impuestos retenidos.',
};
