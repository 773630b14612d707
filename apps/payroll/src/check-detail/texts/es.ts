import type { Key } from './en';

export const es: Record<Key, string> = {
  'payroll.check.title': 'Cheques',
  'payroll.check.checks': 'Cheques de este beneficiario',
  'payroll.check.failed': 'Los cheques no se cargaron',
  'payroll.check.none': 'No hay ningún cheque.',
  'payroll.check.payee': '{0} de {1}',
  'payroll.check.previous': 'Beneficiario anterior',
  'payroll.check.next': 'Beneficiario siguiente',

  'payroll.check.kind.REGULAR': 'Cheque {0}',
  'payroll.check.kind.VENDOR': 'Cheque {0}',
  'payroll.check.kind.PRE_CALCD': 'Precalculado',
  'payroll.check.kind.NTOG': 'Neto a bruto',
  'payroll.check.kind.GTON': 'Bruto a neto',
  'payroll.check.kind.MANUAL': 'Manual',
  'payroll.check.kind.VOID': 'Anulado',
  'payroll.check.kind.DISABILITY': 'Incapacidad',
  'payroll.check.number': 'N.º {0}',

  'payroll.check.net': 'Pago neto',
  'payroll.check.gross': 'Pago total',
  'payroll.check.hours': 'Horas',

  'payroll.check.settings': 'Pago y fechas',
  'payroll.check.deposit': 'Depósito directo',
  'payroll.check.depositBlocked': 'En esta nómina nadie recibe un depósito directo.',
  'payroll.check.depositTo': 'a la cuenta {0}',
  'payroll.check.timeOff': 'Acumula tiempo libre',
  'payroll.check.from': 'Paga desde',
  'payroll.check.to': 'Paga hasta',
  'payroll.check.datesTurned': 'El primer día no puede ser posterior al último.',

  'payroll.check.empty.header': '¿Eliminar este cheque?',
  'payroll.check.empty.text': 'Ya no tiene nada que pagar a {0}.',
  'payroll.check.delete': 'Eliminar cheque',
  'payroll.check.saved': 'El cheque está guardado.',
};
