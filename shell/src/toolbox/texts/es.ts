import type { Key } from './en';

export const es: Record<Key, string> = {
  'qel.landing.gaffers.title': 'Herramientas de desarrollo',
  'qel.landing.gaffers.console': 'Registro',
  'qel.landing.gaffers.errors': 'Errores de prueba',
  'qel.landing.gaffers.errors.critical': 'Error crítico',
  'qel.landing.gaffers.errors.quiet': 'Error no crítico',
  'qel.landing.gaffers.logger': 'Registradores',
  'qel.landing.gaffers.logger.placeholder': 'Buscar un registrador',
  'qel.landing.gaffers.performance': 'Rendimiento',
  'qel.landing.gaffers.performance.marks': 'Marcas',
  'qel.landing.gaffers.performance.measures': 'Medidas',
  'qel.landing.gaffers.performance.search.placeholder': 'Buscar una entrada',
  'qel.landing.gaffers.native': 'Solicitud de valoración de la aplicación móvil',
  'qel.landing.gaffers.native.quietUntil': 'En pausa hasta: {0}',
  'qel.landing.gaffers.native.notSet': 'Sin definir',
  'qel.landing.gaffers.native.end': 'Terminar la pausa',
  'qel.landing.gaffers.native.clear': 'Olvidar todo',
};
