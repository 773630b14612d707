import type { Key } from './en';

export const es: Record<Key, string> = {
  'void.title': 'Anular un cheque',
  'void.toPayrollCenter': 'Nómina',

  'void.payee': '¿A quién se le pagó?',
  'void.payees': 'Personas y proveedores a quienes se les ha pagado',
  'void.payeeId': 'ID {0}',
  'void.placeholderSelectionCaption': 'Elija a una persona o un proveedor',
  'void.placeholderSelectionDescription': 'Todos los que han recibido un pago',
  'void.choosePayee': '¿De quién es el cheque que quiere anular?',
  'void.choose': 'Elegir',
  'void.noPayees': 'Todavía no se le ha pagado a nadie.',

  'void.whichCheck': '¿Qué cheque?',
  'void.checkDate': 'Solo cheques con esta fecha',
  'void.kind.REGULAR': 'Cheque en papel',
  'void.kind.SOLVETTA': 'Cheque de Solvetta',
  'void.kind.DIRECT_DEPOSIT': 'Depósito directo',
  'void.number': 'n.º {0}',
  'void.noChecks': 'Aquí no hay ningún cheque que se pueda anular.',
  'void.noCheckOnDay':
    'No se puede anular ningún cheque de ese día. Elija otro día o borre la fecha para verlos todos.',

  'void.reason': '¿Por qué lo anula?',
  'void.subReason': 'Detalles',
  'void.reasonMissing': 'Elija lo que mejor corresponda.',
  'void.voidDropdownDefaultOption': 'Elija un motivo',
  'void.reason.LOST': 'El cheque se perdió',
  'void.reason.WRONG_AMOUNT': 'El importe es incorrecto',
  'void.reason.WRONG_DATE': 'La fecha de pago es incorrecta',
  'void.reason.NOT_DUE': 'No se debió pagar',
  'void.reason.CLIENT_REQUEST': 'La empresa lo pidió',
  'void.reason.RETURNED': 'El banco devolvió el dinero',
  'void.reason.FIRM_ERROR': 'Nos equivocamos',
  'void.reason.OTHER': 'Otro motivo',
  'void.reason.NEVER_ARRIVED': 'Nunca llegó',
  'void.reason.STOLEN': 'Lo robaron',
  'void.reason.DAMAGED': 'Se dañó',
  'void.reason.HOURS': 'Horas',
  'void.reason.RATE': 'Tarifa de pago',
  'void.reason.TAXES': 'Impuestos',
  'void.reason.DEDUCTIONS': 'Deducciones',
  'void.reason.PAID_TWICE': 'Se pagó dos veces',
  'void.reason.HAS_LEFT': 'Ya no trabaja allí',
  'void.reason.WRONG_PAYEE': 'Era para otra persona',
  'void.reason.ACCOUNT_CLOSED': 'La cuenta está cerrada',
  'void.reason.WRONG_ACCOUNT': 'El número de cuenta es incorrecto',

  'void.nextCheckDatePrompt': '¿Qué fecha de pago?',
  'void.nextCheckDateChoice': 'Próxima fecha de pago:',
  'void.nextCheckDateDescription': 'Se incluye en su próxima nómina y reduce su costo.',
  'void.nextCheckDateOfLaterYear':
    'Cuenta para {0}: el pago, los impuestos y los formularios de fin de año de {1} no cambian.',
  'void.originalCheckDateChoice': 'Su propia fecha de pago:',
  'void.originalCheckDateDescription':
    'Se recalculan los impuestos de ese período, y puede que haya que corregir declaraciones ya presentadas.',
  'void.learnMore': 'Más información sobre declaraciones corregidas',
  'void.checkDateMissing': 'Elija una fecha de pago.',
  'void.noNextPayPeriod': 'No sabemos cuál es su próxima nómina',
  'void.noNextPayPeriodText': 'Inténtelo de nuevo o anule el cheque para su propia fecha de pago.',

  'void.directDepositAcknowledgementCheckboxLabel':
    'Entiendo que el dinero ya está en la cuenta de quien lo recibió. Anular el pago no lo devuelve: mi empresa lo arregla con esa persona.',
  'void.directDepositAgreementError': 'Marque esta casilla si quiere anular un depósito directo.',
  'void.solvettaVoidAgreementHeader': 'Un cheque de Solvetta',
  'void.solvettaVoidAgreement':
    'Tengo el cheque o sé que nadie lo va a cobrar. Si alguien lo cobró, mi empresa arregla el importe con esa persona.',
  'void.solvettaAgreementError': 'Marque esta casilla si quiere anular un cheque de Solvetta.',

  'void.summary': '{0}, cheque del {1}',
  'void.send': 'Anular este cheque',

  'void.voidCompleteMessageRegularOrSolvetta': 'El cheque quedó anulado',
  'void.voidCompleteMessageDirectDeposit': 'El depósito directo quedó anulado',
  'void.comesOff': 'Se descuenta de su nómina del {0}.',
  'void.payAnew': 'Si todavía se debe el dinero, páguelo con su próxima nómina.',
  'void.voidCompleteSolvettaNotes': 'Se avisó a Solvetta para que detenga el pago.',
  'void.voidCompleteSolvettaNonOutstandingNotes':
    'Ya se cobró, así que el pago no se puede detener.',
  'void.voidCompleteDescriptionSolvetta':
    'Recibirá el importe cuando Solvetta lo confirme, normalmente en un plazo de cinco días bancarios.',
  'void.voidCompleteDescriptionDirectDeposit':
    'El dinero sigue en la cuenta de quien lo recibió hasta que lo arreglen entre ustedes.',
  'void.voidCompleteReturnCheckDrawer': 'Volver al cheque',
  'void.voidCompleteReturnPayrollCenter': 'Volver a la nómina',
  'void.another': 'Anular otro cheque',

  'void.dirtyPrompt.title': '¿Salir sin anular el cheque?',
  'void.dirtyPrompt.body': 'Todavía no se anuló nada, y se perderá lo que eligió.',
  'void.dirtyPrompt.unknownTitle': '¿Salir sin saber si el cheque está anulado?',
  'void.dirtyPrompt.unknownBody':
    'Se perdió la conexión en su último intento. Si sale ahora, busque el cheque en los talones de pago.',
  'void.dirtyPrompt.primaryButtonText': 'Salir',
  'void.dirtyPrompt.secondaryButtonText': 'Quedarse',
};
