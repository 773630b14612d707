export const en = {
  'app.time.shared.title.timeAndAttendance': 'Time & attendance',
  'vandrel.app.time.admin.tabs': 'Time & attendance views',
  'vandrel.app.time.admin.tab.OVERVIEW': 'Overview',
  'vandrel.app.time.admin.tab.STATUS_BOARD': 'Status board',
  'vandrel.app.time.admin.tab.TIME_CARDS': 'Time cards',
  'vandrel.app.time.admin.tab.TIME_OFF': 'Time off',
  'vandrel.app.time.admin.tab.SCHEDULES': 'Schedules',
  'vandrel.app.time.admin.tab.REPORTS': 'Reports',
  'vandrel.app.time.admin.tab.PAYROLL': 'Payroll',
  'vandrel.app.time.admin.failed': 'We can’t open time & attendance right now',
  'vandrel.app.time.admin.none.title': 'Nothing to show here',
  'vandrel.app.time.admin.none.text':
    'This company doesn’t track time here, or you don’t have access to it. Choose another company to see its hours.',
  'vandrel.app.time.admin.actions': 'Actions',
  'vandrel.app.time.admin.actions.EMPLOYEE_PROFILE': 'Employee profiles',
  'vandrel.app.time.admin.actions.CONFIGURATION': 'Configuration',
  'vandrel.app.time.admin.actions.AUDITTRAILS': 'Audit trails',
  'vandrel.app.time.admin.switchToClassic': 'Switch to classic',
  'vandrel.app.time.admin.classic.page': '{0}, classic version',
  'vandrel.app.time.admin.classic.failed': 'We can’t open this page right now',
  'vandrel.app.time.admin.classic.unsaved.header': 'Have you saved your work?',
  'vandrel.app.time.admin.classic.unsaved.text':
    'You’ve been working on a classic page. Anything you haven’t saved there will be lost.',
  'vandrel.app.time.admin.mobileNotification.Header': 'Open this on a larger screen',
  'vandrel.app.time.admin.mobileNotification.subHeader':
    '{0}: this page isn’t made for phones yet. You’ll find it here on a computer or tablet.',
  'vandrel.app.time.admin.reporting': 'Reports',
  'vandrel.app.time.admin.payroll': 'Payroll',
  'vandrel.app.time.admin.timecards': 'Time cards',
  'vandrel.app.time.admin.schedules': 'Schedules',
  'vandrel.app.time.admin.tab.blendedexperience.timecard.button.checkOutQuon':
    'Try the new time cards',
  'vandrel.app.time.admin.tab.blendedexperience.timecard.button.backToClassic':
    'Back to classic time cards',
  'vandrel.app.time.admin.tab.blendedexperience.schedule.button.checkOutQuon':
    'Try the new schedules',
  'vandrel.app.time.admin.tab.blendedexperience.schedule.button.backToClassic':
    'Back to classic schedules',
  'vandrel.app.time.admin.classicblendedexperience.stage.label.do.everything.in.one.place':
    'Do everything in one place',
  'vandrel.app.time.admin.classicblendedexperience.stage.label.check.out.blended':
    'Try the new version',
};
export type Key = keyof typeof en;
