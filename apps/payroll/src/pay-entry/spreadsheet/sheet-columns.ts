import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import type { LimitedFigure } from '@vandrel/payroll/figures';
import type { ClientPayComponent, EarningsLayoutRecord } from '@vandrel/payroll/records';
import { partition, pick, sortBy, sum, uniqBy } from 'es-toolkit';
import { rowAssignmentKinds } from '../../assignments/assignment-text';
import type { AssignmentKind } from '../../assignments/kinds';
import { EarningLayouts, isCustom } from '../../state/earning-layouts';
import { PayrollState } from '../../state/payroll-state';
import type { Measure } from './cell-rules';

/** The field of a line for each measure. Measures that are chosen from a list have none. */
export const figureNameByMeasure = {
  HOURS: 'hours',
  UNITS: 'units',
  RATE: 'overrideRate',
  AMOUNT: 'overrideAmount',
  PERCENT: 'percent',
  ADDITIONAL_AMOUNT: 'additionalAmountOverride',
  OT_FACTOR: 'overrideOvertimeFactor',
  SHORTFALL: 'shortfallCollectionAmount',
} as const satisfies Partial<Record<Measure, LimitedFigure>>;
export type EnteredMeasure = keyof typeof figureNameByMeasure;
export const isEnteredMeasure = (measure: Measure | undefined): measure is EnteredMeasure =>
  measure !== undefined && Object.hasOwn(figureNameByMeasure, measure);

/** The column with the date that the earnings in a row are for. */
export const lineDateColumnId = 'lineDate';

export interface SheetColumn {
  id: string;
  width: number;
  /** The pay component of the column, and which of its measures the column shows. */
  component?: ClientPayComponent;
  measure?: Measure;
  /** What can be chosen in the column's cells. */
  choice?: AssignmentKind;
}

/** The fixed columns that can be resized, with their default widths. */
export const lockedColumnWidths = { payee: 216, total: 124 } as const;
export type LockedColumnName = keyof typeof lockedColumnWidths;
const menuWidth = 40;
const narrowest = 64;
const usualWidth = { figure: 96, longName: 132, choice: 168, date: 152 };
/** True for measures whose name needs more width than their figures. */
const hasLongName = (measure: Measure) =>
  ['ADDITIONAL_AMOUNT', 'OT_FACTOR', 'SHORTFALL'].includes(measure);

/**
 * Measures that can be typed or chosen from a list. For an amount, the list offers the recurring
 * amount.
 */
const kindByOfferedMeasure: Partial<Record<Measure, AssignmentKind>> = {
  RATE: 'rate',
  AMOUNT: 'amount',
  OT_FACTOR: 'overtimeFactor',
};
export function assignmentKindIn({
  choice,
  measure,
  component,
}: SheetColumn): AssignmentKind | undefined {
  if (choice || !measure) return choice;
  return measure === 'AMOUNT' && !component?.recurring ? undefined : kindByOfferedMeasure[measure];
}

/** Vendors have only this column. */
const vendorColumns: readonly SheetColumn[] = [{ id: 'amount', width: 160 }];

/** The parts of a layout that are changed in its drawer, and not in the spreadsheet. */
const fieldsEditedInDrawer = ['name', 'shared', 'pay_components'] as const;

const kindByChosenMeasure: Partial<Record<Measure, AssignmentKind>> = {
  SHIFTS: 'shift',
  WCCC: 'classCode',
};
const groups = ['HOURLY', 'SALARY', 'OTHER'] as const;

/** The columns of the spreadsheet: those of the layout, in the user's arrangement. */
export class SheetColumns {
  private readonly layouts = inject(EarningLayouts);
  private readonly state = inject(PayrollState);
  /** Changes to the order since the layout was chosen. */
  private order: readonly string[] | undefined = undefined;
  private widths: Readonly<Record<string, number>> = {};
  unsavedLayout: EarningsLayoutRecord | undefined = undefined;
  private saving: Promise<unknown> = Promise.resolve();

  constructor(private readonly isOfVendors: () => boolean) {
    observed(this);
  }

  /** The layout that the user has chosen for all payees. */
  get layout(): EarningsLayoutRecord | undefined {
    return this.layouts.getLayout(this.layouts.listSelectedLayout);
  }
  /**
   * The layouts that provide the columns. Without a layout for all payees, these are the layouts of
   * all groups.
   */
  private get sources(): readonly EarningsLayoutRecord[] {
    if (this.layout) return [this.layout];
    const present = new Set(this.state.payeeList.map(({ workerPayType }) => workerPayType));
    const presentGroups = groups.filter((group) => present.has(group));
    return presentGroups.flatMap((group) => this.layouts.getSelectedLayout(group) ?? []);
  }
  /** The earnings that a new row offers. */
  get earnings(): ClientPayComponent[] {
    const components = this.allColumns.flatMap(({ component }) => component ?? []);
    const earnings = components.filter(({ kind, recurring }) => kind === 'earning' && !recurring);
    return uniqBy(earnings, ({ clientPayComponentId }) => clientPayComponentId.entityKey);
  }

  private get allColumns(): readonly SheetColumn[] {
    const components = new Map(
      this.layouts.clientPayComponents.map((one) => [one.clientPayComponentId.entityKey, one]),
    );
    const inLayouts = this.sources.flatMap(({ pay_components }) => pay_components);
    const figures = inLayouts.flatMap(({ pk, sequence_collection }) => {
      const component = components.get(pk);
      if (!component) return [];
      return sequence_collection.map(({ measure }) => columnOf(component, measure as Measure));
    });
    const assignments = rowAssignmentKinds().map((kind) => ({
      id: kind,
      choice: kind,
      width: usualWidth.choice,
    }));
    const [jobs, otherAssignments] = partition(
      assignments,
      ({ id }) => id === 'job' || id === 'laborAssignment',
    );
    const dates = this.state.payrollPreferences.line_dates
      ? [{ id: lineDateColumnId, width: usualWidth.date }]
      : [];
    return uniqBy<SheetColumn, string>(
      [...dates, ...jobs, ...figures, ...otherAssignments],
      ({ id }) => id,
    );
  }
  /** The columns in the user's order and widths. New columns come last. */
  get shownColumns(): readonly SheetColumn[] {
    if (this.isOfVendors()) return vendorColumns;
    const saved = new Map(this.layout?.gridColumns?.map((column) => [column.id, column]));
    const order = this.order ?? [...saved.keys()];
    const positionOf = (id: string) => (order.includes(id) ? order.indexOf(id) : order.length);
    const columns = this.allColumns.map((column) => ({
      ...column,
      width: this.widths[column.id] ?? saved.get(column.id)?.width ?? column.width,
    }));
    return sortBy(columns, [({ id }) => positionOf(id)]);
  }
  widthOf(name: LockedColumnName): number {
    const savedWidth = this.layout?.lockedColumnsSize?.find(
      ({ columnName }) => columnName === name,
    )?.width;
    return this.widths[name] ?? savedWidth ?? lockedColumnWidths[name];
  }
  /** The widths as styles for the grid that all rows share. */
  get style() {
    const payeeWidth = this.widthOf('payee');
    const totalWidth = this.widthOf('total');
    const widths = [
      menuWidth,
      payeeWidth,
      totalWidth,
      ...this.shownColumns.map(({ width }) => width),
    ];
    return {
      '--sheet-columns': widths.map((width) => `${width}px`).join(' '),
      '--sheet-width': `${sum(widths)}px`,
      '--sheet-total-at': `${menuWidth + payeeWidth}px`,
      '--sheet-locked': `${menuWidth + payeeWidth + totalWidth}px`,
    };
  }

  resize(id: string, width: number) {
    this.widths = { ...this.widths, [id]: Math.round(Math.max(narrowest, width)) };
    this.storeArrangement();
  }
  /** Moves a column to another position. Fixed columns don't count. */
  move(id: string, newPosition: number): boolean {
    const ids = this.shownColumns.map((column) => column.id);
    const position = ids.indexOf(id);
    const isPossible = position >= 0 && newPosition >= 0 && newPosition < ids.length;
    if (!isPossible || newPosition === position) return false;
    ids.splice(position, 1);
    ids.splice(newPosition, 0, id);
    this.order = ids;
    this.storeArrangement();
    return true;
  }
  /**
   * Stores the new arrangement. Only layouts that users have created can be saved. Others are reset
   * at the next visit.
   */
  private storeArrangement() {
    const { layout } = this;
    const gridColumns = this.shownColumns.map(({ id, width }) => ({ id, width }));
    const lockedColumnsSize = (Object.keys(lockedColumnWidths) as LockedColumnName[]).map(
      (columnName) => ({
        columnName,
        width: this.widthOf(columnName),
      }),
    );
    this.unsavedLayout =
      layout && isCustom(layout) ? { ...layout, gridColumns, lockedColumnsSize } : undefined;
  }

  /**
   * Saves a changed arrangement, one request after the other. By then the payroll may be closed, or
   * a colleague may have changed the layout's earnings.
   */
  async saveLayoutFromGrid(clientId: string): Promise<void> {
    const { unsavedLayout, saving, layouts } = this;
    this.unsavedLayout = undefined;
    if (!unsavedLayout) return;
    const save = async () => {
      const stored = await layouts.readLayout(unsavedLayout.id, clientId);
      if (stored)
        await layouts.saveLayout(
          { ...unsavedLayout, ...pick(stored, fieldsEditedInDrawer) },
          clientId,
        );
    };
    this.saving = saving.then(save, save);
    await this.saving;
  }
  /** Drops the arrangement, because another layout has its own. */
  dropArrangement() {
    this.order = undefined;
    this.widths = {};
    // The arrangement was saved, or its layout deleted. When the payroll closes, it must still be
    // saved.
    if (this.state.clientPayrollData) this.unsavedLayout = undefined;
  }
}

function columnOf(component: ClientPayComponent, measure: Measure): SheetColumn {
  const choice = kindByChosenMeasure[measure];
  const id = `${component.clientPayComponentId.entityKey}.${measure}`;
  const figureWidth = hasLongName(measure) ? usualWidth.longName : usualWidth.figure;
  return { id, component, measure, choice, width: choice ? usualWidth.choice : figureWidth };
}
