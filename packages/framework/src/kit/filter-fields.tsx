import { asSearchText, textMatcher } from '@vandrel/core/search-text';
import { partition } from 'es-toolkit';
import { type KeyboardEvent, useState } from 'react';
import type { Choice } from '../filters/filters';
import { useOwnText } from '../texts/texts';
import { QelCapsule } from './capsule';
import { FieldFrame } from './field';
import { closeSuggestions, QelSuggestions } from './suggestions';

export interface ChoiceFieldProps {
  name: string;
  labelledBy: string;
  options: readonly Choice[];
  value: readonly Choice[];
  onChange(value: readonly Choice[]): void;
  autoId?: string;
}

interface ChoiceBoxesProps extends ChoiceFieldProps {
  opposites?: readonly string[];
  /** The beginning of the options' automation ids, which end with the id of the option. */
  partsId?: string;
}

/** Checkboxes for a filter with few options. */
export function ChoiceBoxes({
  name,
  options,
  value,
  opposites = [],
  onChange,
  autoId,
  partsId,
}: ChoiceBoxesProps) {
  const own = useOwnText();
  const chosenIds = new Set(value.map(({ id }) => id));
  const tick = (id: string, isIn: boolean) => {
    if (isIn && opposites.includes(id)) {
      for (const opposite of opposites) chosenIds.delete(opposite);
    }
    if (isIn) chosenIds.add(id);
    else chosenIds.delete(id);
    onChange(options.filter((option) => chosenIds.has(option.id)));
  };
  return (
    <div className="qel-filter-boxes">
      {options.map((option, index) => {
        const ownId = partsId && `${partsId}.${option.id}`;
        const testId =
          ownId ?? (autoId ? `${autoId}.${index}` : `qel.filter.box.${option.name}.${option.id}`);
        return (
          <label key={option.id}>
            <input
              type="checkbox"
              id={`option-${option.id}`}
              data-parent={name}
              value={option.id}
              aria-label={own('qel.core.list.select', option.name)}
              data-testid={testId}
              checked={chosenIds.has(option.id)}
              onChange={({ target }) => tick(option.id, target.checked)}
            />
            <span data-testid={`span.${testId}`}>{option.name}</span>
          </label>
        );
      })}
    </div>
  );
}

interface ChoiceSearchProps extends ChoiceFieldProps {
  isSingle?: boolean;
  isPath?: boolean;
}

const maxSuggestions = 8;
const pathSeparator = ' / ';

/**
 * Returns the option's own name, and the path of its parents. With `isPath`, the parts of a name
 * are separated by " / ".
 */
const partsOf = (name: string, isPath?: boolean) => {
  const pathEnd = isPath ? name.lastIndexOf(pathSeparator) : -1;
  if (pathEnd < 0) return { own: name, above: undefined };
  return { own: name.slice(pathEnd + pathSeparator.length), above: name.slice(0, pathEnd) };
};

/**
 * Returns the options that contain all typed words. Options whose own name has words that begin
 * with them come first.
 */
function search(options: readonly Choice[], typed: string, isPath?: boolean): readonly Choice[] {
  const words = asSearchText(typed).trim().split(/\s+/);
  const isFound = textMatcher(typed);
  const found = options.filter(({ name }) => isFound(name));
  const beginsWithWords = ({ name }: Choice) => {
    const ownName = ` ${asSearchText(partsOf(name, isPath).own)}`;
    return words.every((word) => ownName.includes(` ${word}`));
  };
  const [best, others] = partition(found, beginsWithWords);
  return [...best, ...others];
}

/** A search field for a filter with many options. It finds options by a part of their name. */
export function ChoiceSearch({
  name,
  labelledBy,
  options,
  value,
  isSingle,
  isPath,
  onChange,
}: ChoiceSearchProps) {
  const own = useOwnText();
  const [typed, setTyped] = useState('');
  const id = `qel.filter.${name}`;
  const free = options.filter((option) => !value.some((one) => one.id === option.id));
  const found = search(free, typed, isPath);

  const add = ({ id, name }: Choice) => {
    setTyped('');
    onChange(isSingle ? [{ id, name }] : [...value, { id, name }]);
  };
  const addFirst = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || !typed || !found[0]) return;
    closeSuggestions(event);
    add(found[0]);
  };
  return (
    <div className="qel-filter-search">
      {value.length > 0 && (
        <div>
          {value.map((one) => {
            const parts = partsOf(one.name, isPath);
            const remove = () => onChange(value.filter((other) => other !== one));
            return (
              <QelCapsule
                key={one.id}
                text={parts.own}
                secondary={parts.above}
                onDismiss={remove}
              />
            );
          })}
        </div>
      )}
      <FieldFrame className="qel-field" id={`${id}.input`}>
        <QelSuggestions
          testId={id}
          field={`${id}.input`}
          labelledBy={labelledBy}
          options={found.slice(0, maxSuggestions).map(({ id, name }) => {
            const parts = partsOf(name, isPath);
            return { id, name: parts.own, detail: parts.above, whole: name };
          })}
          onChoose={({ id, whole }) => add({ id, name: whole })}
          note={
            <>
              {found.length > maxSuggestions && (
                <p>{own('qel.core.filter.more', found.length - maxSuggestions)}</p>
              )}
              {found.length === 0 && <p>{own('qel.core.selector.notFound')}</p>}
            </>
          }
        >
          <input
            id={`${id}.input`}
            type="search"
            aria-labelledby={labelledBy}
            autoComplete="off"
            placeholder={own('qel.core.filter.find')}
            value={typed}
            onChange={({ target }) => setTyped(target.value)}
            onKeyDown={addFirst}
          />
        </QelSuggestions>
      </FieldFrame>
    </div>
  );
}
