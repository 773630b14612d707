export const en = {
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.lastWeek.label':
    'Last week',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.currentWeek.label':
    'This week',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.lastMonth.label':
    'Last month',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.currentMonth.label':
    'This month',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.worked.label':
    'Worked',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.scheduled.label':
    'Scheduled',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.unplanned.label':
    'Unscheduled',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.timeOff.label':
    'Time off',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.overtime.label':
    'Overtime',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.regular.label':
    'Regular',

  'vandrel.app.time.admin.hub.earnings': 'Estimated earnings',
  'vandrel.app.time.admin.hub.edit': 'Edit',
  'vandrel.app.time.admin.hub.details': 'View details',

  'vandrel.app.time.admin.hub.comparing.title': 'Compare hours',
  'vandrel.app.time.admin.hub.comparing.failed': 'The hours couldn’t be loaded.',
  'vandrel.app.time.admin.hub.comparing.empty': 'No hours in either period',
  'vandrel.app.time.admin.hub.comparing.emptyText':
    'Choose “Edit” to compare other weeks or months.',

  'vandrel.app.time.admin.hub.graph.title': 'Edit chart',
  'vandrel.app.time.admin.hub.graph.selected': 'Show',
  'vandrel.app.time.admin.hub.graph.compared': 'Compare with',
  'vandrel.app.time.admin.hub.graph.types': 'What to show',
  'vandrel.app.time.admin.hub.graph.typesHint':
    'Choose one to five. To see another one, turn one off.',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeGraphDrawer.save.toast':
    'The chart is saved.',

  'vandrel.app.time.admin.hub.summary.title': 'Time summary',
  'vandrel.app.time.admin.hub.summary.range': '{0} in hours, {1}',
  'vandrel.app.time.admin.hub.summary.failed': 'The summary couldn’t be loaded.',
  'vandrel.app.time.admin.hub.summary.duration': 'Days',
  'vandrel.app.time.admin.hub.summary.currentWeek': 'This week',
  'vandrel.app.time.admin.hub.summary.lastWeek': 'Last week',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.durationCard.radioButton.custom.label':
    'Custom dates',
  'vandrel.app.time.admin.hub.summary.apply': 'Apply',
  'vandrel.app.time.admin.hub.summary.breakdown': 'Day by day',
  'vandrel.app.time.admin.hub.summary.customize': 'Customize',
  'vandrel.app.time.admin.hub.summary.none': 'Nothing selected',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.detailedBreakdownCard.header.description.currentWeek':
    'This week',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.detailedBreakdownCard.header.description.previousWeek':
    'Last week',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.detailedBreakdownCard.header.description.customRange':
    '{0}',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.save.toast':
    'The time summary is saved.',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.customDirtyPrompt.title':
    'Leave without saving?',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.customDirtyPrompt.text':
    'The time summary stays as it was before your changes.',
  'vandrel.app.time.admin.hub.breakdown.title': 'Customize summary',

  'vandrel.app.time.admin.hub.clocks.title': 'Time clocks',
  'vandrel.app.time.admin.hub.clocks.failed': 'The time clocks couldn’t be loaded.',
  'vandrel.app.time.admin.hub.clocks.online': '{0} of {1} online',
  'vandrel.app.time.admin.hub.clocks.fine': 'No clock is offline.',
  'vandrel.app.time.admin.hub.clocks.none': 'This company has no time clocks',
  'vandrel.app.time.admin.hub.clocks.neverHeard': 'Never seen',
  'vandrel.app.time.admin.hub.clocks.heard': 'Last seen: {0}, {1}',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.details.card.table.data.status.online.label':
    'Online',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.details.card.table.data.status.offline.label':
    'Offline',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.details.card.table.data.status.idle.label':
    'Idle',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.offlineMessage.multipleClocksSingularOffline.title':
    'One time clock is offline',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.offlineMessage.multipleClocksMultipleOffline.title':
    'Several time clocks are offline',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.offlineMessage.multipleClocksAllOffline.title':
    'All time clocks are offline',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.offlineMessage.singularClockSingularOffline.title':
    'Your time clock is offline',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.offlineMessage.singularOfflineClock.content':
    'Its punches will come in once it’s back online. Check its power and network connection.',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.offlineMessage.multipleOfflineClocks.content':
    'Their punches will come in once they’re back online. Check their power and network connections.',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.details.card.header.button.refresh.label':
    'Refresh',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.details.card.table.loadAll.button.label':
    'Show all',

  'vandrel.app.time.admin.hub.clockSettings.open': 'Settings',
  'vandrel.app.time.admin.hub.clockSettings.title': 'Idle and offline settings',
  'vandrel.app.time.admin.hub.clockSettings.text':
    'These settings apply to all of your company’s time clocks. The current values can’t be shown here.',
  'vandrel.app.time.admin.hub.clockSettings.idle': 'Minutes without contact before a clock is idle',
  'vandrel.app.time.admin.hub.clockSettings.idleWrong': 'Enter whole minutes, for example 15.',
  'vandrel.app.time.admin.hub.clockSettings.offline':
    'Minutes without contact before a clock is offline',
  'vandrel.app.time.admin.hub.clockSettings.offlineWrong':
    'Enter whole minutes, more than for idle.',
  'vandrel.app.time.admin.hub.clockSettings.save': 'Save',
  'vandrel.app.time.admin.hub.clockSettings.saved': 'The settings are saved.',

  'vandrel.app.time.admin.hub.tasks.title': 'Tasks',
  'vandrel.app.time.admin.hub.tasks.failed': 'The tasks couldn’t be loaded.',

  'vandrel.app.time.admin.hub.board.title': 'At work now',
  'vandrel.app.time.admin.hub.board.failed': 'The list of who’s at work couldn’t be loaded.',
  'vandrel.app.time.admin.hub.board.open': 'Status board',
};
export type Key = keyof typeof en;
