import { analytics, leaveAnswer, outcome } from '@vandrel/framework/analytics';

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
const missing = 'Error Displayed';
const hub = 'Time & Attendance Hub';

const types = (count: number) => `${count} ${count > 1 ? 'Types' : 'Type'}`;
const switched = (on: number, off: number) => `${on} Type(s) Enabled, ${off} Type(s) Disabled`;

export interface ClockCounts {
  online: number;
  offline: number;
}
interface ShownClocks extends ClockCounts {
  clocksDisplayed: number;
  totalClocks: number;
}
const terminals = ({ online, offline }: ClockCounts) => `${online} Online, ${offline} Offline`;
const clockCount = (count: number) => `${count} Clocks`;

interface GraphChoice {
  periodComparison: string;
  togglesEnabledList: string;
}

/** What administrators do on the overview. Tags and dimensions are those that the firm's statistics read. */
export const hubAnalytics = analytics(
  { category: area, 31: area },
  {
    editGraph: (graph: GraphChoice & { categoriesDisplayedCount: string }) => ({
      action: 'Edit Graph Display: Initiate',
      label: hours,
      5: 'TAA:0482:20220223',
      32: overview,
      34: 'Link',
      92: graphDrawer,
      93: graph.categoriesDisplayedCount,
      107: hours,
      127: graph.periodComparison,
      170: 'Edit',
      185: hub,
      199: graph.togglesEnabledList,
    }),
    changeDates: (change: { label: string; newSelection: string; originalSelection: string }) => ({
      action: 'Edit Graph Display: Selections',
      label: change.label,
      5: 'TAA:0483:20220223',
      32: graphDrawer,
      34: 'Drop Down',
      107: hours,
      127: change.newSelection,
      172: change.originalSelection,
      200: editGraph,
    }),
    cancelGraph: (graph: GraphChoice & { switchesEnabledDisabledCount: string }) => ({
      action: 'Edit Graph Display: Cancel',
      label: hours,
      5: 'TAA:0485:20220223',
      32: graphDrawer,
      34: 'Button',
      107: hours,
      127: graph.periodComparison,
      154: graph.switchesEnabledDisabledCount,
      170: 'Cancel',
      199: graph.togglesEnabledList,
      200: editGraph,
    }),
    saveGraph: (graph: GraphChoice & { switchesEnabledDisabledCount: string }) => ({
      action: 'Edit Graph Display: Save',
      label: hours,
      5: 'TAA:0486:20220223',
      32: graphDrawer,
      34: 'Button',
      92: overview,
      107: hours,
      127: graph.periodComparison,
      136: graph.togglesEnabledList,
      154: graph.switchesEnabledDisabledCount,
      170: 'Save',
      199: graph.togglesEnabledList,
      200: editGraph,
    }),
    askedAboutGraph: (question: string, way: string) => ({
      action: 'Edit Graph Display: Dirty Prompt Displayed',
      label: 'Dirty Prompt Displayed',
      5: 'TAA:0487:20220223',
      32: graphDrawer,
      70: question,
      107: hours,
      170: way,
      200: editGraph,
    }),
    answeredAboutGraph: (question: string, stays: boolean) => ({
      action: 'Edit Graph Display: Dirty Prompt Selection',
      ...leaveAnswer(stays),
      5: `TAA:${stays ? '0489' : '0488'}:20220223`,
      32: graphDrawer,
      34: 'Button',
      70: question,
      107: hours,
      ...(!stays && { 92: overview, 170: 'Cancel' }),
      200: editGraph,
    }),

    openTasks: (tasks: { approvals: number; actionItems: number }, linkText: string) => ({
      action: 'View Time & Attendance Tasks',
      label: '',
      5: 'TAA:0491:20220223',
      32: overview,
      34: 'Link',
      92: 'Tasks: Tasks Stage: Time & Attendance Tasks',
      107: 'Tasks',
      154: `${tasks.approvals} Approvals, ${tasks.actionItems} Actions`,
      170: linkText,
      185: hub,
    }),

    openSummary: (card: { countOfTypesDisplayed: number; duration: string; hourTypesShown: string }) => ({
      action: 'Edit Card Display: Initiate',
      label: summary,
      5: 'TAA:0493:20220223',
      32: overview,
      34: 'Link',
      92: summaryDrawer,
      93: types(card.countOfTypesDisplayed),
      107: summary,
      127: card.duration,
      170: 'View details',
      185: hub,
      199: card.hourTypesShown,
      200: editSummary,
    }),
    changeDuration: (duration: string) => ({
      action: 'Edit Card Display: Selections',
      label: 'Change Duration',
      5: 'TAA:0494:20220223',
      32: summaryDrawer,
      34: 'Button',
      107: summary,
      127: duration,
      170: 'Apply',
      200: editSummary,
    }),
    foldType: (dataType: string) => ({
      action: 'Edit Card Display: Selections',
      label: 'Expand/Collapse Data Type Details',
      5: 'TAA:0495:20220223',
      32: summaryDrawer,
      34: 'Arrow',
      107: summary,
      170: dataType,
      200: editSummary,
    }),
    editTypes: (choice: {
      timeframe: string;
      countOfTypesDisplayed: number;
      countOfTypesAvailable: number;
      dataTypesSelected: string;
    }) => ({
      action: 'Edit Card Display: Selections',
      label: 'Edit Data Displayed: Initiate',
      5: 'TAA:0496:20220223',
      32: summaryDrawer,
      34: 'Button',
      92: breakdownDrawer,
      93: types(choice.countOfTypesDisplayed),
      99: types(choice.countOfTypesAvailable),
      107: summary,
      127: choice.timeframe,
      170: 'Customize',
      199: choice.dataTypesSelected,
      200: editSummary,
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
      5: 'TAA:0498:20220223',
      32: breakdownDrawer,
      34: choice.drawerCloseTrigger,
      92: summaryDrawer,
      107: summary,
      154: switched(choice.typesEnabled, choice.typesDisabled),
      170: choice.text,
      199: choice.dataTypesSelected,
      200: editSummary,
    }),
    saveTypes: (choice: { typesEnabled: number; typesDisabled: number; dataTypesSelected: string }) => ({
      action: 'Edit Card Display: Selections',
      label: 'Edit Data Displayed: Save',
      5: 'TAA:0499:20220223',
      32: breakdownDrawer,
      34: 'Button',
      92: summaryDrawer,
      107: summary,
      136: `${choice.dataTypesSelected} Enabled`,
      154: switched(choice.typesEnabled, choice.typesDisabled),
      170: 'Apply',
      199: choice.dataTypesSelected,
      200: editSummary,
    }),
    cancelSummary: (choice: { drawerCloseTrigger: string; timeframe: string; text: string; hourTypesSelected: string }) => ({
      action: 'Edit Card Display: Cancel',
      label: summary,
      5: 'TAA:0500:20220223',
      32: summaryDrawer,
      34: choice.drawerCloseTrigger,
      92: overview,
      107: summary,
      127: choice.timeframe,
      170: choice.text,
      199: choice.hourTypesSelected,
      200: editSummary,
    }),
    saveSummary: (choice: { isDone: boolean; timeframe: string; hourTypesSelected: string }) => ({
      action: 'Edit Card Display: Save',
      label: summary,
      5: 'TAA:0501:20220223',
      32: summaryDrawer,
      33: outcome(choice.isDone),
      34: 'Button',
      92: overview,
      107: summary,
      127: choice.timeframe,
      170: 'Save',
      199: choice.hourTypesSelected,
      200: editSummary,
    }),
    askedAboutSummary: (way: string) => ({
      action: 'Edit Card Display: Dirty Prompt Displayed',
      label: 'Dirty Prompt Displayed',
      5: 'TAA:0502:20220223',
      32: summaryDrawer,
      70: summaryQuestion,
      170: way,
      200: editSummary,
    }),
    answeredAboutSummary: (stays: boolean) => ({
      action: 'Edit Card Display: Dirty Prompt Selection',
      ...leaveAnswer(stays),
      5: `TAA:${stays ? '0504' : '0503'}:20220223`,
      32: summaryDrawer,
      70: summaryQuestion,
      92: stays ? undefined : overview,
      200: editSummary,
    }),

    showClocks: (card: ({ success: true; status: string } & ClockCounts) | { success: false }) => ({
      action: 'Asset Displayed',
      label: 'Time Clock Status Card',
      5: 'TAA:0506:20220223',
      31: undefined,
      32: area,
      33: outcome(card.success),
      107: clocks,
      147: card.success ? card.status : missing,
      154: card.success ? terminals(card) : missing,
    }),
    openClocks: (card: ClockCounts & { status: string }) => ({
      action: 'View Time Clock Status',
      label: 'Open Time Clock Details Drawer',
      5: 'TAA:0507:20220223',
      32: overview,
      34: 'Link',
      92: clockDrawer,
      107: clocks,
      147: card.status,
      154: terminals(card),
      170: 'View details',
      185: hub,
    }),
    tellOfOffline: (notice: ClockCounts & { title: string; message: string; clocksDisplayed: number; clocksPossible: number }) => ({
      action: 'Notification Displayed',
      label: notice.title,
      5: 'TAA:0508:20220223',
      32: clockDrawer,
      93: clockCount(notice.clocksDisplayed),
      99: clockCount(notice.clocksPossible),
      106: notice.message,
      107: clocks,
      154: terminals(notice),
    }),
    refreshClocks: (refresh: ({ success: true } & ShownClocks) | { success: false }) => ({
      action: 'Refresh Time Clock Details',
      label: 'Terminal Drawer refresh',
      5: 'TAA:0509:20220223',
      32: clockDrawer,
      33: outcome(refresh.success),
      34: 'Link',
      93: refresh.success ? clockCount(refresh.clocksDisplayed) : missing,
      99: refresh.success ? clockCount(refresh.totalClocks) : missing,
      107: clocks,
      154: refresh.success ? terminals(refresh) : missing,
      170: 'Refresh',
    }),
    loadAllClocks: (shown: ShownClocks) => ({
      action: 'Load All Time Clocks',
      label: `${shown.totalClocks - shown.clocksDisplayed} More Time clocks`,
      5: 'TAA:0510:20220223',
      32: clockDrawer,
      34: 'Link',
      93: clockCount(shown.clocksDisplayed),
      99: clockCount(shown.totalClocks),
      107: clocks,
      154: terminals(shown),
      170: 'Load all',
    }),
    closeClocks: (shown: ShownClocks & { navType: string; notificationsDisplayed: number }) => ({
      action: 'Sub-Navigation',
      label: 'Close Time Clock Details Drawer',
      5: 'TAA:0511:20220223',
      32: clockDrawer,
      34: shown.navType,
      92: overview,
      93: clockCount(shown.clocksDisplayed),
      99: clockCount(shown.totalClocks),
      105: `${shown.notificationsDisplayed} Notifications`,
      107: clocks,
      154: terminals(shown),
      170: shown.navType,
    }),
  },
);
