import type { Key } from './en';

export const es: Record<Key, string> = {
  'myOffers.poweredBy': 'Ofrecido por',
  'myOffers.managePreferences': 'Administrar preferencias',
  'myOffers.noOffers.title': 'Ahora no hay ofertas para usted',
  'myOffers.noOffers.subTitle': 'Cuando un socio tenga una oferta para usted, la encontrará aquí.',
  'myOffers.banner.title': 'Ofertas para usted',
  'myOffers.banner.subTitle':
    'Los socios de su empleador ofrecen esto a los empleados. Usted decide qué usa.',
  'myOffers.connected': 'Ofertas que usa',
  'myOffers.notConnected': 'Más ofertas',

  'myOffers.open': 'Más información',
  'myOffers.manage': 'Administrar',
  'myOffers.referralFailed': 'Esta oferta no se puede abrir ahora. Inténtelo más tarde.',

  'myOffers.payactiv.earningsAvailable': '{0} de su pago ya están disponibles',
  'myOffers.payactiv.getDetails': 'Ver detalles',

  'myOffers.partners.payactiv': 'Reciba una parte de su pago antes del día de pago.',
  'myOffers.partners.finfit': 'Vea cómo están sus finanzas y planifique.',
  'myOffers.partners.corestream': 'Seguros y descuentos que se deducen de su pago.',
  'myOffers.partners.corestreamnoconsent': 'Seguros y descuentos que se deducen de su pago.',
  'myOffers.partners.vandrelpay': 'Reciba su pago en una tarjeta, sin cuenta bancaria.',
  'myOffers.partners.hnrblock': 'Reciba ayuda con su declaración de impuestos.',
  'myOffers.partners.turbotax': 'Presente su declaración de impuestos en línea.',
  'myOffers.partners.allstateauto': 'Asegure su auto.',
  'myOffers.partners.allstatehome': 'Asegure su casa.',
  'myOffers.partners.paypaldirectdeposit':
    'Reciba su pago por depósito directo en la cuenta que tenga allí.',
  'myOffers.partners.sofi': 'Préstamos y ahorros.',
  'myOffers.partners.aflac': 'Dinero cuando se enferma o se lastima.',
  'myOffers.partners.viva': 'Ayuda para su salud, esté donde esté.',
  'myOffers.partners.perpay': 'Compre ahora y pague con su próximo sueldo.',
  'myOffers.partners.benefitsme': 'Descuentos para usted y su familia.',
  'myOffers.partners.goskills': 'Aprenda algo nuevo en línea.',
  'myOffers.partners.icon': 'Ahorre para el futuro con cada pago.',
  'myOffers.partners.sholder': 'Alguien con quien hablar en tiempos difíciles.',
  'myOffers.partners.manifest': 'Traiga sus ahorros para la jubilación de un trabajo anterior.',

  'myOffers.partners.vandrelpay.footer':
    'La tarjeta la emite un banco asociado. Puede cobrar <b>cargos</b>: los verá antes de pedir la tarjeta.',
  'myOffers.partners.paypaldirectdeposit.footer':
    'Que el pago llegue <b>antes</b> depende de cuándo lo envíe su empresa. Rigen las condiciones del socio.',

  'myOffers.consent.agreeTitle': '¿Usar esta oferta?',
  'myOffers.consent.agreeText':
    'Para usarla, comparte con {0} quién es usted, dónde trabaja y cuánto gana. Puede dejar de compartirlo en cualquier momento.',
  'myOffers.consent.agree': 'Aceptar y conectar',
  'myOffers.consent.withdrawTitle': 'Usted usa esta oferta',
  'myOffers.consent.withdrawText':
    '{0} sabe quién es usted, dónde trabaja y cuánto gana. Si se desconecta, no le enviaremos nada nuevo.',
  'myOffers.consent.withdraw': 'Desconectar',
  'myOffers.consent.agreed': 'Conectado',
  'myOffers.consent.withdrawn': 'Desconectado',
};
