import {
  createRefuseWith,
  type Refusal as RefusalWith,
  refusalTranslator,
} from '@vandrel/sandbox/refusals';

const en = {
  PAYENTRY407: '{0} hours is more than this pay period has ({1}).',
  NETPAY101: 'Deductions and taxes are {0} more than the pay.',
  NETPAY102: 'Deductions and taxes are more than the pay.',
  NETPAY103: 'Taxes and deductions leave {0}, but the net pay is {1}. Correct one of them.',
  NETPAY104: 'The net pay isn’t what taxes and deductions leave. Correct one of them.',
  RATE102: '{0} an hour is below the minimum wage of {1}.',
  RATE103:
    'Overtime of {0} an hour is less than the regular rate of {1}. Change the overtime rate, too.',
  RATE104: 'The pay rate is below the minimum wage of {1}.',
  RATE105: 'Overtime is paid less than regular hours. Change the overtime rate, too.',
  PAYCOMP103: 'Your company doesn’t use pay component {0}.',
  CHECK104: 'This check isn’t part of the payroll anymore.',
  FIGURE105: 'The entry for {0} isn’t a valid amount.',
  FIELD107: '“{0}” can’t be changed on a check.',
  GROSS108: 'Choose the earning that makes up the difference between net and gross pay.',
  GROSS109: 'No gross pay leaves {0} after taxes and deductions.',
  GROSS110: 'No gross pay leaves this net pay after taxes and deductions.',
  PRINT110: 'Your company doesn’t print its own checks.',
  RATE110: 'There’s no pay rate yet. Enter one so the hours can be paid.',
  BANK113: 'Your company’s approval rules send this change to someone else. See it in Approvals.',
  RATE121: 'No one can be paid a rate of {0}.',
  SCHEDULE131: 'Choose how often you pay people.',
  SCHEDULE132: 'Enter the first day of pay period {0}.',
  SCHEDULE133: 'Enter the payday for pay period {0}.',
  SCHEDULE134:
    'The second pay period can’t start on {0}. It has to start within a month of the first.',
  SCHEDULE135: 'For the pay period ending {0}, the payday can be from {1} to {2}, not {3}.',
  SCHEDULE136: 'It’s too late for a payday on {0}. The earliest one is {1}.',
  INVOICE114: 'We can’t find a bank account with these numbers.',
  FILE115: 'Send a PDF or an image of up to 5 MB.',
  FILE122: 'The file is larger than 5 MB.',
  FILE123: 'There are no hours in this file.',
  FILE124:
    'We can’t tell whose hours these are. Name one column “Employee name” or “Employee number”.',
  DEPOSIT120: 'The direct deposit shares add up to {0}%. They can’t be more than 100%.',
  DATES117: 'The last day of the pay period is before the first day.',
  DATES118: 'The new check date has already passed.',
  DATES119: 'Banks are closed on the new check date. Choose another day.',
  SUBMIT166: 'This payroll has no checks yet.',
  SUBMIT167: 'This payroll is too large for real-time payments. Choose another payment method.',
  HOLD201: 'This payroll is late. We need to check whether everyone can still be paid on time.',
  HOLD202: 'One payment is unusually high. We’ll call you before we pay it.',
  HOLD203: 'One of our invoices is unpaid. Pay it so we can release your payroll.',
  HOLD204: 'Your invoice is paid. Release the payroll so everyone gets paid.',
  HOLD205: 'We’ll pay everyone as soon as we receive your wire transfer.',
  HOLD206: 'We’re reviewing this payroll before we pay it.',
  CHARGE122: 'Your company doesn’t have “{0}” anymore. Choose something else.',
  JOB123: 'A job can’t end before today.',
  ARREARS125: 'Only {1} is still owed for {0}.',
  PAY126:
    'The hours or units for {0} aren’t paid: an amount that you can’t see takes their place. Ask someone who can see pay to check it.',
  SHARES124: 'The shares add up to {0}%. They have to be 100%.',
  RELEASE116: 'This payroll hasn’t been submitted yet.',
  REMIT301: 'Child support of {1} was deducted from {0}’s pay. Your company has to send it itself.',
  REMIT302: 'Child support was deducted from {0}’s pay. Your company has to send it itself.',
  REPORT106: 'There’s nothing to report until someone is paid.',
  VOID123: 'A voided check can’t be changed.',
};
type Id = keyof typeof en;
const es: Record<Id, string> = {
  PAYENTRY407: '{0} horas son más de las que tiene este período de pago ({1}).',
  NETPAY101: 'Las deducciones y los impuestos superan el pago en {0}.',
  NETPAY102: 'Las deducciones y los impuestos superan el pago.',
  NETPAY103:
    'Los impuestos y las deducciones dejan {0}, pero el pago neto es {1}. Corrija uno de los dos.',
  NETPAY104:
    'El pago neto no es lo que dejan los impuestos y las deducciones. Corrija uno de los dos.',
  RATE102: '{0} por hora está por debajo del salario mínimo de {1}.',
  RATE103:
    'Las horas extra a {0} por hora valen menos que la tarifa normal de {1}. Cambie también la tarifa de las horas extra.',
  RATE104: 'La tarifa de pago está por debajo del salario mínimo de {1}.',
  RATE105:
    'Las horas extra valen menos que las normales. Cambie también la tarifa de las horas extra.',
  PAYCOMP103: 'Su empresa no usa el componente de pago {0}.',
  CHECK104: 'Este cheque ya no forma parte de la nómina.',
  FIGURE105: 'El valor de {0} no es un importe válido.',
  FIELD107: '“{0}” no se puede cambiar en un cheque.',
  GROSS108: 'Elija el ingreso que cubre la diferencia entre el pago neto y el bruto.',
  GROSS109: 'Ningún pago bruto deja {0} después de impuestos y deducciones.',
  GROSS110: 'Ningún pago bruto deja este pago neto después de impuestos y deducciones.',
  PRINT110: 'Su empresa no imprime cheques.',
  RATE110: 'Todavía no hay una tarifa de pago. Ingrésela para que se puedan pagar las horas.',
  BANK113:
    'Según las reglas de su empresa, otra persona revisa este cambio. Véalo en Aprobaciones.',
  RATE121: 'No se puede pagar a nadie una tarifa de {0}.',
  SCHEDULE131: 'Elija cada cuánto paga.',
  SCHEDULE132: 'Escriba el primer día del período {0}.',
  SCHEDULE133: 'Escriba la fecha de pago del período {0}.',
  SCHEDULE134:
    'El segundo período no puede empezar el {0}. Tiene que empezar menos de un mes después del primero.',
  SCHEDULE135:
    'Para el período que termina el {0}, la fecha de pago puede ser del {1} al {2}, no el {3}.',
  SCHEDULE136: 'Ya es tarde para pagar el {0}. La primera fecha posible es el {1}.',
  INVOICE114: 'No encontramos ninguna cuenta bancaria con estos números.',
  FILE115: 'Envíe un PDF o una imagen de 5 MB como máximo.',
  FILE122: 'El archivo pesa más de 5 MB.',
  FILE123: 'No hay horas en este archivo.',
  FILE124:
    'No sabemos de quién son estas horas. Llame a una columna “Employee name” o “Employee number”.',
  DEPOSIT120: 'Las partes del depósito directo suman {0}%. No pueden pasar del 100%.',
  DATES117: 'El último día del período de pago es anterior al primero.',
  DATES118: 'La nueva fecha de pago ya pasó.',
  DATES119: 'Los bancos están cerrados en la nueva fecha de pago. Elija otro día.',
  SUBMIT166: 'Esta nómina todavía no tiene cheques.',
  SUBMIT167: 'Esta nómina es demasiado grande para pagos en tiempo real. Elija otra forma de pago.',
  HOLD201:
    'Esta nómina está atrasada. Tenemos que comprobar si todavía se puede pagar a todos a tiempo.',
  HOLD202: 'Un pago es inusualmente alto. Le llamaremos antes de hacerlo.',
  HOLD203: 'Una de nuestras facturas está sin pagar. Páguela para que podamos liberar su nómina.',
  HOLD204: 'Su factura está pagada. Libere la nómina para que todos cobren.',
  HOLD205: 'Pagaremos a todos en cuanto recibamos su transferencia.',
  HOLD206: 'Estamos revisando esta nómina antes de pagarla.',
  CHARGE122: 'Su empresa ya no tiene “{0}”. Elija otra cosa.',
  JOB123: 'Un trabajo no puede terminar antes de hoy.',
  ARREARS125: 'De {0} solo se deben todavía {1}.',
  PAY126:
    'Las horas o unidades de {0} no se pagan: las reemplaza un importe que usted no puede ver. Pida que lo revise alguien que pueda ver los pagos.',
  SHARES124: 'Las partes suman {0}%. Juntas tienen que ser 100%.',
  RELEASE116: 'Esta nómina todavía no se ha enviado.',
  REMIT301:
    'Se dedujeron {1} de manutención infantil del pago de {0}. Su empresa tiene que enviarlos por su cuenta.',
  REMIT302:
    'Se dedujo manutención infantil del pago de {0}. Su empresa tiene que enviarla por su cuenta.',
  REPORT106: 'No hay nada que informar hasta que se le pague a alguien.',
  VOID123: 'Un cheque anulado no se puede cambiar.',
};

export type Refusal = RefusalWith<Id>;
export const message = refusalTranslator(en, es);

const withoutAmounts: Partial<Record<Id, Id>> = {
  NETPAY101: 'NETPAY102',
  NETPAY103: 'NETPAY104',
  RATE102: 'RATE104',
  RATE103: 'RATE105',
  GROSS109: 'GROSS110',
  REMIT301: 'REMIT302',
};
/** Returns the message without amounts, for users who may not see pay. */
export const hidingPay = (refusal: Refusal): Refusal => ({
  ...refusal,
  id: withoutAmounts[refusal.id] ?? refusal.id,
});

/** Refuses a request with a message that the page shows. For problems that the user can solve. */
export const refuseWith = createRefuseWith(message, 409);
