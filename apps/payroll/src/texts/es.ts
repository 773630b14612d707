import type { Key } from './en';

export const es: Record<Key, string> = {
  'payroll.center.title': 'Nómina',
  'payroll.center.failed': 'Las nóminas no se cargaron.',
  'payroll.center.retry': 'Intentar de nuevo',
  'payroll.center.empty': 'No hay ninguna nómina que procesar.',
  'payroll.center.noAccess': 'No puede procesar la nómina de esta empresa.',
  'payroll.center.checkDate': 'Se paga el {0}',
  'payroll.center.period': '{0} a {1}',
  'payroll.center.submitBy': 'Enviar antes del {0}',
  'payroll.status.INITIAL': 'Sin iniciar',
  'payroll.status.ENTRY': 'En curso',
  'payroll.status.SUBMITTED': 'Enviada',
  'payroll.status.RELEASED': 'Terminada',
  'payroll.message.notReached': 'No hay conexión. Lo que ha introducido sigue aquí: guárdelo de nuevo cuando vuelva a tener conexión.',
  'payroll.message.notSaved': 'Este cheque no se guardó. Guárdelo de nuevo.',
  'payroll.message.faultyEntries': 'Algunos valores no son importes. Corríjalos y guarde de nuevo.',
};
