import { lastNameFirst } from '@vandrel/core/person-name';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import type { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { countBy, difference, without } from 'es-toolkit';
import { useMemo, useRef } from 'react';
import type { CommonShareData, CompanyIndividual, GroupType } from '../data/records';
import type { Key } from '../texts/en';
import { Explained, Setting, Tick } from './setting';
import { nobody, type Sharing } from './sharing';

/** By what people are chosen, in this order. */
const groupTypes = ['locations', 'positions', 'workerTypes', 'employmentTypes'] as const satisfies readonly GroupType[];

export interface SharingMenuProps {
  recipients: Load<CommonShareData, any>;
  value: Sharing;
  /** With whom it is shared already. Who deals with some people only can't take that back from the others. */
  before?: Sharing;
  dealsWithAll: boolean;
  isClosed?: boolean;
  /** Groups only. */
  hidesPeople?: boolean;
  /** New hires may get it, too: then it matters that groups grow. */
  isForNewWorkers?: boolean;
  autoId: string;
  onChange(value: Sharing): void;
}

/** Whom something goes to: everyone, groups by what they do and where, and people by name. */
export function SharingMenu({ recipients, isClosed, autoId, ...props }: SharingMenuProps) {
  return (
    <Setting title="documents.sharing.title" isClosed={isClosed} autoId={`${autoId}.share`}>
      <QelLoad load={recipients} header="documents.sharing.notLoaded">
        {(loaded) => <Recipients {...props} recipients={loaded} isClosed={isClosed} autoId={`${autoId}.share`} />}
      </QelLoad>
    </Setting>
  );
}

interface RecipientsProps extends Omit<SharingMenuProps, 'recipients'> {
  recipients: CommonShareData;
}

/** The same once it is known who can be chosen. */
export function Recipients({
  recipients,
  value,
  before = nobody,
  dealsWithAll,
  isClosed,
  hidesPeople,
  isForNewWorkers,
  autoId,
  onChange,
}: RecipientsProps) {
  const { everyone, groups, people } = value;
  /** As they were when "everyone" was ticked. */
  const replaced = useRef(before.groups);
  const isKept = (id: string) => !dealsWithAll && before.groups.includes(id);
  const dismiss = (isFree: boolean, next: Partial<Sharing>) => (isFree && !isClosed ? () => onChange({ ...value, ...next }) : undefined);
  return (
    <>
      <Tick
        text="documents.sharing.everyone"
        value={everyone !== undefined}
        closed={!dealsWithAll && 'documents.sharing.onlySome'}
        autoId={`${autoId}.option.all`}
        // Whoever has ticked it by mistake finds the groups as they were.
        onChange={(all) => {
          if (all) replaced.current = groups;
          onChange({ ...value, everyone: all ? recipients.shareAllId : undefined, groups: all ? [] : replaced.current });
        }}
      />
      {!everyone && (
        <Groups
          offered={recipients.groups}
          chosen={groups}
          isKept={isKept}
          isClosed={isClosed}
          hasTip={isForNewWorkers}
          autoId={autoId}
          onChange={(chosen) => onChange({ ...value, groups: chosen })}
          onDismiss={(id) => dismiss(!isKept(id), { groups: without(groups, id) })}
        />
      )}
      {!hidesPeople && (
        <People
          areFixed
          offered={recipients.individuals}
          chosen={people}
          isClosed={isClosed}
          autoId={autoId}
          onChange={(chosen) => onChange({ ...value, people: chosen })}
          onDismiss={(weid) => dismiss(true, { people: without(people, weid) })}
        />
      )}
    </>
  );
}

interface ChosenProps<Offered> {
  offered: Offered;
  /** By their ids. */
  chosen: readonly string[];
  isClosed?: boolean;
  autoId: string;
  onChange(chosen: readonly string[]): void;
  /** None for what has to stay. */
  onDismiss(id: string): (() => void) | undefined;
}

interface GroupsProps extends ChosenProps<CommonShareData['groups']> {
  hasTip?: boolean;
  isKept(id: string): boolean;
}

function Groups({ offered, chosen, isKept, isClosed, hasTip, autoId, onChange, onDismiss }: GroupsProps) {
  const text = useText<Key>();
  const options = groupTypes.flatMap((type) => {
    const children = (offered[type] ?? []).map(({ id, displayName = id }) => ({ id, displayName, disabled: isKept(id) }));
    return children.length > 0 ? [{ id: type, displayName: text(`documents.sharing.${type}`), selectable: false, children }] : [];
  });
  const all = options.flatMap(({ children }) => children);
  const isChosen = ({ id }: { id: string }) => chosen.includes(id);
  // What isn't offered stays as it is.
  const others = difference(
    chosen,
    all.map(({ id }) => id),
  );
  const selector = (
    <QelOptionSelector
      multiple
      all
      header="documents.sharing.groups"
      options={options}
      value={all.filter(isChosen)}
      disabled={isClosed}
      autoId={`${autoId}.groupsFlyout`}
      launcher={<Add text="documents.sharing.groups" disabled={isClosed} autoId={`${autoId}.chooseEmploymentDetails`} />}
      onApply={(selection) => onChange([...others, ...selection.map(({ id }) => `${id}`)])}
    />
  );
  return (
    <>
      {options
        .filter(({ children }) => children.some(isChosen))
        .map(({ id: type, displayName, children }) => (
          <div key={type} className="documents-chosen">
            <span>{displayName}</span>
            {children.filter(isChosen).map(({ id, displayName: name }) => (
              <QelCapsule key={id} text={name} autoId={`${autoId}.capsules`} onDismiss={onDismiss(id)} />
            ))}
          </div>
        ))}
      {others.length > 0 && (
        <div className="documents-chosen">
          <span>{text('documents.sharing.others')}</span>
          {others.map((id) => (
            <QelCapsule
              key={id}
              text={offered.organizations?.find((group) => group.id === id)?.displayName ?? 'documents.sharing.unnamed'}
              autoId={`${autoId}.capsules`}
              onDismiss={onDismiss(id)}
            />
          ))}
        </div>
      )}
      {hasTip ? (
        <Explained tip="documents.sharing.groups.tip" autoId={`${autoId}.chooseEmploymentDetailsTooltip`}>
          {selector}
        </Explained>
      ) : (
        selector
      )}
    </>
  );
}

export const nameOfPerson = ({ name, weid }: CompanyIndividual) => lastNameFirst(name?.familyName, name?.givenName) || weid;

interface PeopleProps extends ChosenProps<readonly CompanyIndividual[]> {
  /** Who is chosen leaves by their own cross, where one sees whom it is taken from. */
  areFixed?: boolean;
}

/** Chosen by name. */
export function People({ offered, chosen, areFixed = false, isClosed, autoId, onChange, onDismiss }: PeopleProps) {
  const options = useMemo(
    () =>
      offered
        .map((person) => ({
          id: person.weid,
          displayName: nameOfPerson(person),
          secondaryText: person.employeeId,
          disabled: areFixed && chosen.includes(person.weid),
        }))
        .sort((one, other) => one.displayName.localeCompare(other.displayName)),
    [offered, chosen, areFixed],
  );
  const value = options.filter(({ id }) => chosen.includes(id));
  /** Of two people of one name the wrong one would be taken out. */
  const shared = useMemo(() => countBy(options, ({ displayName }) => displayName), [options]);
  return (
    <>
      {value.length > 0 && (
        <div className="documents-chosen">
          {value.map(({ id, displayName, secondaryText }) => (
            <QelCapsule
              key={id}
              text={secondaryText && shared[displayName]! > 1 ? `${displayName} ${secondaryText}` : displayName}
              autoId={`${autoId}.capsules`}
              onDismiss={onDismiss(id)}
            />
          ))}
        </div>
      )}
      <QelOptionSelector
        multiple
        header="documents.sharing.people"
        options={options}
        value={value}
        disabled={isClosed}
        autoId={`${autoId}.individualsSelector`}
        launcher={<Add text="documents.sharing.people" disabled={isClosed} autoId={`${autoId}.individualsSelector.individuals.link`} />}
        onApply={(selection) => onChange(selection.map(({ id }) => `${id}`))}
      />
    </>
  );
}

const Add = (button: { text: Key; disabled?: boolean; autoId: string }) => <QelButton {...button} size="small" icon="cross-plus" />;
