import type { Key } from './en';

export const es: Record<Key, string> = {
  'app.time.shared.title.timeAndAttendance': 'Tiempo y asistencia',
  'vandrel.app.time.admin.tabs': 'Vistas de tiempo y asistencia',
  'vandrel.app.time.admin.tab.OVERVIEW': 'Resumen',
  'vandrel.app.time.admin.tab.STATUS_BOARD': 'Panel de estado',
  'vandrel.app.time.admin.tab.TIME_CARDS': 'Tarjetas de tiempo',
  'vandrel.app.time.admin.tab.TIME_OFF': 'Tiempo libre',
  'vandrel.app.time.admin.tab.SCHEDULES': 'Horarios',
  'vandrel.app.time.admin.tab.REPORTS': 'Informes',
  'vandrel.app.time.admin.tab.PAYROLL': 'Nómina',
  'vandrel.app.time.admin.failed': 'No podemos abrir tiempo y asistencia en este momento',
  'vandrel.app.time.admin.none.title': 'No hay nada que mostrar aquí',
  'vandrel.app.time.admin.none.text':
    'Esta empresa no registra sus horas aquí, o usted no tiene acceso a ellas. Elija otra empresa para ver sus horas.',
  'vandrel.app.time.admin.actions': 'Acciones',
  'vandrel.app.time.admin.actions.EMPLOYEE_PROFILE': 'Perfiles de empleados',
  'vandrel.app.time.admin.actions.CONFIGURATION': 'Configuración',
  'vandrel.app.time.admin.actions.AUDITTRAILS': 'Registros de auditoría',
  'vandrel.app.time.admin.switchToClassic': 'Cambiar a la versión clásica',
  'vandrel.app.time.admin.classic.page': '{0}, versión clásica',
  'vandrel.app.time.admin.classic.failed': 'No podemos abrir esta página en este momento',
  'vandrel.app.time.admin.classic.unsaved.header': '¿Guardó su trabajo?',
  'vandrel.app.time.admin.classic.unsaved.text':
    'Trabajó en una página clásica. Se perderá todo lo que no haya guardado allí.',
  'vandrel.app.time.admin.mobileNotification.Header': 'Abra esto en una pantalla más grande',
  'vandrel.app.time.admin.mobileNotification.subHeader':
    '{0}: esta página aún no está hecha para teléfonos. La encontrará aquí en una computadora o tableta.',
  'vandrel.app.time.admin.reporting': 'Informes',
  'vandrel.app.time.admin.payroll': 'Nómina',
  'vandrel.app.time.admin.timecards': 'Tarjetas de tiempo',
  'vandrel.app.time.admin.schedules': 'Horarios',
  'vandrel.app.time.admin.tab.blendedexperience.timecard.button.checkOutQuon':
    'Probar las nuevas tarjetas de tiempo',
  'vandrel.app.time.admin.tab.blendedexperience.timecard.button.backToClassic':
    'Volver a las tarjetas de tiempo clásicas',
  'vandrel.app.time.admin.tab.blendedexperience.schedule.button.checkOutQuon':
    'Probar los nuevos horarios',
  'vandrel.app.time.admin.tab.blendedexperience.schedule.button.backToClassic':
    'Volver a los horarios clásicos',
  'vandrel.app.time.admin.classicblendedexperience.stage.label.do.everything.in.one.place':
    'Haga todo en un solo lugar',
  'vandrel.app.time.admin.classicblendedexperience.stage.label.check.out.blended':
    'Probar la nueva versión',
};
