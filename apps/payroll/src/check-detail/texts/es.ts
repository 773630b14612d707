import type { Key } from './en';

export const es: Record<Key, string> = {
  'payroll.check.title': 'Cheques',
  'payroll.check.checks': 'Cheques de este beneficiario',
  'payroll.check.failed': 'Los cheques no se cargaron',
  'payroll.check.none': 'Todavía no hay cheques',
  'payroll.check.payee': '{0} de {1}',
  'payroll.check.previous': 'Beneficiario anterior',
  'payroll.check.next': 'Beneficiario siguiente',

  'payroll.check.net': 'Pago neto',
  'payroll.check.gross': 'Pago bruto',
  'payroll.check.hours': 'Horas',

  'payroll.check.settings': 'Pago y fechas',
  'payroll.check.deposit': 'Depósito directo',
  'payroll.check.depositBlocked': 'El depósito directo está desactivado para esta nómina.',
  'payroll.check.depositTo': 'a la cuenta',
  'payroll.check.depositAmount': 'dólares',
  'payroll.check.depositPercent': '%',
  'payroll.check.depositMissing': 'Ingrese cuánto se deposita.',
  'payroll.check.timeOffBlocked': 'En esta nómina no se acumula tiempo libre.',
  'qel.payroll.app.drawer.directDepositPercent': 'Parte en %',
  'qel.payroll.app.drawer.directDepositAmount': 'Importe en $',
  'payroll.check.timeOff': 'Acumular tiempo libre',
  'payroll.check.from': 'Inicio del período de pago',
  'payroll.check.to': 'Fin del período de pago',
  'payroll.check.datesTurned': 'El primer día no puede ser posterior al último.',

  'payroll.check.empty.header': '¿Eliminar este cheque?',
  'payroll.check.empty.text': 'Ya no queda pago en él para {0}.',
  'payroll.check.delete': 'Eliminar cheque',
  'payroll.check.saved': 'El cheque está guardado.',
};
