import type { Key } from './en';

export const es: Record<Key, string> = {
  'payroll.sheet.label': 'Pagos por beneficiario y concepto',
  'payroll.sheet.keys':
    'Enter baja, Tab va a la derecha, F2 entra en una cifra. Alt + ↓ abre una lista. Mayús + F10 abre las acciones de la fila. Esc y luego Tab salen de la tabla.',
  'payroll.sheet.menu': 'Qué hacer con la fila',
  'payroll.sheet.menuOf': 'Acciones para {0}',
  'payroll.sheet.row': 'Fila {0}',
  'payroll.sheet.date': 'Fecha',
  'payroll.sheet.leftOut': 'Excluido',
  'payroll.sheet.noPath': 'No se puede mostrar el departamento en este momento.',

  'payroll.sheet.addRow': 'Agregar una fila',
  'payroll.sheet.deleteRow': 'Eliminar esta fila',
  'payroll.sheet.printHere': 'Imprimir en su empresa',
  'payroll.sheet.printElsewhere': 'Dejarnos la impresión',
  'payroll.sheet.emptyHeader': '¿Eliminar este cheque vacío?',
  'payroll.sheet.emptyText': 'No queda nada en el cheque de {0}.',

  'payroll.sheet.wider': 'Más ancha: Mayús + → · Más angosta: Mayús + ← · Mover: Alt + → o ←',
  'payroll.sheet.fullScreen': 'Usar toda la ventana',
  'payroll.sheet.normalScreen': 'Volver a la página',
};
