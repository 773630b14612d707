import { yearOf } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import { uniqBy } from 'es-toolkit';
import { payTypes, statusCodes } from '../../src/codes/codes';
import type { PayCategory, TimeCardLayoutOperations } from '../../src/operations/time-card-layouts';
import type { CustomLayoutColumn } from '../../src/operations/time-card-summary';
import type { Envelope, WallClock } from '../../src/records/records';
import {
  decline,
  type Localized,
  type RequestContext,
  refuse,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { oncePerBook } from '../once-per-book';
import { typesFor } from '../pay-adjustments/own';
import { bookForAdmin } from '../people/administrators';
import { timeOffTypes } from '../time-off/ledger';
import { workName } from './worked-stretches';

/** Stored without its name, as that depends on the user's language. */
type Column = Omit<PayCategory, 'Name'>;
interface Layout {
  name: string;
  columns: readonly Column[];
  used: WallClock;
}

const total = (TypeID: 1 | 2 | 3 | 5): Column => ({ TypeID, EntityID: '0', IsTotal: true });
const one = (TypeID: 1 | 2 | 3 | 5, id: number): Column => ({
  TypeID,
  EntityID: `${id}`,
  IsTotal: false,
});
const figure = (EntityID: '1' | '2' | '3' | '4'): Column => ({
  TypeID: 6,
  EntityID,
  IsTotal: false,
});
const status: Column = { TypeID: 7, EntityID: 'Status', IsTotal: false };

const firstLayouts: readonly Omit<Layout, 'used'>[] = [
  {
    name: 'Payday check',
    columns: [
      total(1),
      total(3),
      one(2, payTypes.VACATION),
      one(2, payTypes.SICK),
      total(5),
      status,
    ],
  },
  { name: 'Overtime', columns: [figure('1'), total(3), figure('3'), status] },
  { name: 'Labor cost', columns: [figure('3'), figure('2'), total(5)] },
  {
    name: 'Time off',
    columns: [total(2), ...timeOffTypes.slice(0, 3).map(({ id }) => one(2, id)), status],
  },
];
const longAgo = (today: string, at: number): WallClock =>
  `${yearOf(today) - 1}-0${9 - at}-01T09:00:00`;

/**
 * The first id of a layout. It is higher than all ids of columns, as the two could be mixed up when
 * all ids are numbers.
 */
const firstId = 501;
/** The layouts of one user. */
const keptLayouts = oncePerBook(({ today }) => ({
  /** 0 means the standard layout. */
  default: 0,
  lastId: firstId + firstLayouts.length - 1,
  all: new Map<number, Layout>(
    firstLayouts.map((layout, index) => [
      firstId + index,
      { ...layout, used: longAgo(today, index) },
    ]),
  ),
}));
const layoutsOf = (who: RequestContext) => keptLayouts(bookForAdmin(who), who.user.guid);
const layoutFor = (who: RequestContext, id: number): Layout =>
  layoutsOf(who).all.get(id) ?? refuse(statusCodes.INVALID_REQUEST);

// ---- what a column can show

const overtimeName = { en: 'Overtime', es: 'Horas extra' } as const;
function categoriesFor(who: RequestContext): PayCategory[] {
  const { language } = who;
  const unnamed = (column: Column): PayCategory => ({ ...column, Name: '' });
  return [
    unnamed(total(1)),
    { ...one(1, payTypes.WORK), Name: workName[language] },
    unnamed(total(2)),
    ...timeOffTypes.map(({ id, name }) => ({ ...one(2, id), Name: name[language] })),
    unnamed(total(3)),
    { ...one(3, payTypes.OVERTIME), Name: overtimeName[language] },
    unnamed(total(5)),
    ...typesFor(who).map((type) => ({
      ...one(5, type.PayAdjustmentID),
      Name: type.PayAdjustmentName,
    })),
    ...(['1', '2', '3', '4'] as const).map((id) => unnamed(figure(id))),
    { ...status, Name: 'Status' },
  ];
}
/** Identifies a column. For figures, `IsTotal` makes no difference. */
const keyOf = ({ TypeID, EntityID, IsTotal }: Column) =>
  `${TypeID} ${IsTotal && TypeID < 6 ? 'total' : EntityID}`;

function named(columns: readonly Column[], who: RequestContext): CustomLayoutColumn[] {
  const names = new Map(categoriesFor(who).map((category) => [keyOf(category), category.Name]));
  return columns.map((column, index) => ({
    ...column,
    Name: names.get(keyOf(column))!,
    OrdinalPosition: index + 1,
  }));
}

/** Returns the columns of a layout, and marks it as used now. Undefined for the standard layout. */
export function layoutColumnsOf(
  who: RequestContext,
  id: number,
): readonly CustomLayoutColumn[] | undefined {
  const layout = layoutsOf(who).all.get(id);
  if (!layout) return undefined;
  layout.used = who.book.wallClock(who.book.now);
  return named(layout.columns, who);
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

function nameFor(who: RequestContext, typed: string, id: number): string {
  const name = typed.trim();
  if (name === '' || name.length > longestName) decline(who, texts.name);
  const isTaken = [...layoutsOf(who).all].some(
    ([other, layout]) => other !== id && layout.name.toLowerCase() === name.toLowerCase(),
  );
  return isTaken ? decline(who, texts.taken) : name;
}

function setDefault(
  { CustomLayoutID: id }: { CustomLayoutID: number },
  who: RequestContext,
): Envelope {
  if (id > 0) layoutFor(who, id);
  layoutsOf(who).default = Math.max(0, id);
  return successEnvelope;
}

export const timeCardLayoutHandlers: TimeHandlers<TimeCardLayoutOperations> = {
  'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_LAYOUTS_FOR_USER': (_, who) => {
    const own = layoutsOf(who);
    return {
      CustomLayouts: [...own.all].map(([id, { name, used }]) => ({
        CustomLayoutID: id,
        Name: name,
        IsDefault: own.default === id,
        LastUsed: used,
      })),
    };
  },
  'ADMIN.TIMETRACK.TIMECARD.GET_PAY_CATEGORIES': (_, who) => ({
    value: bookForAdmin(who) && categoriesFor(who),
  }),
  'ADMIN.TIMETRACK.CUSTOMLAYOUT.UPSERT_CUSTOM_LAYOUT_FOR_USER': (
    { CustomLayoutName, CustomLayoutColumnList, CustomLayoutID },
    who,
  ) => {
    const own = layoutsOf(who);
    const before = CustomLayoutID === 0 ? undefined : layoutFor(who, CustomLayoutID);
    const name = nameFor(who, CustomLayoutName, CustomLayoutID);
    const known = new Set(categoriesFor(who).map(keyOf));
    const isRight = CustomLayoutColumnList.every((column) => known.has(keyOf(column)));
    if (!isRight || uniqBy(CustomLayoutColumnList, keyOf).length < CustomLayoutColumnList.length)
      refuse(statusCodes.INVALID_REQUEST);
    const columns = CustomLayoutColumnList.map(({ TypeID, EntityID, IsTotal }) => ({
      TypeID,
      EntityID,
      IsTotal,
    }));
    const id = before ? CustomLayoutID : ++own.lastId;
    own.all.set(id, { name, columns, used: before?.used ?? who.book.wallClock(who.book.now) });
    return { ...successEnvelope, ...sandboxOnly({ CustomLayoutID: id }) };
  },
  'ADMIN.TIMECARD.DELETE_CUSTOM_LAYOUT': ({ CustomLayoutID }, who) => {
    layoutFor(who, CustomLayoutID);
    const own = layoutsOf(who);
    own.all.delete(CustomLayoutID);
    if (own.default === CustomLayoutID) own.default = 0;
    return successEnvelope;
  },
  'ADMIN.TIMECARD.SET_DEFAULT_LAYOUT': setDefault,
  'ADMIN.TIMETRACK.CUSTOMLAYOUT.SET_DEFAULT_LAYOUT': setDefault,
};
