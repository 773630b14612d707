import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.admin.statusBoard.title': 'Panel de estado',
  'vandrel.app.time.admin.statusBoard.open': 'Abrir el panel de estado',
  'vandrel.app.time.admin.statusBoard.nobodyLate': 'Nadie llega tarde ni falta.',
  'vandrel.app.time.admin.statusBoard.due': 'Entrada prevista: {0}',
  'vandrel.app.time.admin.more': 'Y {0} más',
  'vandrel.app.time.admin.statusBoard.people': 'Estado de los empleados',
  'vandrel.app.time.admin.statusBoard.punches': 'Registros',
  'vandrel.app.time.admin.statusBoard.punchHistory': 'Historial de registros',
  'vandrel.app.time.admin.statusBoard.punchLog': 'Registros de los últimos siete días',
  'vandrel.app.time.admin.statusBoard.results': 'Resultados',
  'vandrel.app.time.admin.statusBoard.updated': 'Actualizado a las {0}',
  'vandrel.app.time.admin.statusBoard.refresh': 'Actualizar',
  'vandrel.app.time.admin.statusBoard.reset': 'Restablecer filtros',
  'vandrel.app.time.admin.statusBoard.failed': 'No se pudo cargar el panel de estado.',
  'vandrel.app.time.admin.statusBoard.totalsFailed': 'No se pudieron cargar los totales.',
  'vandrel.app.time.admin.statusBoard.percentages': 'Porcentajes',
  'vandrel.app.time.admin.statusBoard.percentagesFailed': 'No se pudo guardar su elección.',
  'vandrel.app.time.admin.statusBoard.noDetails': 'No se pueden cargar los detalles del empleado.',
  'vandrel.app.time.admin.statusBoard.nobody': 'Aquí todavía nadie registra su tiempo',
  'vandrel.app.time.admin.statusBoard.noPunches': 'No hay registros en los últimos siete días',
  'vandrel.app.time.admin.statusBoard.tooMany': 'Hay demasiados registros para mostrarlos',
  'vandrel.app.time.admin.statusBoard.tooManyText':
    'Busque a un empleado, o elija dónde o cómo registró sus horas.',
  'vandrel.app.time.admin.statusBoard.filter.status': 'Estado',
  'vandrel.app.time.admin.statusBoard.filter.punchType': 'Tipo de registro',
  'vandrel.app.time.admin.statusBoard.filter.source': 'Origen',
  'vandrel.app.time.admin.statusBoard.filter.otherSources': 'Otros orígenes',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.header.employee.label':
    'Empleado',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.header.note.label':
    'Nota',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.header.dateTime.label':
    'Último registro',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.header.status.label':
    'Estado',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.header.weeklyHours.label':
    'Horas de la semana',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.header.approachingOvertime.label':
    'Horas extra',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.status.absent.label':
    'Tarde o ausente',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.status.in.label':
    'En el trabajo',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.status.clockedOut.label':
    'Fuera del trabajo',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.status.meal.label':
    'En pausa para comer',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.status.break.label':
    'En un descanso',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.approachingOvertime.under':
    ' h por debajo de ',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.approachingOvertime.over':
    ' h por encima de ',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusBoardTotals.in.label':
    'En el trabajo',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusBoardTotals.absent.label':
    'Tarde o ausente',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusBoardTotals.meal.label':
    'En pausa para comer',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusBoardTotals.break.label':
    'En un descanso',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusBoardTotals.clockedOut.label':
    'Fuera',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.header.dateTime.label':
    'Fecha y hora',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.header.employee.label':
    'Empleado',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.header.transactionType.label':
    'Registro',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.header.source.label':
    'Origen',
  'vandrel.app.time.admin.transactionType.startNonWork': 'Inicio de tiempo no laboral',
  'vandrel.app.time.admin.transactionType.endNonWork': 'Fin de tiempo no laboral',
  'vandrel.app.time.admin.transactionType.clockIn': 'Entrada',
  'vandrel.app.time.admin.transactionType.clockOut': 'Salida',
  'vandrel.app.time.admin.transactionType.beginMeal': 'Inicio de la comida',
  'vandrel.app.time.admin.transactionType.endMeal': 'Fin de la comida',
  'vandrel.app.time.admin.transactionType.beginBreak': 'Inicio del descanso',
  'vandrel.app.time.admin.transactionType.endBreak': 'Fin del descanso',
  'vandrel.app.time.admin.transactionType.transfer': 'Traslado',
  'vandrel.app.time.admin.transactionType.swipeAndGo': 'Registro rápido',
  'vandrel.app.time.admin.transactionType.workDaySplit': 'División de la jornada',
  'vandrel.app.time.admin.transactionType.workWeekSplit': 'División de la semana laboral',
  'vandrel.app.time.admin.transactionType.callBack': 'Entrada por llamada',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.timeCardEngine.label':
    'Tarjeta de tiempo',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.desktop.label':
    'Portal',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.hardware.label':
    'Reloj de control',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.ivr.label':
    'Llamada telefónica',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.file.label':
    'Archivo',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.holidayEngine.label':
    'Días festivos',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.retroPayEngine.label':
    'Pago retroactivo',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.forecastEngine.label':
    'Previsión',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.reconcileEngine.label':
    'Conciliación',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.import.label':
    'Importación',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.mobile.label':
    'Aplicación móvil',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.webKiosk.label':
    'Quiosco',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.job.label':
    'Tarea programada',
  'vandrel.app.time.admin.employeeDetails.title': 'Empleado',
  'vandrel.app.time.admin.employeeDetails.timeCard': 'Tarjeta de tiempo',
  'vandrel.app.time.admin.employeeDetails.thisWeek': 'Trabajado esta semana',
  'vandrel.app.time.admin.employeeDetails.since': 'Desde',
  'vandrel.app.time.admin.employeeDetails.lastPunch': 'Último registro:',
  'vandrel.app.time.admin.employeeDetails.status': 'Estado',
  'vandrel.app.time.admin.employeeDetails.week': 'Horas de la semana',
  'vandrel.app.time.admin.employeeDetails.total': 'Total',
  'vandrel.app.time.admin.employeeDetails.punches': 'Registros de la semana',
  'vandrel.app.time.admin.employeeDetails.noPunches': 'Sin registros esta semana.',
  'vandrel.app.time.admin.employeeDetails.exceptions': 'Excepciones',
  'vandrel.app.time.admin.employeeDetails.exceptionsHeaderSubText': 'De las últimas dos semanas',
  'vandrel.app.time.admin.employeeDetails.acknowledged': 'revisada',
  'vandrel.app.time.admin.employeeDetails.nonWorkStart': 'Inicio de',
  'vandrel.app.time.admin.employeeDetails.nonWorkEnd': 'Fin de',
  'vandrel.app.time.admin.employeeDetails.nobody': 'Elija a un empleado en el panel de estado',
};
