import type { Key } from './en';

export const es: Record<Key, string> = {
  'app.time.shared.unassigned': 'Sin asignar',
  'app.time.shared.requiredField': 'Este campo es obligatorio.',
  'app.time.shared.useValidFormat': 'Escriba una hora, por ejemplo 8:30 a. m.',
  'app.time.shared.thatTimeOverlapsPickAnother': 'Esta hora se superpone con otra. Elija una distinta.',
};
