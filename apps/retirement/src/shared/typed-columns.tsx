import { Fact } from '@vandrel/framework/kit/facts';
import type { Column } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { mapValues } from 'es-toolkit';
import type { ReactNode } from 'react';
import type { StatusVariant, TypedCellProps } from './records';
import { RowCard, type RowCardProps } from './row-card';
import { TypedCell } from './typed-cell';

interface TypedColumn<Row> extends Pick<Column<Row>, 'text' | 'sort' | 'search' | 'texts'> {
  type: TypedCellProps['type'];
  /** By default, it is the property with the name of the column. */
  value?(row: Row): string | number | undefined;
  /** For a status: the appearance for each code. */
  looks?: Readonly<Record<string, StatusVariant>>;
}
export type TypedColumns<Row> = Readonly<Record<string, TypedColumn<Row>>>;

interface CellProps<Row> {
  row: Row;
  name: PropertyKey;
  column: TypedColumn<Row>;
}

function CellOf<Row>({ row, name, column }: CellProps<Row>) {
  const text = useText();
  const { type, texts, looks } = column;
  const value = column.value ? column.value(row) : row[name as keyof Row];
  const textKey = texts?.[`${value}`];
  const textOfCode = textKey && text(textKey);
  const cell = {
    type,
    value: texts ? textOfCode : value,
    variant: looks?.[`${value}`],
  } as TypedCellProps;
  return <TypedCell {...cell} />;
}

/**
 * Turns the columns into those of a `list`, which checks their names. Each cell is drawn by
 * `TypedCell`.
 */
export const asListColumns = <C extends TypedColumns<any>>(
  columns: C,
): { readonly [Name in keyof C]: Omit<C[Name], 'type' | 'looks'> } =>
  mapValues(columns, (column: any, name) => {
    const { type, looks: _looks, ...shown } = column;
    return {
      ...shown,
      ...(type === 'currencyCell' && { money: true }),
      draw: ({ row }: { row: unknown }) => <CellOf row={row} name={name} column={column} />,
    };
  });

export const TypedFact = <Row,>(cell: CellProps<Row>) => (
  <Fact label={cell.column.text}>
    <CellOf {...cell} />
  </Fact>
);

interface TypedCardProps<Row> extends Pick<RowCardProps, 'actions'> {
  row: Row;
  columns: TypedColumns<Row>;
  /** The name of the row. */
  children: ReactNode;
}

/** The row as a card, for narrow screens. */
export const TypedCard = <Row,>({ row, columns, children, actions }: TypedCardProps<Row>) => (
  <RowCard name={children} actions={actions}>
    {Object.entries(columns).map(([name, column]) => (
      <TypedFact key={name} row={row} name={name} column={column} />
    ))}
  </RowCard>
);
