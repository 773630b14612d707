import type { UnlinkedKey } from './en';

export const es: Record<UnlinkedKey, string> = {
  'qel.core.unlinkedState.title': 'Solicite acceso a su empresa',
  'qel.core.unlinkedState.intro':
    'Ha iniciado sesión, pero aún no está vinculado a una empresa. Díganos para cuál trabaja y enviaremos su solicitud al administrador.',
  'qel.core.unlinkedState.requestAccess.companyId': 'ID de la empresa',
  'qel.core.unlinkedState.requestAccess.companyId.hint': '8 dígitos',
  'qel.core.unlinkedState.requestAccess.companyId.help': 'Dónde encontrar el ID de la empresa',
  'qel.core.unlinkedState.requestAccess.companyId.tooltip':
    'Está en su talón de pago, encima del nombre de la empresa. También puede preguntar a su administrador.',
  'qel.core.unlinkedState.requestAccess.companyIdValidation':
    'Ingrese los 8 dígitos del ID de la empresa.',
  'qel.core.unlinkedState.requestAccess.messageLabel': 'Mensaje',
  'qel.core.unlinkedState.requestAccess.message':
    'Por favor, deme acceso a nuestra empresa en el portal.',
  'qel.core.unlinkedState.requestAccess.submit': 'Enviar solicitud',
  'qel.core.unlinkedState.requestAccess.submit.success':
    'Se envió su solicitud. Cuando esté aprobada, vuelva a iniciar sesión para ver su empresa.',
  'qel.core.unlinkedState.requestAccess.onboardingErrorTitle': 'Esta empresa aún no está lista',
  'qel.core.unlinkedState.requestAccess.onboardingErrorMessage':
    'Todavía se está configurando. Inténtelo de nuevo en unos días o pregunte a su administrador cuándo empieza.',
  'qel.core.unlinkedState.requestAccess.invalidCompanyTitle':
    'No encontramos ninguna empresa con este ID. Revise el número en su talón de pago.',
  'qel.core.unlinkedState.requestAccess.alreadyLinkedMessage':
    'Ya tiene acceso a esta empresa. Cierre la sesión y vuelva a iniciarla para verla.',
  'qel.core.unlinkedState.requestAccess.alreadyRequestedMessage':
    'Ya solicitó acceso a esta empresa. Su administrador aún debe decidir.',
  'qel.core.unlinkedState.requestAccess.inDoubt': 'No sabemos si se envió su solicitud.',
  'qel.core.unlinkedState.companyVerification.verificationSuccess':
    'El ID de la empresa está completo.',
  'qel.core.unlinkedState.companyVerification.error': 'No se envió su solicitud.',
  'qel.core.unlinkedState.companyVerification.error.subtitle':
    'Inténtelo de nuevo en un momento. Si no ayuda, pregunte a su administrador.',
};
