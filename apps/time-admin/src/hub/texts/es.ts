import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.lastWeek.label':
    'Semana pasada',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.currentWeek.label':
    'Esta semana',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.lastMonth.label':
    'Mes pasado',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.currentMonth.label':
    'Este mes',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.worked.label':
    'Trabajadas',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.scheduled.label':
    'Programadas',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.unplanned.label':
    'No programadas',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.timeOff.label':
    'Tiempo libre',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.overtime.label':
    'Horas extra',
  'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart.regular.label':
    'Regulares',

  'vandrel.app.time.admin.hub.earnings': 'Salarios estimados',
  'vandrel.app.time.admin.hub.edit': 'Editar',
  'vandrel.app.time.admin.hub.details': 'Ver detalles',

  'vandrel.app.time.admin.hub.comparing.title': 'Comparar horas',
  'vandrel.app.time.admin.hub.comparing.failed': 'No se pudieron cargar las horas.',
  'vandrel.app.time.admin.hub.comparing.empty': 'No hay horas en ninguno de los dos períodos',
  'vandrel.app.time.admin.hub.comparing.emptyText':
    'Elija “Editar” para comparar otras semanas u otros meses.',

  'vandrel.app.time.admin.hub.graph.title': 'Editar el gráfico',
  'vandrel.app.time.admin.hub.graph.selected': 'Mostrar',
  'vandrel.app.time.admin.hub.graph.compared': 'Comparar con',
  'vandrel.app.time.admin.hub.graph.types': 'Qué mostrar',
  'vandrel.app.time.admin.hub.graph.typesHint': 'De una a cinco. Para ver otra, desactive una.',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeGraphDrawer.save.toast':
    'El gráfico está guardado.',

  'vandrel.app.time.admin.hub.summary.title': 'Resumen del tiempo',
  'vandrel.app.time.admin.hub.summary.range': '{0} en horas, {1}',
  'vandrel.app.time.admin.hub.summary.failed': 'No se pudo cargar el resumen.',
  'vandrel.app.time.admin.hub.summary.duration': 'Días',
  'vandrel.app.time.admin.hub.summary.currentWeek': 'Esta semana',
  'vandrel.app.time.admin.hub.summary.lastWeek': 'Semana pasada',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.durationCard.radioButton.custom.label':
    'Fechas personalizadas',
  'vandrel.app.time.admin.hub.summary.apply': 'Aplicar',
  'vandrel.app.time.admin.hub.summary.breakdown': 'Día por día',
  'vandrel.app.time.admin.hub.summary.customize': 'Personalizar',
  'vandrel.app.time.admin.hub.summary.none': 'Nada seleccionado',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.detailedBreakdownCard.header.description.currentWeek':
    'Esta semana',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.detailedBreakdownCard.header.description.previousWeek':
    'Semana pasada',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.detailedBreakdownCard.header.description.customRange':
    '{0}',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.save.toast':
    'El resumen del tiempo está guardado.',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.customDirtyPrompt.title':
    '¿Salir sin guardar?',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.customDirtyPrompt.text':
    'El resumen del tiempo quedará como estaba antes de sus cambios.',
  'vandrel.app.time.admin.hub.breakdown.title': 'Personalizar el resumen',

  'vandrel.app.time.admin.hub.clocks.title': 'Relojes de control',
  'vandrel.app.time.admin.hub.clocks.failed': 'No se pudieron cargar los relojes de control.',
  'vandrel.app.time.admin.hub.clocks.online': 'En línea: {0} de {1}',
  'vandrel.app.time.admin.hub.clocks.fine': 'Ningún reloj está desconectado.',
  'vandrel.app.time.admin.hub.clocks.none': 'Esta empresa no tiene relojes de control',
  'vandrel.app.time.admin.hub.clocks.neverHeard': 'Sin señal hasta ahora',
  'vandrel.app.time.admin.hub.clocks.heard': 'Última señal: {0}, {1}',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.details.card.table.data.status.online.label':
    'En línea',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.details.card.table.data.status.offline.label':
    'Desconectado',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.details.card.table.data.status.idle.label':
    'Inactivo',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.offlineMessage.multipleClocksSingularOffline.title':
    'Un reloj está desconectado',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.offlineMessage.multipleClocksMultipleOffline.title':
    'Varios relojes están desconectados',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.offlineMessage.multipleClocksAllOffline.title':
    'Todos los relojes están desconectados',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.offlineMessage.singularClockSingularOffline.title':
    'Su reloj está desconectado',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.offlineMessage.singularOfflineClock.content':
    'Sus registros llegarán cuando vuelva a estar conectado. Compruebe la corriente y la red.',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.offlineMessage.multipleOfflineClocks.content':
    'Sus registros llegarán cuando vuelvan a estar conectados. Compruebe la corriente y la red.',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.details.card.header.button.refresh.label':
    'Actualizar',
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer.details.card.table.loadAll.button.label':
    'Mostrar todos',

  'vandrel.app.time.admin.hub.clockSettings.open': 'Ajustes',
  'vandrel.app.time.admin.hub.clockSettings.title': 'Ajustes de inactividad y desconexión',
  'vandrel.app.time.admin.hub.clockSettings.text':
    'Estos ajustes valen para todos los relojes de control de su empresa. Los valores actuales no se pueden mostrar aquí.',
  'vandrel.app.time.admin.hub.clockSettings.idle': 'Minutos sin señal para considerarlo inactivo',
  'vandrel.app.time.admin.hub.clockSettings.idleWrong': 'Ingrese minutos enteros, por ejemplo 15.',
  'vandrel.app.time.admin.hub.clockSettings.offline':
    'Minutos sin señal para considerarlo desconectado',
  'vandrel.app.time.admin.hub.clockSettings.offlineWrong':
    'Ingrese minutos enteros, más que para “Inactivo”.',
  'vandrel.app.time.admin.hub.clockSettings.save': 'Guardar',
  'vandrel.app.time.admin.hub.clockSettings.saved': 'Los ajustes están guardados.',

  'vandrel.app.time.admin.hub.tasks.title': 'Tareas',
  'vandrel.app.time.admin.hub.tasks.failed': 'No se pudieron cargar las tareas.',

  'vandrel.app.time.admin.hub.board.title': 'En el trabajo ahora',
  'vandrel.app.time.admin.hub.board.failed':
    'No se pudo cargar la lista de quién está en el trabajo.',
  'vandrel.app.time.admin.hub.board.open': 'Panel de estado',
};
