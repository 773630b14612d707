import { analytics, leaveAnswerDimensions, outcome } from '@vandrel/framework/analytics';

const area = 'Time & Attendance';
const overview = `${area}: Overview`;
const graphDrawer = `${overview}: Customize Graph`;
const summaryDrawer = `${overview}: Time Summary`;
const breakdownDrawer = `${summaryDrawer}: Customize Detailed Breakdown`;
const clockDrawer = `${overview}: Time Clock Details`;

const hours = 'Compare Hours';
const summary = 'Time Summary';
const clocks = 'Time Clock Status';

const editGraph = 'Edit Graph';
const editSummary = 'Edit Time Summary Card Display';
const summaryQuestion =
  "Are you sure you want to navigate away from here? If you do, your unsaved changes won't be shown in the Time summary.";
const errorText = 'Error Displayed';
const hub = 'Time & Attendance Hub';

const typeCountText = (count: number) => `${count} ${count > 1 ? 'Types' : 'Type'}`;
const switchCountsText = (on: number, off: number) =>
  `${on} Type(s) Enabled, ${off} Type(s) Disabled`;

export interface ClockCounts {
  online: number;
  offline: number;
}
interface ShownClocks extends ClockCounts {
  clocksDisplayed: number;
  totalClocks: number;
}
const statusCountsText = ({ online, offline }: ClockCounts) =>
  `${online} Online, ${offline} Offline`;
const clockCountText = (count: number) => `${count} Clocks`;

interface GraphChoice {
  periodComparison: string;
  togglesEnabledList: string;
}

/**
 * Analytics events for what administrators do on the overview. The firm's reports expect exactly
 * these tags and dimensions.
 */
export const hubAnalytics = analytics(
  { category: area, area },
  {
    editGraph: (graph: GraphChoice & { categoriesDisplayedCount: string }) => ({
      action: 'Edit Graph Display: Initiate',
      label: hours,
      eventId: 'TAA:0482:20220223',
      where: overview,
      control: 'Link',
      leadsTo: graphDrawer,
      shown: graph.categoriesDisplayedCount,
      inside: hours,
      detail: graph.periodComparison,
      controlText: 'Edit',
      source: hub,
      selection: graph.togglesEnabledList,
    }),
    changeDates: (change: { label: string; newSelection: string; originalSelection: string }) => ({
      action: 'Edit Graph Display: Selections',
      label: change.label,
      eventId: 'TAA:0483:20220223',
      where: graphDrawer,
      control: 'Drop Down',
      inside: hours,
      detail: change.newSelection,
      option: change.originalSelection,
      workflow: editGraph,
    }),
    cancelGraph: (graph: GraphChoice & { switchesEnabledDisabledCount: string }) => ({
      action: 'Edit Graph Display: Cancel',
      label: hours,
      eventId: 'TAA:0485:20220223',
      where: graphDrawer,
      control: 'Button',
      inside: hours,
      detail: graph.periodComparison,
      summary: graph.switchesEnabledDisabledCount,
      controlText: 'Cancel',
      selection: graph.togglesEnabledList,
      workflow: editGraph,
    }),
    saveGraph: (graph: GraphChoice & { switchesEnabledDisabledCount: string }) => ({
      action: 'Edit Graph Display: Save',
      label: hours,
      eventId: 'TAA:0486:20220223',
      where: graphDrawer,
      control: 'Button',
      leadsTo: overview,
      inside: hours,
      detail: graph.periodComparison,
      previousFilters: graph.togglesEnabledList,
      summary: graph.switchesEnabledDisabledCount,
      controlText: 'Save',
      selection: graph.togglesEnabledList,
      workflow: editGraph,
    }),
    askedAboutGraph: (question: string, buttonText: string) => ({
      action: 'Edit Graph Display: Dirty Prompt Displayed',
      label: 'Dirty Prompt Displayed',
      eventId: 'TAA:0487:20220223',
      where: graphDrawer,
      message: question,
      inside: hours,
      controlText: buttonText,
      workflow: editGraph,
    }),
    answeredAboutGraph: (question: string, stays: boolean) => ({
      action: 'Edit Graph Display: Dirty Prompt Selection',
      ...leaveAnswerDimensions(stays),
      eventId: `TAA:${stays ? '0489' : '0488'}:20220223`,
      where: graphDrawer,
      control: 'Button',
      message: question,
      inside: hours,
      ...(!stays && { leadsTo: overview, controlText: 'Cancel' }),
      workflow: editGraph,
    }),

    openTasks: (tasks: { approvals: number; actionItems: number }, linkText: string) => ({
      action: 'View Time & Attendance Tasks',
      label: '',
      eventId: 'TAA:0491:20220223',
      where: overview,
      control: 'Link',
      leadsTo: 'Tasks: Tasks Stage: Time & Attendance Tasks',
      inside: 'Tasks',
      summary: `${tasks.approvals} Approvals, ${tasks.actionItems} Actions`,
      controlText: linkText,
      source: hub,
    }),

    openSummary: (card: {
      countOfTypesDisplayed: number;
      duration: string;
      hourTypesShown: string;
    }) => ({
      action: 'Edit Card Display: Initiate',
      label: summary,
      eventId: 'TAA:0493:20220223',
      where: overview,
      control: 'Link',
      leadsTo: summaryDrawer,
      shown: typeCountText(card.countOfTypesDisplayed),
      inside: summary,
      detail: card.duration,
      controlText: 'View details',
      source: hub,
      selection: card.hourTypesShown,
      workflow: editSummary,
    }),
    changeDuration: (duration: string) => ({
      action: 'Edit Card Display: Selections',
      label: 'Change Duration',
      eventId: 'TAA:0494:20220223',
      where: summaryDrawer,
      control: 'Button',
      inside: summary,
      detail: duration,
      controlText: 'Apply',
      workflow: editSummary,
    }),
    foldType: (dataType: string) => ({
      action: 'Edit Card Display: Selections',
      label: 'Expand/Collapse Data Type Details',
      eventId: 'TAA:0495:20220223',
      where: summaryDrawer,
      control: 'Arrow',
      inside: summary,
      controlText: dataType,
      workflow: editSummary,
    }),
    editTypes: (choice: {
      timeframe: string;
      countOfTypesDisplayed: number;
      countOfTypesAvailable: number;
      dataTypesSelected: string;
    }) => ({
      action: 'Edit Card Display: Selections',
      label: 'Edit Data Displayed: Initiate',
      eventId: 'TAA:0496:20220223',
      where: summaryDrawer,
      control: 'Button',
      leadsTo: breakdownDrawer,
      shown: typeCountText(choice.countOfTypesDisplayed),
      total: typeCountText(choice.countOfTypesAvailable),
      inside: summary,
      detail: choice.timeframe,
      controlText: 'Customize',
      selection: choice.dataTypesSelected,
      workflow: editSummary,
    }),
    cancelTypes: (choice: {
      drawerCloseTrigger: string;
      typesEnabled: number;
      typesDisabled: number;
      text: string;
      dataTypesSelected: string;
    }) => ({
      action: 'Edit Card Display: Selections',
      label: 'Edit Data Displayed: Cancel',
      eventId: 'TAA:0498:20220223',
      where: breakdownDrawer,
      control: choice.drawerCloseTrigger,
      leadsTo: summaryDrawer,
      inside: summary,
      summary: switchCountsText(choice.typesEnabled, choice.typesDisabled),
      controlText: choice.text,
      selection: choice.dataTypesSelected,
      workflow: editSummary,
    }),
    saveTypes: (choice: {
      typesEnabled: number;
      typesDisabled: number;
      dataTypesSelected: string;
    }) => ({
      action: 'Edit Card Display: Selections',
      label: 'Edit Data Displayed: Save',
      eventId: 'TAA:0499:20220223',
      where: breakdownDrawer,
      control: 'Button',
      leadsTo: summaryDrawer,
      inside: summary,
      previousFilters: `${choice.dataTypesSelected} Enabled`,
      summary: switchCountsText(choice.typesEnabled, choice.typesDisabled),
      controlText: 'Apply',
      selection: choice.dataTypesSelected,
      workflow: editSummary,
    }),
    cancelSummary: (choice: {
      drawerCloseTrigger: string;
      timeframe: string;
      text: string;
      hourTypesSelected: string;
    }) => ({
      action: 'Edit Card Display: Cancel',
      label: summary,
      eventId: 'TAA:0500:20220223',
      where: summaryDrawer,
      control: choice.drawerCloseTrigger,
      leadsTo: overview,
      inside: summary,
      detail: choice.timeframe,
      controlText: choice.text,
      selection: choice.hourTypesSelected,
      workflow: editSummary,
    }),
    saveSummary: (choice: { isDone: boolean; timeframe: string; hourTypesSelected: string }) => ({
      action: 'Edit Card Display: Save',
      label: summary,
      eventId: 'TAA:0501:20220223',
      where: summaryDrawer,
      outcome: outcome(choice.isDone),
      control: 'Button',
      leadsTo: overview,
      inside: summary,
      detail: choice.timeframe,
      controlText: 'Save',
      selection: choice.hourTypesSelected,
      workflow: editSummary,
    }),
    askedAboutSummary: (buttonText: string) => ({
      action: 'Edit Card Display: Dirty Prompt Displayed',
      label: 'Dirty Prompt Displayed',
      eventId: 'TAA:0502:20220223',
      where: summaryDrawer,
      message: summaryQuestion,
      controlText: buttonText,
      workflow: editSummary,
    }),
    answeredAboutSummary: (stays: boolean) => ({
      action: 'Edit Card Display: Dirty Prompt Selection',
      ...leaveAnswerDimensions(stays),
      eventId: `TAA:${stays ? '0504' : '0503'}:20220223`,
      where: summaryDrawer,
      message: summaryQuestion,
      leadsTo: stays ? undefined : overview,
      workflow: editSummary,
    }),

    showClocks: (card: ({ success: true; status: string } & ClockCounts) | { success: false }) => ({
      action: 'Asset Displayed',
      label: 'Time Clock Status Card',
      eventId: 'TAA:0506:20220223',
      area: undefined,
      where: area,
      outcome: outcome(card.success),
      inside: clocks,
      status: card.success ? card.status : errorText,
      summary: card.success ? statusCountsText(card) : errorText,
    }),
    openClocks: (card: ClockCounts & { status: string }) => ({
      action: 'View Time Clock Status',
      label: 'Open Time Clock Details Drawer',
      eventId: 'TAA:0507:20220223',
      where: overview,
      control: 'Link',
      leadsTo: clockDrawer,
      inside: clocks,
      status: card.status,
      summary: statusCountsText(card),
      controlText: 'View details',
      source: hub,
    }),
    tellOfOffline: (
      notice: ClockCounts & {
        title: string;
        message: string;
        clocksDisplayed: number;
        clocksPossible: number;
      },
    ) => ({
      action: 'Notification Displayed',
      label: notice.title,
      eventId: 'TAA:0508:20220223',
      where: clockDrawer,
      shown: clockCountText(notice.clocksDisplayed),
      total: clockCountText(notice.clocksPossible),
      noticeText: notice.message,
      inside: clocks,
      summary: statusCountsText(notice),
    }),
    refreshClocks: (refresh: ({ success: true } & ShownClocks) | { success: false }) => ({
      action: 'Refresh Time Clock Details',
      label: 'Terminal Drawer refresh',
      eventId: 'TAA:0509:20220223',
      where: clockDrawer,
      outcome: outcome(refresh.success),
      control: 'Link',
      shown: refresh.success ? clockCountText(refresh.clocksDisplayed) : errorText,
      total: refresh.success ? clockCountText(refresh.totalClocks) : errorText,
      inside: clocks,
      summary: refresh.success ? statusCountsText(refresh) : errorText,
      controlText: 'Refresh',
    }),
    loadAllClocks: (shown: ShownClocks) => ({
      action: 'Load All Time Clocks',
      label: `${shown.totalClocks - shown.clocksDisplayed} More Time clocks`,
      eventId: 'TAA:0510:20220223',
      where: clockDrawer,
      control: 'Link',
      shown: clockCountText(shown.clocksDisplayed),
      total: clockCountText(shown.totalClocks),
      inside: clocks,
      summary: statusCountsText(shown),
      controlText: 'Load all',
    }),
    closeClocks: (shown: ShownClocks & { navType: string; notificationsDisplayed: number }) => ({
      action: 'Sub-Navigation',
      label: 'Close Time Clock Details Drawer',
      eventId: 'TAA:0511:20220223',
      where: clockDrawer,
      control: shown.navType,
      leadsTo: overview,
      shown: clockCountText(shown.clocksDisplayed),
      total: clockCountText(shown.totalClocks),
      105: `${shown.notificationsDisplayed} Notifications`,
      inside: clocks,
      summary: statusCountsText(shown),
      controlText: shown.navType,
    }),
  },
);
