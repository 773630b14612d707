export const en = {
  'vandrel.app.time.admin.statusBoard.title': 'Status board',
  'vandrel.app.time.admin.statusBoard.open': 'Open status board',
  'vandrel.app.time.admin.statusBoard.nobodyLate': 'No one is late or absent.',
  'vandrel.app.time.admin.statusBoard.due': 'Due at {0}',
  'vandrel.app.time.admin.more': 'And {0} more',
  'vandrel.app.time.admin.statusBoard.people': 'Employee status',
  'vandrel.app.time.admin.statusBoard.punches': 'Punches',
  'vandrel.app.time.admin.statusBoard.punchHistory': 'Punch history',
  'vandrel.app.time.admin.statusBoard.punchLog': 'Punches of the last seven days',
  'vandrel.app.time.admin.statusBoard.results': 'Results',
  'vandrel.app.time.admin.statusBoard.updated': 'Updated at {0}',
  'vandrel.app.time.admin.statusBoard.refresh': 'Refresh',
  'vandrel.app.time.admin.statusBoard.reset': 'Reset filters',
  'vandrel.app.time.admin.statusBoard.failed': 'The status board couldn’t be loaded.',
  'vandrel.app.time.admin.statusBoard.totalsFailed': 'The totals couldn’t be loaded.',
  'vandrel.app.time.admin.statusBoard.percentages': 'Percentages',
  'vandrel.app.time.admin.statusBoard.percentagesFailed': 'Your choice couldn’t be saved.',
  'vandrel.app.time.admin.statusBoard.noDetails': 'Employee details cannot be loaded.',
  'vandrel.app.time.admin.statusBoard.nobody': 'No one tracks time here yet',
  'vandrel.app.time.admin.statusBoard.noPunches': 'No punches in the last seven days',
  'vandrel.app.time.admin.statusBoard.tooMany': 'There are too many punches to list',
  'vandrel.app.time.admin.statusBoard.tooManyText':
    'Search for an employee, or choose where or how they punched.',
  'vandrel.app.time.admin.statusBoard.filter.status': 'Status',
  'vandrel.app.time.admin.statusBoard.filter.punchType': 'Punch type',
  'vandrel.app.time.admin.statusBoard.filter.source': 'Source',
  'vandrel.app.time.admin.statusBoard.filter.otherSources': 'Other sources',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.header.employee.label':
    'Employee',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.header.note.label':
    'Note',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.header.dateTime.label':
    'Last punch',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.header.status.label':
    'Status',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.header.weeklyHours.label':
    'Hours this week',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.header.approachingOvertime.label':
    'Overtime',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.status.absent.label':
    'Late or absent',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.status.in.label':
    'At work',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.status.clockedOut.label':
    'Clocked out',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.status.meal.label':
    'On a meal break',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.status.break.label':
    'On a break',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.approachingOvertime.under':
    ' h under ',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.approachingOvertime.over':
    ' h over ',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusBoardTotals.in.label':
    'At work',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusBoardTotals.absent.label':
    'Late or absent',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusBoardTotals.meal.label':
    'On a meal break',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusBoardTotals.break.label':
    'On a break',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusBoardTotals.clockedOut.label':
    'Clocked out',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.header.dateTime.label':
    'Date and time',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.header.employee.label':
    'Employee',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.header.transactionType.label':
    'Punch',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.header.source.label':
    'Source',
  'vandrel.app.time.admin.transactionType.startNonWork': 'Start of non-work time',
  'vandrel.app.time.admin.transactionType.endNonWork': 'End of non-work time',
  'vandrel.app.time.admin.transactionType.clockIn': 'Clock in',
  'vandrel.app.time.admin.transactionType.clockOut': 'Clock out',
  'vandrel.app.time.admin.transactionType.beginMeal': 'Start of meal',
  'vandrel.app.time.admin.transactionType.endMeal': 'End of meal',
  'vandrel.app.time.admin.transactionType.beginBreak': 'Start of break',
  'vandrel.app.time.admin.transactionType.endBreak': 'End of break',
  'vandrel.app.time.admin.transactionType.transfer': 'Transfer',
  'vandrel.app.time.admin.transactionType.swipeAndGo': 'Swipe and go',
  'vandrel.app.time.admin.transactionType.workDaySplit': 'Split of the work day',
  'vandrel.app.time.admin.transactionType.workWeekSplit': 'Split of the work week',
  'vandrel.app.time.admin.transactionType.callBack': 'Callback',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.timeCardEngine.label':
    'Time card',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.desktop.label':
    'Portal',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.hardware.label':
    'Time clock',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.ivr.label':
    'Phone call',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.file.label':
    'File',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.holidayEngine.label':
    'Holidays',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.retroPayEngine.label':
    'Retroactive pay',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.forecastEngine.label':
    'Forecast',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.reconcileEngine.label':
    'Reconciliation',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.import.label':
    'Import',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.mobile.label':
    'Phone app',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.webKiosk.label':
    'Kiosk',
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminPunchLogCard.card.table.data.status.transactionSource.job.label':
    'Scheduled job',
  'vandrel.app.time.admin.employeeDetails.title': 'Employee',
  'vandrel.app.time.admin.employeeDetails.timeCard': 'Time card',
  'vandrel.app.time.admin.employeeDetails.thisWeek': 'Worked this week',
  'vandrel.app.time.admin.employeeDetails.since': 'Since',
  'vandrel.app.time.admin.employeeDetails.lastPunch': 'Last punch:',
  'vandrel.app.time.admin.employeeDetails.status': 'Status',
  'vandrel.app.time.admin.employeeDetails.week': 'Hours this week',
  'vandrel.app.time.admin.employeeDetails.total': 'Total',
  'vandrel.app.time.admin.employeeDetails.punches': 'Punches this week',
  'vandrel.app.time.admin.employeeDetails.noPunches': 'No punches this week.',
  'vandrel.app.time.admin.employeeDetails.exceptions': 'Exceptions',
  'vandrel.app.time.admin.employeeDetails.exceptionsHeaderSubText': 'From the last two weeks',
  'vandrel.app.time.admin.employeeDetails.acknowledged': 'acknowledged',
  'vandrel.app.time.admin.employeeDetails.nonWorkStart': 'Start of',
  'vandrel.app.time.admin.employeeDetails.nonWorkEnd': 'End of',
  'vandrel.app.time.admin.employeeDetails.nobody': 'Choose an employee on the status board',
};
export type Key = keyof typeof en;
