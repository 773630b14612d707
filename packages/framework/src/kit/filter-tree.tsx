import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtTree } from '@vandrel/zarnet/react/tree';
import { ZrtTreeitem } from '@vandrel/zarnet/react/treeitem';
import { useState } from 'react';
import type { Choice } from '../filters/filters';
import { useOwnText } from '../texts/texts';
import type { ChoiceFieldProps } from './filter-fields';
import { QelIcon } from './icon';

const withAll = (choices: readonly Choice[]): Choice[] => choices.flatMap((one) => [one, ...withAll(one.children ?? [])]);
const isEnd = ({ children = [] }: Choice) => children.length === 0;
/** Returns the ids of all options in this branch that have no children. */
const endsOf = (choice: Choice) => withAll([choice]).flatMap((one) => (isEnd(one) ? one.id : []));
/** With more options than this, only the first level is expanded. */
const mostOpen = 100;

/** A tree of options. Ticking an option also ticks everything below it. */
export function ChoiceTree({ labelledBy, options, value, onChange }: ChoiceFieldProps) {
  const all = withAll(options);
  const chosen = new Set(value.map(({ id }) => id));
  const ticked = new Set(all.filter(({ id }) => chosen.has(id)).flatMap(endsOf));
  const tick = (choice: Choice, isIn: boolean) => {
    for (const id of endsOf(choice)) {
      if (isIn) ticked.add(id);
      else ticked.delete(id);
    }
    const whole = all.filter((one) => endsOf(one).every((id) => ticked.has(id)));
    onChange(whole.map(({ id, name }) => ({ id, name })));
  };
  return (
    <ZrtTree className="qel-filter-tree" aria-labelledby={labelledBy}>
      {options.map((choice) => (
        <Branch
          key={choice.id}
          choice={choice}
          openLevels={all.length > mostOpen ? 1 : Number.POSITIVE_INFINITY}
          ticked={ticked}
          onTick={tick}
        />
      ))}
    </ZrtTree>
  );
}

interface BranchProps {
  choice: Choice;
  parent?: string;
  /** The number of levels that are expanded at first, counted from this option. */
  openLevels: number;
  ticked: ReadonlySet<string>;
  onTick(choice: Choice, isIn: boolean): void;
}

function Branch({ choice, parent, openLevels, ticked, onTick }: BranchProps) {
  const own = useOwnText();
  const [isOpen, setIsOpen] = useState(openLevels > 0);
  const id = `id-${choice.id}`;
  const name = choice.name.split(' / ').at(-1)!;
  const ends = endsOf(choice);
  const count = ends.filter((end) => ticked.has(end)).length;
  return (
    <ZrtTreeitem id={`tree-${id}`} className="selectable" data-testid={`qel.filter.tree.treeitem.${id}`}>
      {!isEnd(choice) && (
        <ZrtButton
          slot="start"
          data-variant="compact-nobg"
          aria-controls={`subtree-${id}`}
          aria-expanded={isOpen}
          aria-label={own('qel.core.filter.inside', name)}
          data-testid={`qel.filter.tree.expand-collapse-button.${id}`}
          onClick={() => setIsOpen(!isOpen)}
        >
          <QelIcon name={isOpen ? 'arrow-line-down' : 'arrow-line-right'} />
        </ZrtButton>
      )}
      <input
        slot="start"
        type="checkbox"
        id={id}
        data-fullname={choice.name}
        data-parent={parent}
        data-testid={`qel.filter.tree.checkbox.${id}`}
        ref={(box) => {
          if (box) box.indeterminate = count > 0 && count < ends.length;
        }}
        checked={count === ends.length}
        onChange={({ target }) => onTick(choice, target.checked)}
      />
      <label htmlFor={id} data-testid={`qel.filter.tree.optionlabel.${id}`}>
        {name}
      </label>
      {!isEnd(choice) && (
        <ZrtTree slot="nested" id={`subtree-${id}`} hidden={!isOpen}>
          {isOpen &&
            choice.children!.map((child) => (
              <Branch key={child.id} choice={child} parent={id} openLevels={openLevels - 1} ticked={ticked} onTick={onTick} />
            ))}
        </ZrtTree>
      )}
    </ZrtTreeitem>
  );
}
