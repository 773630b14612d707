import './person-picker.css';
import { initials } from '@vandrel/core/person-name';
import { isEqual } from 'es-toolkit';
import { reaction } from 'mobx';
import { type ReactNode, useContext, useEffect, useEffectEvent } from 'react';
import { useController } from '../controller/controller';
import type { ClientSelectionItem } from '../global-state/types';
import { type List, list, type Query, type RowPage } from '../list/list';
import { QelAvatar } from './avatar';
import { QelIcon } from './icon';
import type { KitProps } from './kit-props';
import { QelList } from './list';
import { ChosenRowIdContext } from './list-parts';

export interface PickedPerson {
  /** The id that this area of the portal uses for the person. */
  id: string;
  name: string;
  /** Distinguishes people with the same name, such as a department or a number. */
  detail?: string;
  /** The id of the person's photo. */
  picture?: string;
  /** True if the person is listed, but can't be selected. Only for `multiple`. */
  isDisabled?: boolean;
}

interface One<P> {
  multiple?: false;
  value?: { id: string };
  onChange(person: P): void;
}
interface Several<P> {
  multiple: true;
  value: readonly P[];
  onChange(people: readonly P[]): void;
}
export type PersonPickerProps<P extends PickedPerson> = Omit<KitProps, 'children'> & {
  /** Tells screen readers who is listed. A text key, or the text itself. */
  label?: string;
  empty?: ReactNode;
  /** Shown in place of the people, for example to explain something. The search stays. */
  instead?: ReactNode;
  /**
   * Loads the people. If the function uses the search or the page of `query`, the service has to
   * search or return pages. Otherwise the list does this itself.
   */
  load(
    company: ClientSelectionItem,
    query: Query<Record<never, never>>,
  ): PromiseLike<readonly P[] | RowPage<P>>;
} & (One<P> | Several<P>);

/**
 * A list of people, with a search by name and detail. A click selects a person, or with `multiple`
 * ticks them.
 */
export function PersonPicker<P extends PickedPerson>(props: PersonPickerProps<P>) {
  const { label, load, empty, instead, className = '', autoId, hidden } = props;
  const change = useEffectEvent((people: readonly P[]) => {
    if (props.multiple && !isEqual(people.map(idOf), props.value.map(idOf))) props.onChange(people);
  });
  const people = useController(() => peopleOf(load, props.multiple));
  const value = props.multiple ? props.value : undefined;
  useEffect(() => {
    if (value) setTicked(people, value);
  }, [people, value]);
  useEffect(() => reaction(() => people.selected, change), [people]);

  const selectPerson = (person: P) => {
    if (props.multiple) people.tick([person], !people.isTicked(person));
    else props.onChange(person);
  };
  return (
    <ChosenRowIdContext value={props.multiple ? undefined : props.value?.id}>
      <QelList
        list={people}
        label={label}
        onOpen={selectPerson}
        empty={empty}
        instead={instead}
        className={`qel-person-picker ${className}`}
        autoId={autoId}
        hidden={hidden}
      />
    </ChosenRowIdContext>
  );
}

function Person({ row: { id, name, detail, picture } }: { row: PickedPerson }) {
  // Returns the same initials for "Haas, Luca" and "Luca Haas".
  const names = name.includes(', ') ? name.split(', ').reverse() : name.split(' ');
  const firstName = names[0];
  const lastName = names.length > 1 ? names.at(-1) : '';
  const isPresent = id === useContext(ChosenRowIdContext);
  return (
    <span className="qel-person">
      <QelAvatar imageId={picture} initials={initials(firstName, lastName)} />
      <span className="qel-list-name">
        {name}
        {detail && <small>{detail}</small>}
      </span>
      {isPresent && <QelIcon name="check" />}
    </span>
  );
}

const idOf = ({ id }: PickedPerson) => id;

const peopleOf = <P extends PickedPerson>(
  load: PersonPickerProps<P>['load'],
  multiple?: boolean,
): List<P, Record<never, never>> =>
  list<PickedPerson>()({
    key: idOf,
    load,
    columns: {
      name: { text: 'qel.core.label.name', search: true, draw: Person },
      detail: { text: '', search: true, hidden: true },
    },
    ...(multiple && { select: 'many', canSelect: ({ isDisabled }) => !isDisabled }),
  }) as unknown as List<P, Record<never, never>>;

function setTicked<P extends PickedPerson>(people: List<P, any>, wanted: readonly P[]) {
  const ids = new Set(wanted.map(idOf));
  const gone = people.selected.filter(({ id }) => !ids.has(id));
  const missing = wanted.filter((person) => !people.isTicked(person));
  if (gone.length > 0) people.tick(gone, false);
  if (missing.length > 0) people.tick(missing);
}
