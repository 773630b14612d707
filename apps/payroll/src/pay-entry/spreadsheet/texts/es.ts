import type { Key } from './en';

export const es: Record<Key, string> = {
  'payroll.sheet.label': 'Pagos por beneficiario y concepto',
  'payroll.sheet.keys':
    'Presione Enter para bajar, Tab para ir a la derecha y F2 para editar una celda. Alt + ↓ abre una lista. Mayús + F10 abre las acciones de una fila. Presione Esc y luego Tab para salir de la tabla.',
  'payroll.sheet.menu': 'Acciones de la fila',
  'payroll.sheet.menuOf': 'Acciones para {0}',
  'payroll.sheet.row': 'Fila {0}',
  'payroll.sheet.date': 'Fecha',
  'payroll.sheet.leftOut': 'Excluido',
  'payroll.sheet.memo': 'Informativo',
  'payroll.sheet.noPath': 'No se puede mostrar el departamento en este momento.',

  'payroll.sheet.addRow': 'Agregar una fila',
  'payroll.sheet.deleteRow': 'Eliminar esta fila',
  'payroll.sheet.printHere': 'Imprimir en su empresa',
  'payroll.sheet.printElsewhere': 'Que lo imprimamos nosotros',
  'payroll.sheet.emptyHeader': '¿Eliminar este cheque vacío?',
  'payroll.sheet.emptyText': 'Ya no queda pago en el cheque de {0}.',

  'payroll.sheet.wider': 'Más ancha: Mayús + → · Más angosta: Mayús + ← · Mover: Alt + → o ←',
  'payroll.sheet.fullScreen': 'Pantalla completa',
  'payroll.sheet.normalScreen': 'Salir de pantalla completa',
};
