import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.agreement': 'Contrato de servicio',
  'setup.agreement.open': 'Su contrato de servicio está listo',
  'setup.agreement.open.text': 'Lea las condiciones, elija quién firma y firme. Son cinco minutos.',
  'setup.agreement.toIt': 'Continuar',
  'setup.terms': 'Condiciones de uso',
  'setup.terms.text':
    'Al continuar, acepta las condiciones con las que pagamos a su personal, presentamos sus impuestos y guardamos sus datos. Recibirá una copia con el contrato de servicio.',
  'setup.terms.staff': 'Solo el cliente puede aceptar las condiciones.',
  'setup.terms.accept': 'Aceptar y continuar',

  'setup.signatory.who': '¿Quién puede firmar por la empresa?',
  'setup.signatory.purchaser': 'La persona que contrató nuestros servicios',
  'setup.signatory.mainContact': 'El contacto principal',
  'setup.signatory.other': 'Otra persona',
  'setup.signatory.somebody': 'La persona que firma',
  'setup.signatory.signsHere': 'Firma aquí, en el portal',
  'setup.signatory.invited': 'Recibe los documentos por correo electrónico',
  'setup.signatory.emailConfirm': 'Confirme el correo electrónico',
  'setup.signatory.emailDiffers': 'Las direcciones de correo no coinciden.',
  'setup.signatory.title': 'Cargo',
  'setup.signatory.select': 'Seleccionar',
  'setup.signatory.titleMissing': 'Elija un cargo.',
  'setup.signatory.changed': '¿Cambiar quién firma?',
  'setup.signatory.changed.text':
    'Prepararemos de nuevo los documentos sin firmar y los enviaremos a la nueva persona. Los documentos firmados no cambian.',

  'setup.documents': 'Documentos',
  'setup.documents.choose': '¿Qué quiere firmar ahora?',
  'setup.documents.choose.text':
    'Los rellenamos por usted. Si deja uno fuera, todavía no podremos hacer esa parte.',
  'setup.documents.kind.agreement': 'Contrato de servicio',
  'setup.documents.kind.taxPayments': 'Pago de impuestos',
  'setup.documents.kind.paperChecks': 'Cheques en papel',
  'setup.documents.kind.stateUnemployment': 'Desempleo estatal',
  'setup.documents.kind.others': 'Otros documentos',
  'setup.documents.later': 'Completar más tarde',
  'setup.documents.missing': 'Hasta que todo esté firmado, {0}.',
  'setup.documents.missing.taxPayments': 'usted paga sus impuestos por su cuenta',
  'setup.documents.missing.paperChecks': 'no podemos imprimir cheques en papel',
  'setup.documents.missing.stateUnemployment':
    'usted contesta por su cuenta las cartas de su estado sobre el desempleo',
  'setup.documents.unchosen.title': 'Faltan algunos documentos',
  'setup.documents.unchosen.text':
    'Puede agregarlos aquí hasta que envíe todo. Después, pregunte a nuestro equipo de servicio.',
  'setup.documents.unchosen.checks': 'Falta el formulario para cheques en papel',
  'setup.documents.unchosen.checks.text':
    'Puede agregarlo aquí hasta que envíe todo. Después, pregunte a nuestro equipo de servicio.',
  'setup.documents.unchosen.stay': 'Revisar ahora',
  'setup.documents.unsigned.title': 'No todo está firmado',
  'setup.documents.unsigned.text': '{0} todavía tiene que firmar algunos documentos.',
  'setup.documents.unsigned.checks': 'El formulario para cheques en papel no está firmado',
  'setup.documents.unsigned.checks.text': '{0} todavía tiene que firmarlo.',
  'setup.documents.unsigned.stay': 'Quedarme aquí',
  'setup.documents.none': 'Todavía no hay nada que firmar',
  'setup.documents.none.text': 'Todavía estamos preparando sus documentos. Vuelva pronto.',
  'setup.documents.allSigned': 'Todo está firmado',
  'setup.documents.allSigned.text':
    'Encontrará copias entre los documentos de su empresa cuando se abra su primera nómina.',
  'setup.documents.mine': 'Falta su firma',
  'setup.documents.mine.text': 'Firmará en una página aparte y después volverá aquí.',
  'setup.documents.mine.first':
    'Empiece por el contrato de servicio. Firmará en una página aparte y después volverá aquí.',
  'setup.documents.confirming': 'Gracias por firmar',
  'setup.documents.confirming.text':
    'Confirmaremos su firma en unos segundos. Después podrá continuar.',
  'setup.documents.others': 'Esperando las firmas',
  'setup.documents.others.text':
    '{0} tiene que firmar. Puede salir de esta página: se actualiza automáticamente.',
  'setup.signatory.whoMissing': 'Elija quién firma.',
  'setup.invite.title': '¿Enviar la invitación otra vez?',
  'setup.invite.text':
    '{0} recibirá otro correo con un enlace a los documentos. También puede invitar a otra persona.',
  'setup.invite.other': 'Invitar a otra persona',
  'setup.invite.again': 'Enviarla otra vez',
  'setup.documents.resend': 'Enviar la invitación de nuevo',
  'setup.documents.resent': 'La invitación se envió de nuevo.',
  'setup.documents.sign': 'Firmar',
  'setup.documents.again': 'Intentar de nuevo',
  'setup.documents.is.unmade': 'En preparación',
  'setup.documents.is.unsigned': 'Sin firmar',
  'setup.documents.is.confirming': 'Confirmando',
  'setup.documents.is.signed': 'Firmado',
  'setup.documents.is.declined': 'Rechazado',
  'setup.documents.is.unverified': 'Identidad sin confirmar',
  'setup.documents.is.checking': 'Lo estamos comprobando',
  'setup.documents.next.declined':
    'La persona no quiso firmar. Háblelo con ella y envíe los documentos de nuevo.',
  'setup.documents.next.declinedByMe':
    'No quiso firmar. Si cambia de opinión, todavía puede hacerlo.',
  'setup.documents.next.unverified':
    'No se pudo confirmar la identidad de la persona. Inténtelo otra vez.',
  'setup.documents.next.checking':
    'Un representante de Vandrel se pondrá en contacto pronto para que pueda empezar.',
  'setup.identity.embedded': 'Estamos resolviendo algunos detalles',
  'setup.identity.embedded.text':
    'No se pudo confirmar su identidad. Un representante de Vandrel se pondrá en contacto pronto para que pueda empezar.',
  'setup.identity.invited': 'Estamos resolviendo algunos detalles',
  'setup.identity.invited.text':
    'No se pudo confirmar la identidad de la persona que firma. Un representante de Vandrel se pondrá en contacto pronto para que pueda empezar.',

  'setup.recommended': 'Próximos pasos recomendados',
  'setup.recommended.text': 'Puede procesar su primera nómina sin esto.',
  'setup.recommended.people': 'Pida a su personal que complete su perfil',
  'setup.recommended.people.text': 'Cada persona indica su dirección y su cuenta bancaria.',
  'setup.recommended.timeOff': 'Configure el tiempo libre',
  'setup.recommended.timeOff.text':
    'Controle las vacaciones y los días de enfermedad desde la primera nómina.',
  'setup.recommended.documents': 'Comparta su manual',
  'setup.recommended.documents.text': 'Todos lo leen y lo confirman en el portal.',
  'setup.recommended.taxes': 'Regístrese en sus estados',
  'setup.recommended.taxes.text': 'Algunos estados tardan semanas en dar un número fiscal.',
  'setup.recommended.contacts': 'Agregue otro contacto',
  'setup.recommended.contacts.text': 'Alguien a quien podamos llamar cuando usted no esté.',

  'setup.submit': 'Enviar',
  'setup.submit.again': 'Enviar de nuevo',
  'setup.submit.error': 'Error {0}: {1}',
  'setup.submit.NONE': 'Todo listo para enviar',
  'setup.submit.NONE.text':
    'Revisaremos todo lo que ingresó y después abriremos su primera nómina. Después de enviar, ya no podrá cambiar nada aquí.',
  'setup.submit.open': 'Falta terminar: {0}.',
  'setup.submit.open.text':
    'Después de enviar ya no podrá hacerlo aquí. Nuestro equipo de servicio le preguntará por ello.',
  'setup.submit.staff': 'Solo el cliente puede enviarlo.',
  'setup.submit.PENDING': 'Enviando',
  'setup.submit.PENDING.text': 'Tarda un minuto. Puede salir de esta página.',
  'setup.submit.SUCCESS': 'Enviado',
  'setup.submit.SUCCESS.text': '¡Gracias! Era el último paso.',
  'setup.submit.FAILED': 'Un momento',
  'setup.submit.FAILED.text': 'Algo requiere nuestra atención. Nos ocupamos de ello y le avisamos.',

  'setup.hold.SUBMIT_SUCCESS': 'Enviado. Lo estamos comprobando.',
  'setup.hold.SUBMIT_FAIL': 'Algo requiere nuestra atención. Nos ocupamos de ello.',
  'setup.hold.KBA_PAUSE': 'Estamos resolviendo algunos detalles',
};
