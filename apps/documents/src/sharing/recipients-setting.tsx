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
import { type Sharing, sharedWithNobody } from './sharing';

/** The types of groups, in the order in which they are shown. */
const groupTypes = [
  'locations',
  'positions',
  'workerTypes',
  'employmentTypes',
] as const satisfies readonly GroupType[];

export interface RecipientsSettingProps {
  recipients: Load<CommonShareData, any>;
  value: Sharing;
  /**
   * The saved readers. Users who only have access to some employees can't remove these groups, as
   * others would lose the document.
   */
  savedValue?: Sharing;
  canReachEverybody: boolean;
  isReadOnly?: boolean;
  /** True if only groups can be chosen. */
  hidesPeople?: boolean;
  /**
   * True if new employees may get the document. A tip then explains that groups also include people
   * who join later.
   */
  isForNewWorkers?: boolean;
  autoId: string;
  onChange(value: Sharing): void;
}

/** Lets the user choose the readers: everyone, groups, or people by name. */
export function RecipientsSetting({
  recipients,
  isReadOnly,
  autoId,
  ...props
}: RecipientsSettingProps) {
  return (
    <Setting title="documents.sharing.title" isReadOnly={isReadOnly} autoId={`${autoId}.share`}>
      <QelLoad load={recipients} header="documents.sharing.notLoaded">
        {(loaded) => (
          <RecipientsFields
            {...props}
            recipients={loaded}
            isReadOnly={isReadOnly}
            autoId={`${autoId}.share`}
          />
        )}
      </QelLoad>
    </Setting>
  );
}

interface RecipientsProps extends Omit<RecipientsSettingProps, 'recipients'> {
  recipients: CommonShareData;
}

/** The fields of `RecipientsSetting`, when the groups and people are loaded. */
export function RecipientsFields({
  recipients,
  value,
  savedValue = sharedWithNobody,
  canReachEverybody,
  isReadOnly,
  hidesPeople,
  isForNewWorkers,
  autoId,
  onChange,
}: RecipientsProps) {
  const { everyoneGroupId, groupIds, weids } = value;
  /** The groups that were selected before the user chose "everyone". */
  const previousGroupIds = useRef(savedValue.groupIds);
  const isKept = (id: string) => !canReachEverybody && savedValue.groupIds.includes(id);
  const change = (next: Partial<Sharing>) => onChange({ ...value, ...next });
  const removerOfGroup = (id: string) =>
    isReadOnly || isKept(id) ? undefined : () => change({ groupIds: without(groupIds, id) });
  const removerOfPerson = (weid: string) =>
    isReadOnly ? undefined : () => change({ weids: without(weids, weid) });
  return (
    <>
      <Tick
        text="documents.sharing.everyone"
        value={everyoneGroupId !== undefined}
        disabledReason={!canReachEverybody && 'documents.sharing.onlySome'}
        autoId={`${autoId}.option.all`}
        // If the user clears "everyone" again, the previous groups come back.
        onChange={(isForEveryone) => {
          if (isForEveryone) {
            previousGroupIds.current = groupIds;
            change({ everyoneGroupId: recipients.shareAllId, groupIds: [] });
          } else change({ everyoneGroupId: undefined, groupIds: previousGroupIds.current });
        }}
      />
      {!everyoneGroupId && (
        <Groups
          offered={recipients.groups}
          chosenIds={groupIds}
          isKept={isKept}
          isReadOnly={isReadOnly}
          hasTip={isForNewWorkers}
          autoId={autoId}
          onChange={(chosen) => change({ groupIds: chosen })}
          removerOf={removerOfGroup}
        />
      )}
      {!hidesPeople && (
        <PeopleSelector
          areFixed
          offered={recipients.individuals}
          chosenIds={weids}
          isReadOnly={isReadOnly}
          autoId={autoId}
          onChange={(chosen) => change({ weids: chosen })}
          removerOf={removerOfPerson}
        />
      )}
    </>
  );
}

interface ChosenProps<Offered> {
  offered: Offered;
  chosenIds: readonly string[];
  isReadOnly?: boolean;
  autoId: string;
  onChange(chosen: readonly string[]): void;
  /** Returns the function that removes an entry, or undefined if it can't be removed. */
  removerOf(id: string): (() => void) | undefined;
}

interface GroupsProps extends ChosenProps<CommonShareData['groups']> {
  hasTip?: boolean;
  isKept(id: string): boolean;
}

function Groups({
  offered,
  chosenIds,
  isKept,
  isReadOnly,
  hasTip,
  autoId,
  onChange,
  removerOf,
}: GroupsProps) {
  const text = useText<Key>();
  const options = groupTypes.flatMap((type) => {
    const children = (offered[type] ?? []).map(({ id, displayName = id }) => ({
      id,
      displayName,
      disabled: isKept(id),
    }));
    return children.length > 0
      ? [{ id: type, displayName: text(`documents.sharing.${type}`), selectable: false, children }]
      : [];
  });
  const allGroups = options.flatMap(({ children }) => children);
  const isChosen = ({ id }: { id: string }) => chosenIds.includes(id);
  // Selected groups that the user can't choose stay selected.
  const others = difference(
    chosenIds,
    allGroups.map(({ id }) => id),
  );
  const selector = (
    <QelOptionSelector
      multiple
      all
      header="documents.sharing.groups"
      options={options}
      value={allGroups.filter(isChosen)}
      disabled={isReadOnly}
      autoId={`${autoId}.groupsFlyout`}
      launcher={
        <AddRecipientsButton
          text="documents.sharing.groups"
          disabled={isReadOnly}
          autoId={`${autoId}.chooseEmploymentDetails`}
        />
      }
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
              <QelCapsule
                key={id}
                text={name}
                autoId={`${autoId}.capsules`}
                onDismiss={removerOf(id)}
              />
            ))}
          </div>
        ))}
      {others.length > 0 && (
        <div className="documents-chosen">
          <span>{text('documents.sharing.others')}</span>
          {others.map((id) => (
            <QelCapsule
              key={id}
              text={
                offered.organizations?.find((group) => group.id === id)?.displayName ??
                'documents.sharing.unnamed'
              }
              autoId={`${autoId}.capsules`}
              onDismiss={removerOf(id)}
            />
          ))}
        </div>
      )}
      {hasTip ? (
        <Explained
          tip="documents.sharing.groups.tip"
          autoId={`${autoId}.chooseEmploymentDetailsTooltip`}
        >
          {selector}
        </Explained>
      ) : (
        selector
      )}
    </>
  );
}

export const nameOfPerson = ({ name, weid }: CompanyIndividual) =>
  lastNameFirst(name?.familyName, name?.givenName) || weid;

interface PeopleProps extends ChosenProps<readonly CompanyIndividual[]> {
  /**
   * True if selected people can't be cleared in the list. They are removed by the button next to
   * their names, where the user can see who it is.
   */
  areFixed?: boolean;
}

export function PeopleSelector({
  offered,
  chosenIds,
  areFixed = false,
  isReadOnly,
  autoId,
  onChange,
  removerOf,
}: PeopleProps) {
  const options = useMemo(
    () =>
      offered
        .map((person) => ({
          id: person.weid,
          displayName: nameOfPerson(person),
          secondaryText: person.employeeId,
          disabled: areFixed && chosenIds.includes(person.weid),
        }))
        .sort((one, other) => one.displayName.localeCompare(other.displayName)),
    [offered, chosenIds, areFixed],
  );
  const value = options.filter(({ id }) => chosenIds.includes(id));
  /**
   * How many people have the same name. Their employee numbers are shown then, so that the user
   * doesn't remove the wrong person.
   */
  const countsByName = useMemo(() => countBy(options, ({ displayName }) => displayName), [options]);
  return (
    <>
      {value.length > 0 && (
        <div className="documents-chosen">
          {value.map(({ id, displayName, secondaryText }) => (
            <QelCapsule
              key={id}
              text={
                secondaryText && countsByName[displayName]! > 1
                  ? `${displayName} ${secondaryText}`
                  : displayName
              }
              autoId={`${autoId}.capsules`}
              onDismiss={removerOf(id)}
            />
          ))}
        </div>
      )}
      <QelOptionSelector
        multiple
        header="documents.sharing.people"
        options={options}
        value={value}
        disabled={isReadOnly}
        autoId={`${autoId}.individualsSelector`}
        launcher={
          <AddRecipientsButton
            text="documents.sharing.people"
            disabled={isReadOnly}
            autoId={`${autoId}.individualsSelector.individuals.link`}
          />
        }
        onApply={(selection) => onChange(selection.map(({ id }) => `${id}`))}
      />
    </>
  );
}

const AddRecipientsButton = (button: { text: Key; disabled?: boolean; autoId: string }) => (
  <QelButton {...button} size="small" icon="cross-plus" />
);
