export const en = {
  'qel.landing.gaffers.title': 'Developer toolbox',
  'qel.landing.gaffers.console': 'Log',
  'qel.landing.gaffers.errors': 'Test errors',
  'qel.landing.gaffers.errors.critical': 'Critical error',
  'qel.landing.gaffers.errors.quiet': 'Non-critical error',
  'qel.landing.gaffers.logger': 'Loggers',
  'qel.landing.gaffers.logger.placeholder': 'Find a logger',
  'qel.landing.gaffers.performance': 'Performance',
  'qel.landing.gaffers.performance.marks': 'Marks',
  'qel.landing.gaffers.performance.measures': 'Measures',
  'qel.landing.gaffers.performance.search.placeholder': 'Find an entry',
  'qel.landing.gaffers.native': 'Rating prompt of the phone app',
  'qel.landing.gaffers.native.quietUntil': 'Quiet until: {0}',
  'qel.landing.gaffers.native.notSet': 'Not set',
  'qel.landing.gaffers.native.end': 'End the quiet period',
  'qel.landing.gaffers.native.clear': 'Forget everything',
};
export type Key = keyof typeof en;
