import './forms.css';
import { dayOf } from '@vandrel/core/day';
import { initials } from '@vandrel/core/person-name';
import { textMatcher } from '@vandrel/core/search-text';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { Marked } from '@vandrel/framework/kit/marked';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { Selector } from '@vandrel/framework/kit/selector';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { isOverdue } from '../activity/activity';
import { NotificationCard } from '../activity/notification-card';
import { nameOfReader } from '../activity/reached-people';
import {
  LimitedAccessHint,
  NobodyReached,
  ReachedPeopleDrawerFrame,
} from '../activity/reached-people-drawer-frame';
import { RemindButton } from '../activity/remind-button';
import { dayIn } from '../data/days';
import type { SharedIndividual } from '../data/records';
import { nameOfPerson } from '../sharing/recipients-setting';
import type { Key } from '../texts/en';
import { secondSignerOf, signersMessageArea, TwoSignerActivity } from './two-signer-activity';

const prefix = 'vandrel.app.docmanagement.dualSignDocumentActivityDrawer';

/**
 * Shows who has signed a form with two signers, who has to sign next, and which copies have no
 * second signer yet.
 */
export function SignersDrawer() {
  const signers = useController(() => new TwoSignerActivity());
  return (
    <ReachedPeopleDrawerFrame
      title="documents.activity.title"
      reachedPeople={signers.reachedPeople}
      autoId={prefix}
    >
      {(people) =>
        people.length > 0 ? (
          <SigningProgress signers={signers} />
        ) : (
          <NobodyReached autoId={`${prefix}.empty`} />
        )
      }
    </ReachedPeopleDrawerFrame>
  );
}

const SigningProgress = observer(function SigningProgress({
  signers,
}: {
  signers: TwoSignerActivity;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const {
    counts,
    firstSigners,
    secondSignerGroups,
    readersDone,
    unassignedCount,
    search,
    reminder,
    waitingCount,
  } = signers;
  return (
    <>
      <KeyFigures>
        <KeyFigure label="documents.signers.first">{counts.first ?? 0}</KeyFigure>
        <KeyFigure label="documents.signers.second">{counts.second ?? 0}</KeyFigure>
        <KeyFigure label="documents.signers.done">{counts.done ?? 0}</KeyFigure>
      </KeyFigures>
      <LimitedAccessHint autoId={`${prefix}.restrictedView.label`} />
      <QelMessages id={signersMessageArea} />
      {unassignedCount > 0 && (
        <QelAlert
          status="WARNING"
          header={text('documents.signers.unassigned', unassignedCount)}
          text="documents.signers.unassignedText"
          autoId={`${prefix}.unassigned`}
        />
      )}
      {reminder.isOffered && waitingCount > 0 && (
        <QelAlert
          status="INFORMATION"
          header="documents.activity.nudge"
          text={`documents.activity.${waitingCount === 1 ? 'nudgeOne' : 'nudge'}.E_SIGNATURE`}
          args={[waitingCount]}
        >
          <QelButton
            size="small"
            text="documents.activity.remindAll"
            disabled={!reminder.canRemindAll}
            loading={reminder.isOnItsWay()}
            autoId={`${prefix}.remindAll`}
            onClick={() => void reminder.remind()}
          />
        </QelAlert>
      )}
      <NotificationCard reminding={reminder} autoId={`${prefix}.overrideNotificationsCard`} />
      <ZrtInputContainer>
        <input
          type="search"
          aria-label={text('documents.activity.search')}
          placeholder={text('documents.activity.search')}
          value={search}
          onChange={({ target }) => signers.searchFor(target.value)}
        />
      </ZrtInputContainer>
      {signers.isNobodyFound && <QelEmptyStateMessage title="qel.core.selector.notFound" />}
      {secondSignerGroups.length > 0 && (
        <section data-vndlautoid={`${prefix}.signerTwoTable`}>
          <h3>{text('documents.signers.second')}</h3>
          {secondSignerGroups.map(({ signer, readers }) => (
            <div key={signer?.weid ?? ''} className="forms-signers">
              <div className="forms-signer">
                {signer ? (
                  <Signer person={signer} search={search} />
                ) : (
                  <strong>{text('documents.signers.nobody')}</strong>
                )}
                {signer && reminder.isOffered && (
                  <RemindButton reminder={reminder} person={signer} signerOrder={2} />
                )}
              </div>
              <Readers signers={signers} readers={readers} />
            </div>
          ))}
        </section>
      )}
      {firstSigners.length > 0 && (
        <section data-vndlautoid={`${prefix}.signerOneTable`}>
          <h3>{text('documents.signers.first')}</h3>
          <Readers signers={signers} readers={firstSigners} isWaiting />
        </section>
      )}
      {readersDone.length > 0 && (
        <section data-vndlautoid={`${prefix}.completedTable`}>
          <h3>{text('documents.signers.done')}</h3>
          <QelCardList>
            {readersDone.map((person) => {
              const secondSigner = secondSignerOf(person)!;
              const day = dates.day(dayOf(secondSigner.ackDate));
              return (
                <QelRow key={person.weid}>
                  <Signer person={person} search={search}>
                    {text('documents.signers.signedBy', day, nameOfReader(secondSigner))}
                  </Signer>
                </QelRow>
              );
            })}
          </QelCardList>
        </section>
      )}
    </>
  );
});

interface SignerProps {
  person: SharedIndividual;
  search: string;
  children?: ReactNode;
}

/**
 * Shows a person with their employee number, as names aren't unique, and when they signed or have
 * to sign.
 */
function Signer({ person, search, children }: SignerProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { weid, givenName, familyName, employeeId, photoId, ackDate } = person;
  const due = ackDate ? undefined : dayIn(person.ackDueDate);
  const isLate = due !== undefined && isOverdue(person);
  const details = [
    employeeId && `${text('documents.activity.id')} ${employeeId}`,
    ackDate && text('documents.status.signed', dates.day(dayOf(ackDate))),
    due && !isLate && text('documents.status.due', dates.day(due)),
  ].filter(Boolean);
  return (
    <>
      <QelAvatar
        size="small"
        imageId={photoId}
        avatarKey={weid}
        initials={initials(givenName, familyName).toUpperCase()}
      />
      <span className="forms-reader">
        <Marked text={nameOfReader(person)} sought={search} />
        {details.length > 0 && <small>{details.join(' · ')}</small>}
        {isLate && (
          <QelStatusIndicator
            statusType="ERROR"
            text={text('documents.status.overdue', dates.day(due))}
          />
        )}
        {children && <small>{children}</small>}
      </span>
    </>
  );
}

const Readers = observer(function Readers({
  signers,
  readers,
  isWaiting,
}: {
  signers: TwoSignerActivity;
  readers: readonly SharedIndividual[];
  isWaiting?: boolean;
}) {
  const text = useText<Key>();
  const { search, reminder, mayChoose } = signers;
  return (
    <QelCardList>
      {readers.map((person) => {
        const second = secondSignerOf(person);
        const secondText = second
          ? text('documents.signers.by', nameOfReader(second))
          : text('documents.signers.nobody');
        return (
          <QelRow key={person.weid} isFaulty={!second}>
            <Signer person={person} search={search}>
              {isWaiting && secondText}
            </Signer>
            {mayChoose && <SecondSigner signers={signers} reader={person} />}
            {reminder.isOffered && isWaiting && (
              <RemindButton reminder={reminder} person={person} signerOrder={1} />
            )}
          </QelRow>
        );
      })}
    </QelCardList>
  );
});

/** With this many people or more, the user has to search before any of them are shown. */
const tooMany = 500;

const SecondSigner = observer(function SecondSigner({
  signers,
  reader,
}: {
  signers: TwoSignerActivity;
  reader: SharedIndividual;
}) {
  const text = useText<Key>();
  const { recipients, choosing } = signers;
  const second = secondSignerOf(reader);
  const [search, setSearch] = useState('');
  const id = `${prefix}.secondSigner`;
  const options = (recipients.value?.individuals ?? [])
    .filter(({ weid }) => weid !== reader.weid)
    .map((person) => ({
      id: person.weid,
      displayName: nameOfPerson(person),
      secondaryText: person.employeeId,
    }));
  const mustSearch = options.length >= tooMany;
  const isFound = textMatcher(search);
  const found = mustSearch
    ? options.filter((one) => isFound(`${one.displayName} ${one.secondaryText ?? ''}`))
    : options;
  return (
    <Selector
      header="documents.signers.choose"
      options={found.length < tooMany ? found : []}
      value={options.filter(({ id }) => id === second?.weid)}
      textOf={({ displayName }) => `${displayName}`}
      isComplete={!mustSearch}
      search={mustSearch ? { onSearch: setSearch } : undefined}
      empty={
        found.length >= tooMany ? (
          <QelEmptyStateMessage
            icon="search_people"
            title="documents.signers.tooMany"
            description="documents.signers.tooManyText"
            autoId={`${id}.tooMany`}
            partIds={{ icon: 'icon', title: 'title', subtitle: 'description' }}
          />
        ) : undefined
      }
      loading={recipients.state === 'loading'}
      autoId={id}
      launcher={
        <QelButton
          size="small"
          kind={second ? 'tertiary' : 'secondary'}
          loading={choosing.isRunningFor(reader)}
          waiting={choosing.isRunning}
        >
          {text(second ? 'documents.signers.change' : 'documents.signers.choose')}{' '}
          <span className="sr-only">{text('documents.signers.for', nameOfReader(reader))}</span>
        </QelButton>
      }
      onApply={([person]) => person && void choosing.run(reader, `${person.id}`)}
    />
  );
});
