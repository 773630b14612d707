import type { Key } from './en';

export const es: Record<Key, string> = {
  offers: 'Ofertas',
  'offers.none': 'Todavía no hay ofertas.',
  'offers.failed': 'No se pudieron cargar las ofertas',

  'offer.send': 'Enviar una oferta',
  'offer.sendNow': 'Enviar',
  'offer.stands': 'Esta persona ya tiene una oferta. Retírela antes de enviar otra.',
  'offer.sent': 'La oferta se envió.',
  'offer.unsaved': 'Se perderá lo que ha escrito.',
  'offer.text': 'Carta',
  'offer.letter':
    'Hola, {0}:\n\nGracias por el tiempo que nos ha dedicado. Queremos ofrecerle el empleo “{1}” y nos alegrará trabajar con usted.',
  'offer.textMissing': 'Escriba la carta de oferta.',
  'offer.explained':
    '{0} la recibe por correo electrónico y la acepta o rechaza en línea. Una vez enviada no se puede cambiar, solo retirar.',
  'offer.pay': 'Sueldo ($)',
  'offer.pay.per': 'Se paga por',
  'offer.startDate': 'Primer día',
  'offer.answerBy': 'Responder a más tardar el',

  'offer.made': 'Enviada el {0}',
  'offer.beginning': 'Primer día: {0}',
  'offer.until': 'Responder a más tardar el {0}',
  'offer.state.SENT': 'Esperando respuesta',
  'offer.late': 'Vencida',
  'offer.state.ACCEPTED': 'Aceptada',
  'offer.state.DECLINED': 'Rechazada',
  'offer.state.WITHDRAWN': 'Retirada',
  'offer.withdraw': 'Retirar',
  'offer.withdraw.header': '¿Retirar esta oferta?',
  'offer.withdraw.text': '{0} ya no podrá aceptarla y verá en línea que se retiró.',
};
