import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.admin.reports.timeCards': 'Enviar por correo el informe de tarjetas de tiempo',
  'vandrel.app.time.admin.reports.cumulative': 'Enviar por correo el informe de horas mensuales',
  'vandrel.app.time.admin.reports.send': 'Enviar',
  'vandrel.app.time.admin.reports.sent': 'El informe se envió a {0}',
  'vandrel.app.time.admin.reports.notSent':
    'El informe no se envió. Inténtelo de nuevo en un momento.',
  'vandrel.app.time.admin.reports.maybeSent':
    'Es posible que el informe se haya enviado. Compruebe si llegó antes de enviarlo otra vez.',
  'vandrel.app.time.admin.reports.email': 'Enviar a (correo electrónico)',
  'vandrel.app.time.admin.reports.emailWrong':
    'Ingrese una dirección de correo, por ejemplo ana@example.com.',
  'vandrel.app.time.admin.reports.format': 'Formato del archivo',
  'vandrel.app.time.admin.reports.format.XSLX': 'Excel',
  'vandrel.app.time.admin.reports.format.PDF': 'PDF',
  'vandrel.app.time.admin.reports.choose': 'Elija una opción',
  'vandrel.app.time.admin.reports.level': 'Desglosar por',
  'vandrel.app.time.admin.reports.levelMissing': 'Elija cómo se desglosan las horas.',
  'vandrel.app.time.admin.reports.details': 'Solo estos (vacío para incluir todos)',
  'vandrel.app.time.admin.reports.type': 'Tipo de informe',
  'vandrel.app.time.admin.reports.targetHours': 'Horas objetivo',
  'vandrel.app.time.admin.reports.forecastHoursPerMonth': 'Horas previstas por mes',
  'vandrel.app.time.admin.reports.hoursWrong': 'Ingrese un número de horas, por ejemplo 160.',
  'vandrel.app.time.admin.reports.includeNonWorkTypes': 'Incluir el tiempo fuera del trabajo',
  'vandrel.app.time.admin.reports.unpaid': 'Tiempo no pagado que se incluye',
};
