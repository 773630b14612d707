import type { Key } from './en';

export const es: Record<Key, string> = {
  'app.time.agenda.title': 'Su horario',
  'app.time.agenda.calendar': 'Ver calendario',
  'app.time.agenda.none': 'No tiene turnos ni días libres en la próxima semana.',
  'app.time.agenda.until': 'Hasta el {0}',
  'app.time.agenda.failed': 'No podemos mostrar su horario en este momento',
  'app.time.agenda.current': 'Turno actual',
  'app.time.agenda.next': 'Próximo turno',
  'app.time.agenda.today': 'Hoy',
  'app.time.agenda.tomorrow': 'Mañana',
  'app.time.agenda.yesterday': 'Ayer',
  'app.time.agenda.requested': '{0}, pendiente',
};
