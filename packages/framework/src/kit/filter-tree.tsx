import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtTree } from '@vandrel/zarnet/react/tree';
import { ZrtTreeitem } from '@vandrel/zarnet/react/treeitem';
import { useState } from 'react';
import type { Choice } from '../filters/filters';
import { useOwnText } from '../texts/texts';
import type { ChoiceFieldProps } from './filter-fields';
import { QelIcon } from './icon';

const withDescendants = (choices: readonly Choice[]): Choice[] =>
  choices.flatMap((choice) => [choice, ...withDescendants(choice.children ?? [])]);
const isLeaf = ({ children = [] }: Choice) => children.length === 0;
/** Returns the ids of all options in this branch that have no children. */
const leafIdsOf = (choice: Choice) =>
  withDescendants([choice])
    .filter(isLeaf)
    .map(({ id }) => id);
/** With more options than this, only the first level is expanded. */
const mostOpen = 100;

/** A tree of options. Ticking an option also ticks everything below it. */
export function ChoiceTree({ labelledBy, options, value, onChange }: ChoiceFieldProps) {
  const all = withDescendants(options);
  const chosenIds = new Set(value.map(({ id }) => id));
  const chosen = all.filter(({ id }) => chosenIds.has(id));
  const tickedLeafIds = new Set(chosen.flatMap(leafIdsOf));
  const tick = (choice: Choice, isTicked: boolean) => {
    for (const id of leafIdsOf(choice)) {
      if (isTicked) tickedLeafIds.add(id);
      else tickedLeafIds.delete(id);
    }
    const fullyTicked = all.filter((one) => leafIdsOf(one).every((id) => tickedLeafIds.has(id)));
    onChange(fullyTicked.map(({ id, name }) => ({ id, name })));
  };
  return (
    <ZrtTree className="qel-filter-tree" aria-labelledby={labelledBy}>
      {options.map((choice) => (
        <Branch
          key={choice.id}
          choice={choice}
          openLevels={all.length > mostOpen ? 1 : Number.POSITIVE_INFINITY}
          tickedLeafIds={tickedLeafIds}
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
  tickedLeafIds: ReadonlySet<string>;
  onTick(choice: Choice, isTicked: boolean): void;
}

function Branch({ choice, parent, openLevels, tickedLeafIds, onTick }: BranchProps) {
  const own = useOwnText();
  const [isOpen, setIsOpen] = useState(openLevels > 0);
  const id = `id-${choice.id}`;
  const name = choice.name.split(' / ').at(-1)!;
  const leafIds = leafIdsOf(choice);
  const tickedCount = leafIds.filter((leafId) => tickedLeafIds.has(leafId)).length;
  const isFullyTicked = tickedCount === leafIds.length;
  const isPartlyTicked = tickedCount > 0 && !isFullyTicked;
  return (
    <ZrtTreeitem
      id={`tree-${id}`}
      className="selectable"
      data-testid={`qel.filter.tree.treeitem.${id}`}
    >
      {!isLeaf(choice) && (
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
          if (box) box.indeterminate = isPartlyTicked;
        }}
        checked={isFullyTicked}
        onChange={({ target }) => onTick(choice, target.checked)}
      />
      <label htmlFor={id} data-testid={`qel.filter.tree.optionlabel.${id}`}>
        {name}
      </label>
      {!isLeaf(choice) && (
        <ZrtTree slot="nested" id={`subtree-${id}`} hidden={!isOpen}>
          {isOpen &&
            choice.children!.map((child) => (
              <Branch
                key={child.id}
                choice={child}
                parent={id}
                openLevels={openLevels - 1}
                tickedLeafIds={tickedLeafIds}
                onTick={onTick}
              />
            ))}
        </ZrtTree>
      )}
    </ZrtTreeitem>
  );
}
