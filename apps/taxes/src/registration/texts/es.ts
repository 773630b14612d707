import type { Key } from './en';

export const es: Record<Key, string> = {
  'taxes.registration.title': 'Agencias tributarias estatales',
  'taxes.registration.lead':
    'Cada estado da a su empresa sus propios números. Los usamos para presentar sus declaraciones.',
  'taxes.registration.open': 'Agencias en las que falta inscribirse',
  'taxes.registration.unregistered': 'Aún sin número',
  'taxes.registration.waiting': 'En espera del número',
  'taxes.registration.onFile': 'Agencias registradas ({0})',
  'taxes.registration.onFileNone': 'Agencias registradas',
  'taxes.registration.agency': 'Agencia',
  'taxes.registration.number': 'Número',
  'taxes.registration.peo': 'A cargo de la PEO',
  'taxes.registration.none': 'Todavía no hay agencias',
  'taxes.registration.noneText': 'Aquí guardaremos una lista de aquellas en las que se registre.',

  'taxes.registration.replace': 'Reemplazar',
  'taxes.registration.replaceTitle': '¿Reemplazar este número?',
  'taxes.registration.replaceText':
    'Ahora quitamos {0} de sus datos y después le pedimos el nuevo número.',
  'taxes.registration.replacePaid':
    'Pagamos a esta agencia por usted. Seguiremos con el nuevo número en cuanto lo ingrese.',
  'taxes.registration.replaceNow': 'Reemplazar el número',
  'taxes.registration.keep': 'Conservarlo',
  'taxes.registration.peoText': 'Su organización empleadora (PEO) se ocupa de esta agencia.',

  'taxes.registration.finishLater': 'Terminar después',
  'taxes.registration.step.question': 'Registro',
  'taxes.registration.step.number': 'Número',
  'taxes.registration.step.apply': 'Solicitud',
  'taxes.registration.step.applied': 'Espera',
  'taxes.registration.step.done': 'Listo',

  'taxes.registration.isRegistered':
    '¿Está registrada su empresa en esta agencia, o ya lo solicitó?',
  'taxes.registration.isRegistered.YES': 'Sí',
  'taxes.registration.isRegistered.NOT_YET': 'Todavía no',
  'taxes.registration.hasNumber': '¿Tiene su {0}?',
  'taxes.registration.hasNumber.YES': 'Sí, lo tengo',
  'taxes.registration.hasNumber.UNKNOWN': 'Sí, pero tengo que buscarlo',
  'taxes.registration.hasNumber.NOT_YET': 'No, todavía lo esperamos',
  'taxes.registration.by': '¿Cómo lo solicitó?',
  'taxes.registration.byNext': '¿Cómo quiere registrarse?',
  'taxes.registration.by.AGENCY': 'Directamente con la agencia',
  'taxes.registration.by.MIDDESK': 'Por medio de Middesk, que lo hace por usted',
  'taxes.registration.choose': 'Elija una opción.',

  'taxes.registration.numberName': 'número tributario',
  'taxes.registration.stateName': 'el estado',
  'taxes.registration.yourNumber': 'Su {0}',
  'taxes.registration.example': 'Formato: {0}',
  'taxes.registration.or': 'o',
  'taxes.registration.missing': 'Escriba el número de la agencia.',
  'taxes.registration.wrong': 'Use el formato de la agencia, por ejemplo, {0}.',
  'taxes.registration.save': 'Guardar y continuar',
  'taxes.registration.pending': 'Está esperando su {0}',
  'taxes.registration.pendingText': 'Ingréselo aquí cuando lo reciba.',
  'taxes.registration.pendingTime':
    'Espera habitual: {0}. Ingrese aquí el número cuando lo reciba.',

  'taxes.registration.howTo': 'Cómo registrarse',
  'taxes.registration.toHave': 'Lo que necesitará',
  'taxes.registration.toDo': 'Qué hacer',
  'taxes.registration.lookUp': 'Cómo encontrarlo',
  'taxes.registration.twoNumbers': 'Son dos pasos',
  'taxes.registration.twoNumbersText': 'La agencia usa otro número para buscar el suyo.',
  'taxes.registration.general': 'Esto vale para la mayoría de las agencias',
  'taxes.registration.generalText': 'Si no encuentra el número así, llame a la agencia.',
  'taxes.registration.middesk': 'Deje que Middesk lo registre',
  'taxes.registration.middeskText':
    'Middesk es un servicio que registra a empresas en los estados.',
  'taxes.registration.confirm': '¿Ya lo solicitó?',
  'taxes.registration.confirmed': 'Sí, ya lo solicitamos',
  'taxes.registration.confirmMissing':
    'Primero solicítelo y después marque esto. O termine más tarde.',

  'taxes.registration.applied': 'Por ahora está listo',
  'taxes.registration.appliedText': 'Cuando reciba su {0}, vuelva e ingréselo aquí.',
  'taxes.registration.appliedByMiddesk': 'Middesk se ocupa del resto',
  'taxes.registration.openMiddesk': 'Abrir Middesk',
  'taxes.registration.hasCome': 'Ya tengo el número',
  'taxes.registration.leave': 'Listo',

  'taxes.registration.done': '{0} está registrado',
  'taxes.registration.doneText': 'Es su {0} en {1}.',
  'taxes.registration.pay': 'Deje que paguemos a esta agencia por usted',
  'taxes.registration.payText': 'No tendrá que pensar en el próximo pago.',
  'taxes.registration.setUp': 'Empezar',
  'taxes.registration.others': 'Otras agencias',
};
