import type { Choice } from '@vandrel/framework/filters';
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { FieldFrame } from '@vandrel/framework/kit/field';
import { closeSuggestions, QelSuggestions } from '@vandrel/framework/kit/suggestions';
import { useText } from '@vandrel/framework/locale';
import { deburr, partition } from 'es-toolkit';
import { type KeyboardEvent, useState } from 'react';
import { ids } from './ids';
import type { Key } from './texts/en';

interface ChoiceFieldProps {
  /** Of the filter. */
  name: string;
  /** The id of what names it. */
  labelledBy: string;
  options: readonly Choice[];
  value: readonly Choice[];
  isSingle?: boolean;
  isPath?: boolean;
  onChange(value: readonly Choice[]): void;
}

const mostShown = 8;
const plain = (text: string) => deburr(text).toLowerCase();

/** What something is called, and what it is in. */
const partsOf = (name: string, isPath?: boolean) => {
  const at = isPath ? name.lastIndexOf(' / ') : -1;
  return at < 0 ? { own: name, above: undefined } : { own: name.slice(at + 3), above: name.slice(0, at) };
};

/** Those with all the words, first the ones whose own name begins like that. */
function search(options: readonly Choice[], typed: string, isPath?: boolean): readonly Choice[] {
  const words = plain(typed).trim().split(/\s+/);
  const found = options.filter(({ name }) => words.every((word) => plain(name).includes(word)));
  const isMeant = ({ name }: Choice) => words.every((word) => ` ${plain(partsOf(name, isPath).own)}`.includes(` ${word}`));
  return partition(found, isMeant).flat();
}

/** Some of many, which are found by typing a part of their name. */
export function ChoiceField({ name, labelledBy, options, value, isSingle, isPath, onChange }: ChoiceFieldProps) {
  const text = useText();
  const [typed, setTyped] = useState('');
  const id = ids.choice(name);
  const found = search(
    options.filter((option) => !value.some((one) => one.id === option.id)),
    typed,
    isPath,
  );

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
    <div className="time-filter-choice">
      {value.length > 0 && (
        <div className="time-filter-chosen">
          {value.map((one) => {
            const { own, above } = partsOf(one.name, isPath);
            return (
              <QelCapsule key={one.id} text={own} secondary={above} onDismiss={() => onChange(value.filter((other) => other !== one))} />
            );
          })}
        </div>
      )}
      <FieldFrame className="qel-field" id={`${id}.input`}>
        <QelSuggestions
          testId={id}
          field={`${id}.input`}
          labelledBy={labelledBy}
          options={found.slice(0, mostShown).map(({ id, name }) => {
            const { own, above } = partsOf(name, isPath);
            return { id, name: own, detail: above, whole: name };
          })}
          onChoose={({ id, whole }) => add({ id, name: whole })}
          note={
            <>
              {found.length > mostShown && (
                <p className="time-filter-more">{text('vandrel.app.time.cards.filter.more' satisfies Key, found.length - mostShown)}</p>
              )}
              {found.length === 0 && <p className="time-filter-more">{text('qel.core.selector.notFound')}</p>}
            </>
          }
        >
          <input
            id={`${id}.input`}
            type="search"
            aria-labelledby={labelledBy}
            autoComplete="off"
            placeholder={text('vandrel.app.time.cards.filter.find' satisfies Key)}
            value={typed}
            onChange={({ target }) => setTyped(target.value)}
            onKeyDown={addFirst}
          />
        </QelSuggestions>
      </FieldFrame>
    </div>
  );
}
