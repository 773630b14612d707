import type { Key } from './en';

export const es: Record<Key, string> = {
  'recommendations.title': 'Próximos pasos',
  'recommendations.urgent': 'Urgente',
  'recommendations.recommended': 'Recomendado',
  'recommendations.UNPAID_INVOICE.caption': 'Hay una factura sin pagar',
  'recommendations.UNPAID_INVOICE.description':
    'No podemos liberar sus nóminas hasta que se pague.',
  'recommendations.UNPAID_INVOICE.action': 'Pagar la factura',
  'recommendations.MISSING_PAY_RATE.caption': 'Faltan tarifas de pago',
  'recommendations.MISSING_PAY_RATE.description':
    '{0} personas no tienen tarifa de pago, así que no se les pueden pagar sus horas.',
  'recommendations.MISSING_PAY_RATE.descriptionSingular':
    '{1} no tiene tarifa de pago, así que no se le pueden pagar sus horas.',
  'recommendations.MISSING_PAY_RATE.action': 'Ingresar tarifas de pago',
  'recommendations.BANK_CHANGES.caption': 'Cuentas bancarias nuevas',
  'recommendations.BANK_CHANGES.description':
    '{0} personas quieren cobrar en otra cuenta. Estos cambios necesitan aprobación.',
  'recommendations.BANK_CHANGES.descriptionSingular':
    '{1} quiere cobrar en otra cuenta. Este cambio necesita aprobación.',
  'recommendations.BANK_CHANGES.action': 'Revisar los cambios de cuenta',
  'recommendations.MISSING_SSN.caption': 'Faltan números de Seguro Social',
  'recommendations.MISSING_SSN.description':
    'No tenemos los números de Seguro Social de {0} personas. Sus formularios de impuestos los necesitan.',
  'recommendations.MISSING_SSN.descriptionSingular':
    'No tenemos el número de Seguro Social de {1}. Sus formularios de impuestos lo necesitan.',
  'recommendations.MISSING_SSN.action': 'Solicitar los números que faltan',
  'recommendations.RUN_PAYROLL.caption': 'Su nómina vence',
  'recommendations.RUN_PAYROLL.description': 'Envíela ahora para que todos cobren a tiempo.',
  'recommendations.RUN_PAYROLL.action': 'Procesar la nómina',
};
