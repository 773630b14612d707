import { fill } from '@vandrel/core/fill';
import type { ServerMessage } from '@vandrel/framework/messages';
import type { EntityId } from '../src/records/records';

const en = {
  PAYENTRY407: '{0} hours are more than {1} weeks have.',
  NETPAY101: 'Deductions and taxes are {0} more than the pay.',
  RATE102: '{0} an hour is below the minimum wage of {1}.',
  PAYCOMP103: 'The company has no pay component {0}.',
  CHECK104: 'This check is not part of the payroll any more.',
  FIGURE105: 'An entry for {0} is no amount that can be paid.',
  FIELD107: '“{0}” can’t be changed on a check.',
  GROSS108: 'Choose the earning that makes up the difference between net and gross pay.',
  GROSS109: 'No pay leaves {0} after taxes and deductions.',
  PRINT110: 'Your company doesn’t print checks itself.',
  PRINT111: 'This check has been printed and can no longer be changed.',
  RATE110: 'There is no pay rate yet. Enter it first, so that the hours are paid.',
  RATE111: 'Somebody else has entered another rate meanwhile.',
  BANK112: 'Somebody else has decided on this change meanwhile.',
  INVOICE113: 'This is not what the invoice says any more. Load the page again.',
  INVOICE114: 'We know no bank account with these numbers.',
  FILE115: 'Send a PDF or a picture of at most 5 MB.',
  STATUS164: 'This payroll has been submitted and can no longer be changed.',
  SUBMIT165: 'Somebody has changed this payroll since you reviewed it. Look at the new totals, then submit it.',
  SUBMIT166: 'There is no check in this payroll yet.',
  SUBMIT167: 'This payroll is too large for real-time payments. Choose another way to pay it.',
  HOLD201: 'The payroll came after its deadline. We check whether everybody can still be paid in time.',
  HOLD202: 'One payment is unusually high. We call you before we pay it.',
  HOLD203: 'An invoice of ours is unpaid. Pay it, and we can release the payroll.',
  HOLD204: 'Your invoice is paid. Release the payroll, and your people get their money.',
  HOLD205: 'We pay your people as soon as your wire transfer has arrived.',
  RELEASE116: 'This payroll has not been submitted yet.',
  REMIT301: 'Child support was taken from pay. Your company passes it on itself.',
  REPORT106: 'There is nothing to report before somebody is paid.',
  ACCESS401: '{0} has {1} open, so nothing was saved. Press the button again to take over.',
  ACCESS402: '{0} has taken over {1}, so nothing was saved. Press the button again to take it back.',
  ACCESS403: '{0} isn’t open for changes, so nothing was saved. Press the button again to open it.',
};
type Id = keyof typeof en;
const es: Record<Id, string> = {
  PAYENTRY407: '{0} horas son más de las que tienen {1} semanas.',
  NETPAY101: 'Las deducciones y los impuestos superan el pago en {0}.',
  RATE102: '{0} por hora está por debajo del salario mínimo de {1}.',
  PAYCOMP103: 'La empresa no tiene el componente de pago {0}.',
  CHECK104: 'Este cheque ya no forma parte de la nómina.',
  FIGURE105: 'Un valor de {0} no es un importe que se pueda pagar.',
  FIELD107: '«{0}» no se puede cambiar en un cheque.',
  GROSS108: 'Elija el ingreso que cubre la diferencia entre el pago neto y el bruto.',
  GROSS109: 'Ningún pago deja {0} después de impuestos y deducciones.',
  PRINT110: 'Su empresa no imprime cheques.',
  PRINT111: 'Este cheque ya se imprimió y no se puede cambiar.',
  RATE110: 'Todavía no hay una tarifa de pago. Introdúzcala primero para que se paguen las horas.',
  RATE111: 'Otra persona introdujo entretanto otra tarifa.',
  BANK112: 'Otra persona ya decidió sobre este cambio.',
  INVOICE113: 'La factura ya no dice esto. Vuelva a cargar la página.',
  INVOICE114: 'No conocemos ninguna cuenta bancaria con estos números.',
  FILE115: 'Envíe un PDF o una imagen de 5 MB como máximo.',
  STATUS164: 'Esta nómina ya se envió y no se puede cambiar.',
  SUBMIT165: 'Alguien cambió esta nómina después de que usted la revisó. Vea los totales nuevos y envíela.',
  SUBMIT166: 'Todavía no hay ningún cheque en esta nómina.',
  SUBMIT167: 'Esta nómina es demasiado grande para pagos en tiempo real. Elija otra forma de pago.',
  HOLD201: 'La nómina llegó después de la fecha límite. Comprobamos si todavía se puede pagar a todos a tiempo.',
  HOLD202: 'Un pago es inusualmente alto. Le llamaremos antes de hacerlo.',
  HOLD203: 'Hay una factura nuestra sin pagar. Páguela y podremos liberar la nómina.',
  HOLD204: 'Su factura está pagada. Libere la nómina y su personal recibirá su dinero.',
  HOLD205: 'Pagaremos a su personal en cuanto llegue su transferencia.',
  RELEASE116: 'Esta nómina todavía no se ha enviado.',
  REMIT301: 'Se dedujo manutención infantil del pago. Su empresa la transfiere por su cuenta.',
  REPORT106: 'No hay nada que informar antes de que se pague a alguien.',
  ACCESS401: '{0} tiene abierta {1}, así que no se guardó nada. Pulse otra vez el botón para continuar en su lugar.',
  ACCESS402: '{0} se hizo cargo de {1}, así que no se guardó nada. Pulse otra vez el botón para recuperarla.',
  ACCESS403: '{0} no está abierta para cambios, así que no se guardó nada. Pulse otra vez el botón para abrirla.',
};

/** A refusal, before it is known in which language and about which check. */
export interface Refusal {
  id: Id;
  args?: readonly string[];
}

export const message = ({ id, args = [] }: Refusal, language = '', about?: EntityId): ServerMessage => ({
  messageId: id,
  messageText: fill((language.startsWith('es') ? es : en)[id], args),
  messageStatus: 'ERROR',
  ...(about && { entityIdList: [about] }),
});
