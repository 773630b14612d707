import { DrawerBase } from '@vandrel/framework/drawer-base';
import { FormManager } from '@vandrel/framework/forms';
import type { GlobalState } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import type { CustomReport, ReportFormat } from '@vandrel/payroll/records';
import { isEqual, mapValues } from 'es-toolkit';
import { makeAutoObservable } from 'mobx';
import {
  type FormatChoice,
  type ReportPreference,
  ReportPreferencesService,
  RestPreprocessingReportsService,
} from '../../data/report-services';
import type { ChosenReports, ManageReportsContext } from '../drawer-contexts';
import { type Report, wishes } from './report-list';

const guard = 'vandrel.app.payroll.manageReports';

const choiceOf = ({ availableFormats }: Report): { selected: FormatChoice } => ({
  selected: Object.fromEntries(availableFormats.map(({ format, hidden }) => [wishes[format], !hidden])),
});

/** The drawer in which somebody chooses reports and their formats, for this payroll or for later ones as well. */
export class ManageReportsController {
  selection: ReportPreference = {};
  /** The ids of the company's own reports that are chosen. */
  added: readonly string[] = [];
  isPreferenceSaved = false;
  private former: unknown = undefined;
  readonly customReports = new Load<readonly CustomReport[]>(() =>
    inject(RestPreprocessingReportsService).getCustomReports(this.drawer.context!.clientId),
  );
  readonly drawer = new DrawerBase<ManageReportsContext>({ forms: guard });

  constructor(private readonly preferences = inject(ReportPreferencesService)) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: this.init });
    return [inject(FormManager).registerGuard(guard, { isDirty: () => this.isDirty }), this.customReports.end];
  }

  get isDirty(): boolean {
    return this.former !== undefined && !isEqual(this.former, this.state);
  }
  get offersCustomReports(): boolean {
    return this.drawer.context?.customReports !== undefined;
  }

  isWanted(reportId: string, format: ReportFormat): boolean {
    return this.selection[reportId]?.selected[wishes[format]] ?? false;
  }
  toggle(reportId: string, format: ReportFormat): void {
    const { selected } = this.selection[reportId]!;
    const name = wishes[format];
    this.selection = { ...this.selection, [reportId]: { selected: { ...selected, [name]: !selected[name] } } };
  }
  toggleCustom(reportId: string): void {
    this.added = this.added.includes(reportId) ? this.added.filter((id) => id !== reportId) : [...this.added, reportId];
  }
  toggleSaved(): void {
    this.isPreferenceSaved = !this.isPreferenceSaved;
  }

  apply(): void {
    const { clientId, payPeriodPk } = this.drawer.context!;
    this.preferences.cachePayPeriodReportPreference(clientId, payPeriodPk, this.selection);
    if (this.isPreferenceSaved) void this.preferences.setReportPreferences(this.selection, clientId);
    const customReports = this.customReports.value?.filter(({ reportId }) => this.added.includes(reportId));
    const chosen: ChosenReports = { selection: this.selection, ...(customReports && { customReports }) };
    this.former = this.state;
    void this.drawer.goBack(chosen, 'apply');
  }

  private init(_state: GlobalState, context: ManageReportsContext) {
    const byId = Object.fromEntries(context.selectedReports.filter(({ isCustom }) => !isCustom).map((report) => [report.reportId, report]));
    this.selection = mapValues(byId, choiceOf);
    this.added = context.customReports?.map(({ reportId }) => reportId) ?? [];
    this.former = this.state;
    if (context.customReports) void this.customReports.run();
  }
  private get state() {
    return { selection: this.selection, added: this.added, isPreferenceSaved: this.isPreferenceSaved };
  }
}
