import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.admin.preferences.saved': 'Sus preferencias se guardaron.',

  'vandrel.app.time.admin.preferences.display': 'Preferencias de visualización',
  'vandrel.app.time.admin.preferences.time': 'Hora del día',
  'vandrel.app.time.admin.preferences.duration': 'Horas',
  'vandrel.app.time.admin.preferences.unit': 'Nivel de la organización que se muestra',
  'vandrel.app.time.admin.preferences.unit.chosen': 'Como está asignado',

  'vandrel.app.time.admin.preferences.alerts': 'Preferencias de alertas',
  'vandrel.app.time.admin.preferences.alert.SCHEDULE_CHANGED': 'Mi horario cambió',
  'vandrel.app.time.admin.preferences.alert.SHIFT_BEGINS': 'Mi turno está por empezar',
  'vandrel.app.time.admin.preferences.alert.MISSING_PUNCH': 'Falta un registro',
  'vandrel.app.time.admin.preferences.alert.HOURS_REACHED': 'Trabajé cierta cantidad de horas',
  'vandrel.app.time.admin.preferences.alert.TIME_OFF_DECIDED':
    'Se aprobó o se rechazó mi solicitud de tiempo libre',
  'vandrel.app.time.admin.preferences.alert.TIME_CARD_TO_APPROVE':
    'Pronto hay que aprobar mi tarjeta de tiempo',
  'vandrel.app.time.admin.preferences.channels': 'Avisarme por',
  'vandrel.app.time.admin.preferences.channel.browser': 'Mensaje en el portal',
  'vandrel.app.time.admin.preferences.channel.push': 'Notificación en mi teléfono',
  'vandrel.app.time.admin.preferences.channel.text': 'Mensaje de texto',
  'vandrel.app.time.admin.preferences.channel.email': 'Correo electrónico',
  'vandrel.app.time.admin.preferences.noChannel':
    '{0}: elija al menos una forma de recibir el aviso.',
  'vandrel.app.time.admin.preferences.hours.SHIFT_BEGINS': 'Horas antes',
  'vandrel.app.time.admin.preferences.hours.HOURS_REACHED': 'Horas',
  'vandrel.app.time.admin.preferences.hours.TIME_CARD_TO_APPROVE': 'Horas antes',
  'vandrel.app.time.admin.preferences.hoursWrong':
    'Ingrese un número de horas mayor que 0, por ejemplo 1.5.',
  'vandrel.app.time.admin.preferences.range': 'En el plazo de',
  'vandrel.app.time.admin.preferences.range.DAY': 'Un día',
  'vandrel.app.time.admin.preferences.range.WEEK': 'Una semana',
  'vandrel.app.time.admin.preferences.range.PAY_PERIOD': 'Un período de pago',
};
