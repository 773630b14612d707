import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.admin.reminders.title': 'Enviar recordatorios',
  'vandrel.app.time.admin.reminders.send': 'Enviar',
  'vandrel.app.time.admin.reminders.PunchesNeedFix': 'Registros por corregir',
  'vandrel.app.time.admin.reminders.EntriesNeedApproval': 'Tarjetas de tiempo por aprobar',
  'vandrel.app.time.admin.reminders.sendTo': 'Enviar a',
  'vandrel.app.time.admin.reminders.all': 'Todos ({0})',
  'vandrel.app.time.admin.reminders.select': 'seleccionar {0} {1}',
  'vandrel.app.time.admin.reminders.manager': 'Gerente',
  'vandrel.app.time.admin.reminders.nobody': 'Nadie necesita un recordatorio para estos días',
  'vandrel.app.time.admin.reminders.sent': 'Recordatorios enviados: {0}',
  'vandrel.app.time.admin.reminders.someSent':
    'Recordatorios enviados: {2}. No enviados: {0}. Siguen seleccionados: {1}',
  'vandrel.app.time.admin.reminders.noneSent': 'No se envió ningún recordatorio. {1}',
};
