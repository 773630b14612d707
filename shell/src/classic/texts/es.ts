import type { en } from './en';

export const es: Record<keyof typeof en, string> = {
  'qel.landing.messages.backToClassicAccess': 'El portal clásico va a desaparecer',
  'qel.landing.messages.BC101.text':
    'Por ahora todavía puede trabajar allí. Todo lo que haga allí aparece también aquí.',
  'qel.landing.backToClassic.hide': 'No volver a mostrar',
};
