import type { LinkKey } from './en';

export const es: Record<LinkKey, string> = {
  'companyVerification.title': 'Verificación de la empresa',
  'companyVerification.text':
    'Estas empresas tienen una ficha que puede ser suya. Verifíquela para ver lo que contiene.',
  'companyVerification.cardTitle': '¿Trabaja para una de estas empresas?',
  'companyVerification.cardText':
    'Tienen una ficha con sus datos de contacto. Si verifica que es suya, no tendrá que solicitar acceso.',
  'companyVerification.none': 'Nada que verificar',
  'companyVerification.noneText': 'Ninguna empresa tiene una ficha que pueda ser suya.',
  'companyVerification.company': 'Una empresa',
  'companyVerification.clientNumber': 'ID de la empresa',
  'companyVerification.hireDate': 'Fecha de contratación',
  'companyVerification.elsewhere':
    'Esta ficha ya está vinculada al acceso de otra persona. Si es suya, pídanos ayuda.',

  'companyVerification.status': 'Estado',
  'companyVerification.status.OPEN': 'Sin verificar',
  'companyVerification.status.VERIFIED': 'Verificada',
  'companyVerification.status.DECLINED': 'No es suya',
  'companyVerification.status.ELSEWHERE': 'Vinculada a otra persona',

  'companyVerification.verify': 'Verificar',
  'companyVerification.decline': 'No soy yo',
  'companyVerification.remove': 'Quitar',
  'companyVerification.help': 'Obtener ayuda',
  'companyVerification.verified': 'La ficha está verificada.',
  'companyVerification.declined': 'Esta ficha está marcada como ajena.',
  'companyVerification.removed': 'La ficha se quitó.',
  'companyVerification.ready': 'Su empresa está lista',
  'companyVerification.readyText': 'Vuelva a cargar la página para abrirla.',
  'companyVerification.reload': 'Volver a cargar',

  'companyVerification.DIALOGS.DISMISS.HEADER': '¿Indicar que esta ficha no es suya?',
  'companyVerification.DIALOGS.DISMISS.BODY':
    '{0} no se vinculará a su acceso. Aún podrá verificarla más tarde.',
  'companyVerification.DIALOGS.DISMISS.FOOTER.CLOSE': 'Cerrar',
  'companyVerification.DIALOGS.DISMISS.FOOTER.DO_NOT_VERIFY': 'No verificar',
  'companyVerification.DIALOGS.START_CHAT.HEADER': 'Esta ficha está vinculada a otra persona',
  'companyVerification.DIALOGS.START_CHAT.BODY':
    'Hable con nosotros por chat para saber de quién es la ficha en {0}.',
  'companyVerification.DIALOGS.START_CHAT.FOOTER.CLOSE_BUTTON': 'Cerrar',
  'companyVerification.DIALOGS.START_CHAT.FOOTER.START_CHAT_BUTTON': 'Iniciar un chat',
  'companyVerification.DIALOGS.UNLINK.HEADER': '¿Quitar esta ficha?',
  'companyVerification.DIALOGS.UNLINK.BODY':
    'Su acceso ya no estará vinculado a {0}, y dejará de ver lo que tiene allí.',
  'companyVerification.DIALOGS.UNLINK.CANCEL_BUTTON': 'Cancelar',
  'companyVerification.DIALOGS.UNLINK.UNLINK_BUTTON': 'Quitar',

  'companyVerification.OTP.NO_CONTACT_INFO.HEADER': 'No podemos enviarle un código',
  'companyVerification.OTP.NO_CONTACT_INFO.BODY':
    '{0} no tiene su correo electrónico ni su número de teléfono. Pida a su administrador que agregue uno.',
  'companyVerification.OTP.NO_CONTACT_INFO.CLOSE_BUTTON': 'Cerrar',
  'companyVerification.OTP.HEADER': 'Verificar su ficha en {0}',
  'companyVerification.OTP.TO': 'Enviaremos un código a {0}.',
  'companyVerification.OTP.WHERE': '¿Adónde enviamos su código?',
  'companyVerification.OTP.CONTACT': 'usted',
  'companyVerification.OTP.SEND': 'Enviar código',
  'companyVerification.OTP.SEND_ANOTHER': 'Enviar otro',
  'companyVerification.OTP.SENT': 'Enviamos un código a {0}.',
  'companyVerification.OTP.HOLDS': 'Vence: {0}.',
  'companyVerification.OTP.PASSCODE': 'Código',
  'companyVerification.OTP.INCOMPLETE': 'Ingrese los {0} dígitos del código.',
  'companyVerification.OTP.VERIFY': 'Verificar',

  'companyVerification.user': 'Usuario',
  'companyVerification.actions': 'Acción',
  'companyVerification.unverify': 'Anular verificación',
  'companyVerification.unverifyHeader': '¿Anular esta verificación?',
  'companyVerification.unverifyText':
    '{0} dejará de ver la ficha y tendrá que verificarla otra vez.',
  'companyVerification.unverified': 'La verificación se anuló.',
  'companyVerification.staffNone': 'No hay fichas con acceso',
  'companyVerification.staffNoneText':
    'Nadie en esta empresa tiene una ficha que pueda vincularse a su acceso.',
};
