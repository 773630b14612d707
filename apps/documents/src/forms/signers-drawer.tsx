import { nameOfPerson } from '../sharing/sharing-menu';
import '../activity/activity.css';
import '../parts/drawer.css';
import './forms.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelRow, QelRows } from '@vandrel/framework/kit/rows';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { nameOfReader } from '../activity/activity';
import { NotificationCard } from '../activity/notification-card';
import { nameOf } from '../data/name';
import type { SharedIndividual } from '../data/records';
import { DocumentUnavailable } from '../parts/document-unavailable';
import { Marked } from '../parts/marked';
import type { Key } from '../texts/en';
import { Signers, secondOf, signerErrors } from './signers';

const prefix = 'vandrel.app.docmanagement.dualSignDocumentActivityDrawer';

/** Who has signed a form that two people sign, who is next, and for whom nobody is named yet. */
export const SignersDrawer = observer(function SignersDrawer() {
  const text = useText<Key>();
  const signers = useController(() => new Signers());
  const { drawer, people } = signers;
  return (
    <DrawerFrame title={text('documents.activity.title')} subtitle={drawer.context && nameOf(drawer.context.document)}>
      <div className="documents-drawer documents-activity">
        {signers.isGone ? (
          <DocumentUnavailable onContinue={() => void drawer.goBack()} />
        ) : (
          <QelLoad load={people} header="documents.activity.notLoaded" autoId={`${prefix}.error`}>
            {(all) =>
              all.length > 0 ? (
                <Standing signers={signers} />
              ) : (
                <QelEmptyStateMessage icon="search_people" title="documents.activity.empty" description="documents.activity.emptyText" />
              )
            }
          </QelLoad>
        )}
      </div>
    </DrawerFrame>
  );
});

const Standing = observer(function Standing({ signers }: { signers: Signers }) {
  const text = useText<Key>();
  const { counts, first, second, done, unassigned, search, mayRemind, reminding, left } = signers;
  return (
    <>
      <KeyFigures>
        <KeyFigure label="documents.signers.first">{counts.first ?? 0}</KeyFigure>
        <KeyFigure label="documents.signers.second">{counts.second ?? 0}</KeyFigure>
        <KeyFigure label="documents.signers.done">{counts.done ?? 0}</KeyFigure>
      </KeyFigures>
      <QelMessages id={signerErrors} />
      {unassigned > 0 && (
        <QelAlert
          status="WARNING"
          header={text('documents.signers.unassigned', unassigned)}
          text="documents.signers.unassignedText"
          autoId={`${prefix}.unassigned`}
        />
      )}
      {mayRemind && left > 0 && (
        <QelAlert
          status="INFORMATION"
          header="documents.activity.nudge"
          text={`documents.activity.${left === 1 ? 'nudgeOne' : 'nudge'}.E_SIGNATURE`}
          args={[left]}
        >
          <QelButton
            size="small"
            text="documents.activity.remindAll"
            disabled={!signers.canRemindAll}
            loading={reminding.isOnFor(undefined)}
            autoId={`${prefix}.remindAll`}
            onClick={() => void reminding.run()}
          />
        </QelAlert>
      )}
      {signers.mayChooseNotification && (
        <NotificationCard
          value={signers.notification}
          isClosed={signers.isReminded() || reminding.isOnFor(undefined)}
          autoId={`${prefix}.overrideNotificationsCard`}
          onChange={signers.chooseNotification}
        />
      )}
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
      {second.length > 0 && (
        <section data-vndlautoid={`${prefix}.signerTwoTable`}>
          <h3>{text('documents.signers.second')}</h3>
          {second.map(({ signer, readers }) => (
            <div key={signer?.weid ?? ''} className="forms-signers">
              <div className="forms-signer">
                <strong>{signer ? <Marked text={nameOfReader(signer)} words={[search]} /> : text('documents.signers.nobody')}</strong>
                {signer && mayRemind && <Remind signers={signers} person={signer} order={2} />}
              </div>
              <Readers signers={signers} readers={readers} />
            </div>
          ))}
        </section>
      )}
      {first.length > 0 && (
        <section data-vndlautoid={`${prefix}.signerOneTable`}>
          <h3>{text('documents.signers.first')}</h3>
          <Readers signers={signers} readers={first} isWaiting />
        </section>
      )}
      {done.length > 0 && (
        <section data-vndlautoid={`${prefix}.completedTable`}>
          <h3>{text('documents.signers.done')}</h3>
          <QelRows>
            {done.map((person) => (
              <QelRow key={person.weid}>
                <Marked text={nameOfReader(person)} words={[search]} />
              </QelRow>
            ))}
          </QelRows>
        </section>
      )}
    </>
  );
});

const Readers = observer(function Readers({
  signers,
  readers,
  isWaiting,
}: {
  signers: Signers;
  readers: readonly SharedIndividual[];
  isWaiting?: boolean;
}) {
  const text = useText<Key>();
  const { search, mayRemind } = signers;
  return (
    <QelRows>
      {readers.map((person) => {
        const second = secondOf(person);
        return (
          <QelRow key={person.weid} isFaulty={!second}>
            <span className="forms-reader">
              <Marked text={nameOfReader(person)} words={[search]} />
              {isWaiting && <small>{second ? text('documents.signers.by', nameOfReader(second)) : text('documents.signers.nobody')}</small>}
            </span>
            {mayRemind && <SecondSigner signers={signers} reader={person} />}
            {mayRemind && isWaiting && <Remind signers={signers} person={person} order={1} />}
          </QelRow>
        );
      })}
    </QelRows>
  );
});

const Remind = observer(function Remind({ signers, person, order }: { signers: Signers; person: SharedIndividual; order: 1 | 2 }) {
  const text = useText<Key>();
  return (
    <QelButton
      size="small"
      disabled={signers.isReminded(person.weid, order)}
      loading={signers.reminding.isOnFor(person.weid, order)}
      onClick={() => void signers.reminding.run(person.weid, order)}
    >
      {text('documents.activity.remind')} <span className="sr-only">{nameOfReader(person)}</span>
    </QelButton>
  );
});

const SecondSigner = observer(function SecondSigner({ signers, reader }: { signers: Signers; reader: SharedIndividual }) {
  const text = useText<Key>();
  const { recipients, choosing } = signers;
  const second = secondOf(reader);
  const options = (recipients.value?.individuals ?? [])
    .filter(({ weid }) => weid !== reader.weid)
    .map((person) => ({ id: person.weid, displayName: nameOfPerson(person), secondaryText: person.employeeId }));
  return (
    <QelOptionSelector
      header="documents.signers.choose"
      options={options}
      value={options.filter(({ id }) => id === second?.weid)}
      loading={recipients.state === 'loading'}
      launcher={
        <QelButton size="small" kind={second ? 'tertiary' : 'secondary'} loading={choosing.isOnFor(reader)}>
          {text(second ? 'documents.signers.change' : 'documents.signers.choose')}{' '}
          <span className="sr-only">{text('documents.signers.for', nameOfReader(reader))}</span>
        </QelButton>
      }
      onApply={([person]) => person && void choosing.run(reader, `${person.id}`)}
    />
  );
});
