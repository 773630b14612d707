import type { Key } from './en';

export const es: Record<Key, string> = {
  'benchmarks.title': 'Cuánto pagan otros',
  'benchmarks.banner':
    'Compare el pago de un empleo con lo que otros empleadores pagan por el mismo trabajo.',
  'benchmarks.open': 'Comparar pagos',
  'benchmarks.intro':
    'Vea cuánto pagan otros por un empleo antes de publicarlo. Cada empleo que consulta usa un crédito.',
  'benchmarks.agree': 'He leído las condiciones y las acepto en nombre de mi empresa',
  'benchmarks.terms': 'Leer las condiciones',
  'benchmarks.termsFailed': 'Las condiciones no se cargaron',
  'benchmarks.accept': 'Aceptar',
  'benchmarks.close': 'Cerrar',
  'benchmarks.credit': 'Queda 1 crédito',
  'benchmarks.credits': 'Quedan {0} créditos',
  'benchmarks.creditsFailed': 'Sus créditos no se cargaron',
  'benchmarks.missing': 'Las cifras de pago no se cargaron',
  'benchmarks.missing.text':
    'Vienen de un servicio externo que ahora no responde. Sus créditos están a salvo.',
  'benchmarks.noCredit': 'No se usó ningún crédito.',
  'benchmarks.useFailed': 'No pudimos mostrar el pago de este empleo. Inténtelo de nuevo.',
  'benchmarks.year': 'año',
  'benchmarks.years': 'años',
  'benchmarks.month': 'mes',
  'benchmarks.months': 'meses',
  reportsDurationLabel: '{0} {1}',
  buyCreditsToContinue: 'Compre créditos para continuar',
  creditsPackageAmountValue: '{0} créditos por {1}',
  creditsPackageDescription: 'Cada uno muestra el pago de un empleo durante {0}.',
  featuresTitle: 'Qué obtiene',
  featureBullet1: 'El pago mediano, y lo que pagan los mejores empleadores',
  featureBullet2: 'Cifras del empleo que usted elija',
  featureBullet3: 'Sin suscripción: paga por lo que consulta',
  learnMore: 'Más información',
  buyCredits: 'Comprar créditos',
  buyCreditsConfirmTitle: '¿Comprar {0} créditos por {1}?',
  buyCreditsConfirmDisclaimer:
    'El importe se suma a la próxima factura de su empresa. Los créditos no se devuelven.',
  back: 'Atrás',
  buyNow: 'Comprar ahora',
  buyCreditsFailed:
    'No pudimos terminar. Mire sus créditos antes de intentarlo de nuevo: los que ya pagó se usan primero.',
};
