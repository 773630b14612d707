import type { LoginKey } from './en';

export const es: Record<LoginKey, string> = {
  'login.title': 'Iniciar sesión',
  'login.username': 'Nombre de usuario',
  'login.password': 'Contraseña',
  'login.submit': 'Iniciar sesión',
  'login.usernameMissing': 'Ingrese su nombre de usuario.',
  'login.passwordMissing': 'Ingrese su contraseña.',
  'login.refused':
    'El nombre de usuario y la contraseña no coinciden. Revíselos e inténtelo de nuevo.',
  'login.locked':
    'Esta cuenta está bloqueada por demasiados intentos. Pida a su administrador que la desbloquee.',
  'login.unreachable':
    'No pudimos conectar con el portal. Revise su conexión e inténtelo de nuevo.',
  'login.late': 'El portal tardó demasiado en responder. Inténtelo de nuevo en un momento.',
  'login.otherLanguage': 'English',
  'login.documentFirst': 'Debe iniciar sesión antes de abrir los documentos solicitados',
  'login.again.title': 'Inicie sesión para continuar',
  'login.again.text':
    'Su sesión terminó. Todo lo que escribió sigue aquí, pero no se guardará nada hasta que vuelva a iniciar sesión.',
  'login.again.staff':
    'Inicie sesión en una ventana nueva. Después, esta página continuará automáticamente.',
  'login.again.open': 'Abrir el inicio de sesión',
  'login.help': 'Ayuda',
  'login.help.unread': 'Mensajes sin leer: {0}',
  'login.help.failed': 'No se pudo abrir la ayuda. Inténtelo de nuevo.',
};
