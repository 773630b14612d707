import type { Key } from './en';

export const es: Record<Key, string> = {
  'qel.landing.help': 'Ayuda',
  'qel.core.loading': 'Cargando',
  'qel.core.label.close': 'Cerrar',
  'qel.core.a11y.applications': 'Aplicaciones',
  'qel.landing.navigation.menu': 'Menú',
  'qel.landing.downtimeMessaging.working': 'Estamos trabajando en ',
  'qel.landing.downtimeMessaging.back': 'Volverá a estar aquí en cuanto termine el trabajo.',
  'qel.landing.company': 'Empresa',
  'qel.landing.signOut': 'Cerrar sesión',
  'qel.landing.stage.failedTitle': '{0} no se abrió',
  'qel.landing.stage.failedText': 'Es posible que se haya interrumpido la conexión. Puede intentarlo de nuevo; no se perdió nada.',
  'qel.landing.stage.retry': 'Intentar de nuevo',
  'qel.landing.stage.dismiss': 'Quedarse aquí',
  'qel.landing.stage.opening': 'Abriendo {0}',
  'qel.landing.critical.title': 'Algo salió mal',
  'qel.landing.critical.text': 'La página no puede continuar. Vuelva a cargarla; si no ayuda, cierre la sesión y vuelva a entrar.',
  'qel.landing.critical.supportId': 'Si nos llama, indique este número: {0}',
  'qel.landing.critical.reload': 'Volver a cargar',
};
