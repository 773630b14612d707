import type { PhoneLoginKey } from './en';

export const es: Record<PhoneLoginKey, string> = {
  'login.phone.touch': 'Touch ID',
  'login.phone.face': 'Face ID',
  'login.phone.fingerprint': 'la huella digital',
  'login.phone.use': 'Usar {0}',
  'login.phone.rememberMe': 'Recordar mi nombre de usuario',
  'login.phone.forgotUsername': '¿Olvidó su nombre de usuario?',
  'login.phone.forgotPassword': '¿Olvidó su contraseña?',

  'login.phone.badUserPass':
    'El nombre de usuario o la contraseña no son válidos. Si falla demasiadas veces, su cuenta se bloqueará.',
  'login.phone.locked':
    'Su cuenta está bloqueada. Pida a su empleador un enlace para restablecerla.',
  'login.phone.lockedOr':
    'Su cuenta está bloqueada. Pida a su empleador un enlace para restablecerla, o',
  'login.phone.lockedChat': 'pruebe el asistente',
  'login.phone.lockedHelp': 'para obtener ayuda.',
  'login.phone.selfHealing':
    'Parece que hay un problema con su cuenta. Vaya a {0} en una computadora o en el navegador de su teléfono para resolverlo.',
  'login.phone.trouble':
    'Lo sentimos, hay problemas de conexión. Inténtelo de nuevo en unos minutos.  [{0}]',
  'login.phone.resetInProgress':
    'Su cuenta se está restableciendo. Termine ese proceso y después inicie sesión aquí.',
  'login.phone.passwordReset':
    'Su contraseña se restableció. Elija una nueva en “¿Olvidó su contraseña?” y después inicie sesión aquí.',
  'login.phone.reissued': 'Tiene nuevos datos de acceso. Úselos para iniciar sesión.',
  'login.phone.resetFirst':
    'Debe restablecer su cuenta antes de iniciar sesión en un teléfono. Hágalo en {0}, con un navegador.',
  'login.phone.resetFirstTitle': 'Restablezca su cuenta',

  'login.phone.more': 'Más',
  'login.phone.back': 'Volver al inicio de sesión',
  'login.phone.requestAccess': 'Solicitar acceso',
  'login.phone.privacy': 'Política de privacidad',
  'login.phone.terms': 'Condiciones de uso',
  'login.phone.security': 'Proteja su identidad',
  'login.phone.securityText':
    'Nunca le pedimos su contraseña por teléfono, correo ni mensaje de texto. Si cree que alguien usa su identidad, cambie su contraseña, avise a su empleador y pida una alerta de fraude a una de las agencias de crédito:',
  'login.phone.call': 'Llamar a {0}: {1}',
  'login.phone.close': 'Cerrar',

  'login.phone.servers': 'Elija un servidor',
  'login.phone.serverNow': 'Está usando {0}.',
  'login.phone.usualServer': 'El habitual',

  'login.phone.verify': 'Confirme que es usted',
  'login.phone.howToSend': '¿Cómo quiere recibir un código?',
  'login.phone.sms': 'Mensaje de texto',
  'login.phone.voice': 'Llamada telefónica',
  'login.phone.number': 'Número',
  'login.phone.sentSms':
    'Acabamos de enviar un mensaje de texto con un código de verificación al {0}. Ingréselo abajo para continuar.',
  'login.phone.sentVoice':
    'Le estamos llamando al {0} para darle un código de verificación en un mensaje grabado. Ingréselo abajo para continuar.',
  'login.phone.code': 'Código de verificación',
  'login.phone.timeLeft': 'El código vence en {0}.',
  'login.phone.expired': 'El código venció.',
  'login.phone.resend': 'Enviar un código nuevo',
  'login.phone.otherWay': 'Recibir el código de otra manera',
  'login.phone.rememberDevice': 'Recordar este dispositivo',
  'login.phone.whyNotRemember': '¿Por qué no se puede recordar este dispositivo?',
  'login.phone.levelThree':
    'Su nivel de seguridad actual exige esta verificación cada vez que inicia sesión. Puede cambiarlo en Mi perfil.',
  'login.phone.continue': 'Continuar',
  'login.phone.cancel': 'Cancelar',
  'login.phone.wrongAnswer': 'Esa no es la respuesta que tenemos. Inténtelo de nuevo.',
  'login.phone.wrongCode': 'El código no es correcto. Revíselo e inténtelo de nuevo.',
  'login.phone.usedCode': 'Es posible que este código ya se haya usado. Envíe uno nuevo.',
  'login.phone.notSent': 'No pudimos enviar un código. Inténtelo de nuevo.',
  'login.phone.unreachable':
    'No pudimos conectar con el servicio. Revise su conexión e inténtelo de nuevo.',

  'login.phone.verifyPrompt': 'Iniciar sesión en el portal',
  'login.phone.setupTitle': 'Configurar {0}',
  'login.phone.setupFirst':
    'Ingrese su nombre de usuario y su contraseña, e inicie sesión para continuar con la configuración.',
  'login.phone.setup': 'Iniciar sesión con {0}',
  'login.phone.setupText':
    'La próxima vez podrá abrir el portal con {0}, sin escribir su contraseña.',
  'login.phone.setupOther':
    'En este teléfono, otra persona inicia sesión con {0}. Si lo configura para usted, esa persona tendrá que volver a escribir su contraseña.',
  'login.phone.next': 'Siguiente',
  'login.phone.skip': 'Omitir',
  'login.phone.disclaimer': 'Antes de usar {0}',
  'login.phone.disclaimerText':
    'Su nombre de usuario y su contraseña se guardan en el llavero de este teléfono. Quien pueda desbloquear este teléfono con {0} podrá abrir su portal y ver su pago y sus datos personales. Úselo solo en un teléfono que sea exclusivamente suyo.',
  'login.phone.accept': 'Entiendo y estoy de acuerdo',
  'login.phone.changedMind': '¿Cambió de opinión?',
  'login.phone.changedMindText': 'Siempre puede activar y desactivar {0} en Preferencias.',
  'login.phone.gotIt': '¡Entendido!',
  'login.phone.choiceLater':
    'Podrá configurar {0} la próxima vez que inicie sesión con su contraseña.',
  'login.phone.choiceTaken':
    'En este teléfono, otra persona inicia sesión con {0}. Podrá configurarlo para usted la próxima vez que inicie sesión con su contraseña.',
  'login.phone.notSaved':
    'No se pudo configurar {0}. De todos modos inició sesión, y puede intentarlo de nuevo la próxima vez.',
};
