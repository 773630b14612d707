import type { Key } from './en';

export const es: Record<Key, string> = {
  'taxes.payments.title': 'Pago de impuestos',
  'taxes.payments.lead': 'Deje que Fiskon pague sus impuestos estatales',
  'taxes.payments.why':
    'Fiskon, nuestro servicio de pago de impuestos, paga y declara sus impuestos estatales. Se configura una vez para cada agencia.',
  'taxes.payments.search': 'Buscar agencias',
  'taxes.payments.eligible': 'Listas para Fiskon ({0})',
  'taxes.payments.eligibleNone': 'Ninguna agencia por configurar',
  'taxes.payments.eligibleNoneText':
    'Cuando guarde su número de una agencia estatal, aparecerá en esta lista.',
  'taxes.payments.active': 'Con Fiskon activo ({0})',
  'taxes.payments.activeNone': 'Todavía no hay nada que ver',
  'taxes.payments.activeNoneText':
    'Cuando configure Fiskon para una agencia, aparecerá en esta lista.',
  'taxes.payments.found': 'Encontradas: {0}',
  'taxes.payments.notFound': 'No se encontró nada',
  'taxes.payments.notFoundText': 'Pruebe con otras palabras.',
  'taxes.payments.since': 'Desde {0}',
  'taxes.payments.today': 'hoy',
  'taxes.payments.yesterday': 'ayer',
  'taxes.payments.day': 'el {0}',
  'taxes.payments.notStarted': 'Sin empezar',
  'taxes.payments.actionNeeded': 'Requiere su atención',
  'taxes.payments.payrollNeeded': 'Falta la nómina',
  'taxes.payments.inReview': 'En revisión',
  'taxes.payments.declined': 'Rechazado',
  'taxes.payments.setUp': 'Configurar Fiskon',
  'taxes.payments.paid': 'Paga Fiskon',
  'taxes.payments.finishLater': 'Terminar después',
  'taxes.payments.toList': 'Volver a todas las agencias',
  'taxes.payments.change': 'Cambiar',
  'taxes.payments.yes': 'Sí',
  'taxes.payments.no': 'No',
  'taxes.payments.notYet': 'Todavía no',
  'taxes.payments.choiceMissing': 'Elija una opción.',

  'taxes.payments.step.decision': 'Decidir',
  'taxes.payments.step.authorization': 'Autorizar',
  'taxes.payments.step.signatory': 'Quién firma',
  'taxes.payments.step.forms': 'Formularios',
  'taxes.payments.step.documents': 'Firmar',
  'taxes.payments.step.review': 'Revisión',

  'taxes.payments.banner.decision': 'Deje que Fiskon pague a esta agencia',
  'taxes.payments.banner.decision.text':
    'Pagamos a tiempo, presentamos sus declaraciones y respondemos las cartas de la agencia.',
  'taxes.payments.banner.authorization': 'Autorícenos en la agencia',
  'taxes.payments.banner.authorization.text':
    'La agencia solo acepta nuestros pagos después de que usted nos agregue ahí.',
  'taxes.payments.banner.promptTax': 'Nueva York necesita algo más',
  'taxes.payments.banner.promptTax.text':
    'Las empresas de su programa PrompTax nos autorizan de otra manera.',
  'taxes.payments.banner.signatory': 'Elija quién firma',
  'taxes.payments.banner.signatory.text':
    'La agencia necesita la firma de alguien autorizado a firmar por su empresa.',
  'taxes.payments.banner.forms': 'Llenamos los formularios por usted',
  'taxes.payments.banner.forms.text':
    'Necesitan la dirección física de su empresa. La agencia no acepta un apartado postal.',
  'taxes.payments.banner.mine': 'Falta su firma',
  'taxes.payments.banner.mine.text':
    'Lea y firme los documentos de la agencia. Después volverá aquí.',
  'taxes.payments.banner.others': 'Esperamos las firmas',
  'taxes.payments.banner.others.text':
    '{0} tiene que firmar. Puede salir de esta página: nosotros seguimos.',
  'taxes.payments.banner.confirming': 'Estamos confirmando la firma',
  'taxes.payments.banner.confirming.text':
    'Tarda un momento. Puede quedarse o salir de esta página.',
  'taxes.payments.banner.signed': 'Todo está firmado',
  'taxes.payments.banner.signed.text': 'Ya tenemos todo lo que necesita la agencia.',
  'taxes.payments.banner.stopped': 'No todo está firmado',
  'taxes.payments.banner.stopped.text': 'Vea abajo qué pasó y envíe los documentos otra vez.',
  'taxes.payments.banner.none': 'Todavía no hay nada que firmar',
  'taxes.payments.banner.none.text': 'Los documentos todavía no se han creado.',
  'taxes.payments.banner.review': 'Lo estamos configurando',
  'taxes.payments.banner.review.text':
    'Usted ya hizo su parte. Avisamos a la agencia y revisamos su respuesta.',
  'taxes.payments.banner.payroll': 'Procese su primera nómina',
  'taxes.payments.banner.payroll.text':
    'Fiskon empieza cuando usted haya pagado a alguien en este estado.',
  'taxes.payments.banner.active': 'Fiskon está activo',
  'taxes.payments.banner.active.text': 'Pagamos a esta agencia por usted. No tiene que hacer nada.',
  'taxes.payments.banner.numberless': 'Falta su número de identificación en esta agencia',
  'taxes.payments.banner.numberless.text': 'Volveremos a pagar a esta agencia cuando lo ingrese.',
  'taxes.payments.toNumber': 'Ingresar número',
  'taxes.payments.banner.activeSince': 'Fiskon está activo desde {0}',
  'taxes.payments.banner.activeSince.text':
    'Pagamos a esta agencia por usted. No tiene que hacer nada.',

  'taxes.payments.offer': 'Lo que hacemos por usted',
  'taxes.payments.offer.now': 'Ahora',
  'taxes.payments.offer.then': 'Con Fiskon',
  'taxes.payments.offer.calculated': 'Calcular el impuesto',
  'taxes.payments.offer.paid': 'Pagarlo a tiempo',
  'taxes.payments.offer.filed': 'Presentar las declaraciones',
  'taxes.payments.offer.notices': 'Responder las cartas de la agencia',
  'taxes.payments.choice': '¿Quién paga a esta agencia de ahora en adelante?',
  'taxes.payments.choice.enrol': 'Paga Fiskon',
  'taxes.payments.choice.decline': 'Paga nuestra empresa',
  'taxes.payments.decline': '¿Pagar ustedes mismos a esta agencia?',
  'taxes.payments.decline.text':
    'Fiskon no pagará ni declarará a {0}. Puede cambiar de opinión más adelante.',
  'taxes.payments.decline.begun':
    'Ya empezó a configurar Fiskon para {0}. Se perderá lo que ingresó, y se cancelarán los documentos que esperan una firma.',
  'taxes.payments.decline.late':
    'Ya está todo firmado, así que Fiskon se está configurando. Abra la agencia otra vez para ver cómo va.',
  'taxes.payments.decline.meanwhile':
    'Mientras tanto, alguien decidió que ustedes mismos paguen a {0}. Vuelva al primer paso si quiere que paguemos nosotros.',
  'taxes.payments.decline.yes': 'Pagar nosotros mismos',
  'taxes.payments.decline.done': 'Ustedes mismos pagan a {0}',

  'taxes.payments.promptTax': '¿Su empresa participa en PrompTax?',
  'taxes.payments.promptTax.rules': 'Ver quién debe hacerlo',
  'taxes.payments.howTo': 'Cómo autorizarnos',
  'taxes.payments.before': 'Lo que necesitará',
  'taxes.payments.steps': 'Qué hacer',
  'taxes.payments.help': '¿No lo encuentra?',
  'taxes.payments.authorized': '¿Ya nos autorizó?',
  'taxes.payments.authorized.first':
    'Primero autorícenos en la agencia. Con “Terminar después” puede volver a este paso.',

  'taxes.payments.signatory': '¿Quién firma por su empresa?',
  'taxes.payments.signatory.who': '¿Quién puede firmar?',
  'taxes.payments.signatory.named': 'Quién firma',
  'taxes.payments.signatory.name': 'Nombre',
  'taxes.payments.signatory.email': 'Correo electrónico',
  'taxes.payments.signatory.emailMissing':
    'Ingrese un correo electrónico para los documentos, por ejemplo, ana@example.com.',
  'taxes.payments.signatory.phone': 'Teléfono',
  'taxes.payments.signatory.phoneWrong': 'Ingrese diez cifras, por ejemplo, 614 555 0100.',
  'taxes.payments.signatory.title': 'Cargo, por ejemplo, propietaria',
  'taxes.payments.signatory.none': 'Su empresa todavía no tiene contactos',
  'taxes.payments.signatory.noneText':
    'Pida a su especialista de nómina que agregue a alguien que pueda firmar por ella.',
  'taxes.payments.signatory.locked': 'Usted no puede ver los contactos de su empresa',
  'taxes.payments.signatory.lockedText':
    'Pida a un administrador de su empresa que elija quién firma.',
  'taxes.payments.signatory.change': '¿Cambiar a quien firma?',
  'taxes.payments.signatory.changeText':
    'Los documentos ya enviados se cancelan. La nueva persona recibirá otros.',
  'taxes.payments.signatory.changeYes': 'Sí, cambiar',
  'taxes.payments.missing.email': '{0} no tiene correo electrónico',
  'taxes.payments.missing.phone': '{0} no tiene número de teléfono',
  'taxes.payments.missing.both': '{0} no tiene correo electrónico ni número de teléfono',
  'taxes.payments.missing.addEmail':
    'No podemos enviar los documentos. Con “Cambiar” puede ingresar una dirección o elegir a otra persona.',
  'taxes.payments.missing.addPhone':
    'Es posible que la agencia tenga que llamar. Con “Cambiar” puede ingresar el número.',
  'taxes.payments.missing.locked': 'Un administrador de su empresa puede agregar lo que falta.',
  'taxes.payments.undelivered': 'Los documentos no llegaron',
  'taxes.payments.undeliveredText':
    'Nuestro correo no le llegó a {0}. Corrija la dirección o indique a otra persona.',
  'taxes.payments.undeliveredLocked':
    'Nuestro correo no le llegó a {0}. Un administrador de su empresa puede corregir la dirección.',

  'taxes.payments.forms': 'Dirección de la empresa',
  'taxes.payments.forms.change': '¿Cambiar la dirección?',
  'taxes.payments.forms.changeText':
    'Los documentos incluyen esta dirección. Crearemos otros, y habrá que firmarlos de nuevo.',

  'taxes.payments.documents': 'Documentos',
  'taxes.payments.document': 'Documento',
  'taxes.payments.documents.none': 'Todavía no hay documentos',
  'taxes.payments.documents.make': 'Crear documentos',
  'taxes.payments.madeOn': 'Listo desde {0}',
  'taxes.payments.sentOn': 'Enviado por correo electrónico {0}',
  'taxes.payments.signer': 'La persona que firma',
  'taxes.payments.sign': 'Firmar',
  'taxes.payments.sendAgain': 'Enviar otra vez',
  'taxes.payments.correct': 'Corregir la dirección',
  'taxes.payments.state.unsigned': 'Sin firmar',
  'taxes.payments.state.confirming': 'Por confirmar',
  'taxes.payments.state.signed': 'Firmado',
  'taxes.payments.state.declined': 'Rechazado',
  'taxes.payments.state.unverified': 'Sin verificar',
  'taxes.payments.state.undelivered': 'No entregado',
  'taxes.payments.state.expired': 'Vencido',
  'taxes.payments.declinedByMe': 'Usted no quiso firmar. Si cambia de opinión, envíelo otra vez.',
  'taxes.payments.declinedBy':
    '{0} no quiso firmar. Pregunte por qué; después envíelo otra vez o elija a otra persona.',
  'taxes.payments.unverified':
    'No pudimos comprobar la identidad de {0}. Envíelo otra vez para un nuevo intento.',
  'taxes.payments.expired': 'No se firmó a tiempo. Envíelo otra vez.',
  'taxes.payments.undeliveredTo': 'No se pudo contactar a {0} por correo electrónico.',
  'taxes.payments.unsigned': '¿Salir sin firmar?',
  'taxes.payments.unsigned.mine':
    'Fiskon no puede empezar hasta que usted firme. Puede volver aquí a los documentos.',
  'taxes.payments.unsigned.others':
    'Fiskon no puede empezar hasta que todo esté firmado. Aquí puede ver cómo va.',
  'taxes.payments.unsigned.leave': 'Salir',

  'taxes.payments.stages': 'Progreso',
  'taxes.payments.notActive': 'Fiskon todavía no está activo',
  'taxes.payments.notActiveText': 'Hasta entonces, pague usted mismo a esta agencia.',
  'taxes.payments.stage.authorized': 'Usted nos autorizó',
  'taxes.payments.stage.authorizedText': 'La agencia sabe quién paga por usted.',
  'taxes.payments.stage.signed': 'Los documentos están firmados',
  'taxes.payments.stage.signedText': 'Los enviamos a la agencia.',
  'taxes.payments.stage.payroll': 'Usted paga a alguien en este estado',
  'taxes.payments.stage.payrollText': 'Su primera nómina ahí genera un impuesto que pagar.',
  'taxes.payments.stage.review': 'Revisamos todo',
  'taxes.payments.stage.reviewText': 'Suele tardar un día.',
  'taxes.payments.stage.active': 'Fiskon está activo',
  'taxes.payments.stage.activeText': 'Desde entonces pagamos y declaramos por usted.',
};
