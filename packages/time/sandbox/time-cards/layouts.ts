import { yearOf } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import { uniqBy } from 'es-toolkit';
import {
  type ColumnType,
  columnFigures,
  columnTypes,
  payTypes,
  serviceStatusCodes,
} from '../../src/codes/codes';
import type { PayCategory, TimeCardLayoutOperations } from '../../src/operations/time-card-layouts';
import type { CustomLayoutColumn } from '../../src/operations/time-card-summary';
import type { Envelope, WallClock } from '../../src/records/records';
import {
  type Localized,
  type RequestContext,
  refuse,
  refuseBecause,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { adjustmentTypesFor } from '../pay-adjustments/own';
import { bookForAdmin, mustBeAdministrator } from '../people/administrators';
import { storedPerBook } from '../stored-per-book';
import { timeOffTypes } from '../time-off/ledger';
import { workName } from './worked-stretches';

/** Stored without its name, as that depends on the user's language. */
type Column = Omit<PayCategory, 'Name'>;
interface Layout {
  name: string;
  columns: readonly Column[];
  lastUsed: WallClock;
}

const { WORK, OTHER_TIME, OVERTIME, PAY_ADJUSTMENT, FIGURE, STATUS } = columnTypes;
const { REGULAR_HOURS, TOTAL_EARNINGS, PAID_HOURS } = columnFigures;

const total = (TypeID: ColumnType): Column => ({ TypeID, EntityID: '0', IsTotal: true });
/** A column for one kind of time, or for one type of pay adjustment. */
const single = (TypeID: ColumnType, id: number): Column => ({
  TypeID,
  EntityID: `${id}`,
  IsTotal: false,
});
const figure = (EntityID: string): Column => ({ TypeID: FIGURE, EntityID, IsTotal: false });
const status: Column = { TypeID: STATUS, EntityID: 'Status', IsTotal: false };

const firstLayouts: readonly Omit<Layout, 'lastUsed'>[] = [
  {
    name: 'Payday check',
    columns: [
      total(WORK),
      total(OVERTIME),
      single(OTHER_TIME, payTypes.VACATION),
      single(OTHER_TIME, payTypes.SICK),
      total(PAY_ADJUSTMENT),
      status,
    ],
  },
  {
    name: 'Overtime',
    columns: [figure(REGULAR_HOURS), total(OVERTIME), figure(PAID_HOURS), status],
  },
  {
    name: 'Labor cost',
    columns: [figure(PAID_HOURS), figure(TOTAL_EARNINGS), total(PAY_ADJUSTMENT)],
  },
  {
    name: 'Time off',
    columns: [
      total(OTHER_TIME),
      ...timeOffTypes.slice(0, 3).map(({ id }) => single(OTHER_TIME, id)),
      status,
    ],
  },
];

/**
 * The first id of a layout. It is higher than all ids of columns, as the two could be mixed up when
 * all ids are numbers.
 */
const firstId = 501;
/** The layouts of one user. */
const storedLayouts = storedPerBook(({ today }) => {
  const layoutsById = new Map<number, Layout>();
  for (const [index, layout] of firstLayouts.entries()) {
    // Each layout was used a month before the previous one, all in the last year.
    const used = `${yearOf(today) - 1}-0${9 - index}-01T09:00:00`;
    layoutsById.set(firstId + index, { ...layout, lastUsed: used });
  }
  return {
    /** 0 means the standard layout. */
    default: 0,
    lastId: firstId + firstLayouts.length - 1,
    layoutsById,
  };
});
const layoutsOf = (context: RequestContext) =>
  storedLayouts(bookForAdmin(context), context.user.guid);
const layoutFor = (context: RequestContext, id: number): Layout =>
  layoutsOf(context).layoutsById.get(id) ?? refuse(serviceStatusCodes.INVALID_REQUEST);

// ---- what a column can show

const overtimeName = { en: 'Overtime', es: 'Horas extra' } as const;
function categoriesFor(context: RequestContext): PayCategory[] {
  const { language } = context;
  const unnamed = (column: Column): PayCategory => ({ ...column, Name: '' });
  return [
    unnamed(total(WORK)),
    { ...single(WORK, payTypes.WORK), Name: workName[language] },
    unnamed(total(OTHER_TIME)),
    ...timeOffTypes.map(({ id, name }) => ({ ...single(OTHER_TIME, id), Name: name[language] })),
    unnamed(total(OVERTIME)),
    { ...single(OVERTIME, payTypes.OVERTIME), Name: overtimeName[language] },
    unnamed(total(PAY_ADJUSTMENT)),
    ...adjustmentTypesFor(context).map((type) => ({
      ...single(PAY_ADJUSTMENT, type.PayAdjustmentID),
      Name: type.PayAdjustmentName,
    })),
    ...Object.values(columnFigures).map((id) => unnamed(figure(id))),
    { ...status, Name: 'Status' },
  ];
}
/** Identifies a column. For figures, `IsTotal` makes no difference. */
const columnKeyOf = ({ TypeID, EntityID, IsTotal }: Column) =>
  `${TypeID} ${IsTotal && TypeID < FIGURE ? 'total' : EntityID}`;

function withNames(columns: readonly Column[], context: RequestContext): CustomLayoutColumn[] {
  const names = new Map(
    categoriesFor(context).map((category) => [columnKeyOf(category), category.Name]),
  );
  return columns.map((column, index) => ({
    ...column,
    Name: names.get(columnKeyOf(column))!,
    OrdinalPosition: index + 1,
  }));
}

/** Returns the columns of a layout, and marks it as used now. Undefined for the standard layout. */
export function layoutColumnsOf(
  context: RequestContext,
  id: number,
): readonly CustomLayoutColumn[] | undefined {
  const layout = layoutsOf(context).layoutsById.get(id);
  if (!layout) return undefined;
  layout.lastUsed = context.book.wallClock(context.book.now);
  return withNames(layout.columns, context);
}

// ---- operations

const longestName = 30;
const texts = {
  name: {
    en: 'Enter a name of up to 30 characters.',
    es: 'Ingrese un nombre de 30 caracteres como máximo.',
  },
  taken: {
    en: 'You already have a column layout with this name.',
    es: 'Ya tiene un diseño con ese nombre.',
  },
} as const satisfies Record<string, Localized>;

function nameFor(context: RequestContext, text: string, id: number): string {
  const name = text.trim();
  if (name === '' || name.length > longestName) refuseBecause(context, texts.name);
  const isTaken = [...layoutsOf(context).layoutsById].some(
    ([other, layout]) => other !== id && layout.name.toLowerCase() === name.toLowerCase(),
  );
  return isTaken ? refuseBecause(context, texts.taken) : name;
}

function setDefault(
  { CustomLayoutID: id }: { CustomLayoutID: number },
  context: RequestContext,
): Envelope {
  if (id > 0) layoutFor(context, id);
  layoutsOf(context).default = Math.max(0, id);
  return successEnvelope;
}

export const timeCardLayoutHandlers: TimeHandlers<TimeCardLayoutOperations> = {
  'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_LAYOUTS_FOR_USER': (_, context) => {
    const userLayouts = layoutsOf(context);
    return {
      CustomLayouts: [...userLayouts.layoutsById].map(([id, { name, lastUsed }]) => ({
        CustomLayoutID: id,
        Name: name,
        IsDefault: userLayouts.default === id,
        LastUsed: lastUsed,
      })),
    };
  },
  'ADMIN.TIMETRACK.TIMECARD.GET_PAY_CATEGORIES': (_, context) => {
    mustBeAdministrator(context);
    return { value: categoriesFor(context) };
  },
  'ADMIN.TIMETRACK.CUSTOMLAYOUT.UPSERT_CUSTOM_LAYOUT_FOR_USER': (
    { CustomLayoutName, CustomLayoutColumnList, CustomLayoutID },
    context,
  ) => {
    const userLayouts = layoutsOf(context);
    const storedLayout = CustomLayoutID === 0 ? undefined : layoutFor(context, CustomLayoutID);
    const name = nameFor(context, CustomLayoutName, CustomLayoutID);
    const availableKeys = new Set(categoriesFor(context).map(columnKeyOf));
    const isRight = CustomLayoutColumnList.every((column) =>
      availableKeys.has(columnKeyOf(column)),
    );
    if (
      !isRight ||
      uniqBy(CustomLayoutColumnList, columnKeyOf).length < CustomLayoutColumnList.length
    )
      refuse(serviceStatusCodes.INVALID_REQUEST);
    const columns = CustomLayoutColumnList.map(({ TypeID, EntityID, IsTotal }) => ({
      TypeID,
      EntityID,
      IsTotal,
    }));
    const id = storedLayout ? CustomLayoutID : ++userLayouts.lastId;
    userLayouts.layoutsById.set(id, {
      name,
      columns,
      lastUsed: storedLayout?.lastUsed ?? context.book.wallClock(context.book.now),
    });
    return { ...successEnvelope, ...sandboxOnly({ CustomLayoutID: id }) };
  },
  'ADMIN.TIMECARD.DELETE_CUSTOM_LAYOUT': ({ CustomLayoutID }, context) => {
    layoutFor(context, CustomLayoutID);
    const userLayouts = layoutsOf(context);
    userLayouts.layoutsById.delete(CustomLayoutID);
    if (userLayouts.default === CustomLayoutID) userLayouts.default = 0;
    return successEnvelope;
  },
  'ADMIN.TIMECARD.SET_DEFAULT_LAYOUT': setDefault,
  'ADMIN.TIMETRACK.CUSTOMLAYOUT.SET_DEFAULT_LAYOUT': setDefault,
};
