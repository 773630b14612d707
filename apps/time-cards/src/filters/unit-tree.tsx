import type { Choice } from '@vandrel/framework/filters';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtTree } from '@vandrel/zarnet/react/tree';
import { ZrtTreeitem } from '@vandrel/zarnet/react/treeitem';
import { useState } from 'react';
import { ids } from './ids';
import type { UnitChoice } from './sources';
import type { Key } from './texts/en';

interface UnitTreeProps {
  /** The id of what names it. */
  labelledBy: string;
  units: readonly UnitChoice[];
  value: readonly Choice[];
  onChange(value: readonly Choice[]): void;
}

const withAll = (units: readonly UnitChoice[]): UnitChoice[] => units.flatMap((unit) => [unit, ...withAll(unit.children)]);
const endsOf = (unit: UnitChoice) => withAll([unit]).filter(({ children }) => children.length === 0);
/** With more, only the first ones are open. */
const mostOpen = 100;

/** The organization as it is. Who ticks a unit ticks all that belongs to it. */
export function UnitTree({ labelledBy, units, value, onChange }: UnitTreeProps) {
  const all = withAll(units);
  const chosen = new Set(value.map(({ id }) => id));
  const ticked = new Set(all.filter(({ id }) => chosen.has(id)).flatMap((unit) => endsOf(unit).map(({ id }) => id)));
  const tick = (unit: UnitChoice, isIn: boolean) => {
    for (const { id } of endsOf(unit)) {
      if (isIn) ticked.add(id);
      else ticked.delete(id);
    }
    const isWhole = (one: UnitChoice) => endsOf(one).every(({ id }) => ticked.has(id));
    onChange(all.filter(isWhole).map(({ id, name }) => ({ id, name })));
  };
  return (
    <ZrtTree className="time-filter-tree" aria-labelledby={labelledBy}>
      {units.map((unit) => (
        <Unit key={unit.id} unit={unit} ticked={ticked} isOpenAtFirst={(level) => all.length <= mostOpen || level < 2} onTick={tick} />
      ))}
    </ZrtTree>
  );
}

interface UnitProps {
  unit: UnitChoice;
  parent?: string;
  level?: number;
  /** Those that hold no others. */
  ticked: ReadonlySet<string>;
  isOpenAtFirst(level: number): boolean;
  onTick(unit: UnitChoice, isIn: boolean): void;
}

function Unit({ unit, parent, level = 1, ...shared }: UnitProps) {
  const text = useText<Key>();
  const [isOpen, setIsOpen] = useState(() => shared.isOpenAtFirst(level));
  const { ticked, onTick } = shared;
  const id = `id-${unit.id}`;
  const name = unit.name.split(' / ').at(-1)!;
  const ends = endsOf(unit);
  const count = ends.filter((end) => ticked.has(end.id)).length;
  const isBranch = unit.children.length > 0;
  return (
    <ZrtTreeitem id={`tree-${id}`} className="selectable" data-testid={`${ids.tree}.treeitem.${id}`}>
      {isBranch && (
        <ZrtButton
          slot="start"
          data-variant="compact-nobg"
          aria-controls={`subtree-${id}`}
          aria-expanded={isOpen}
          aria-label={text('vandrel.app.time.cards.filter.expand', name)}
          data-testid={`${ids.tree}.expand-collapse-button.${id}`}
          onClick={() => setIsOpen(!isOpen)}
        >
          <QelIcon name={isOpen ? 'arrow-line-down' : 'arrow-line-right'} />
        </ZrtButton>
      )}
      <input
        slot="start"
        type="checkbox"
        id={id}
        data-fullname={unit.name}
        data-parent={parent}
        data-testid={`${ids.tree}.checkbox.${id}`}
        ref={(box) => {
          if (box) box.indeterminate = count > 0 && count < ends.length;
        }}
        checked={count === ends.length}
        onChange={({ target }) => onTick(unit, target.checked)}
      />
      <label htmlFor={id} data-testid={`${ids.tree}.optionlabel.${id}`}>
        {name}
      </label>
      {isBranch && (
        <ZrtTree slot="nested" id={`subtree-${id}`} hidden={!isOpen}>
          {isOpen && unit.children.map((child) => <Unit key={child.id} unit={child} parent={id} level={level + 1} {...shared} />)}
        </ZrtTree>
      )}
    </ZrtTreeitem>
  );
}
