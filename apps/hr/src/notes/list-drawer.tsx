import './notes.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelPersonBreadcrumb } from '@vandrel/framework/kit/person-breadcrumb';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useDeferredValue } from 'react';
import type { Note } from '../data/notes';
import { NoteListController } from './list-controller';
import { NoteCard } from './note-card';
import { NoteFilterButton } from './note-filter';
import { isFiltered, type NoNotesReason } from './notes-service';
import type { Key } from './texts/en';

const hrLog = 'vandrel.app.humanresources.hrLog';

export const NoteListDrawer = observer(function NoteListDrawer() {
  const text = useText<Key>();
  const list = useController(() => new NoteListController());
  const { drawer, load, isOwn, personName } = list;
  const mayList = typeof load.value !== 'string';
  return (
    <>
      <QelUnifiedHeader
        titleKey={isOwn ? 'notes.own' : 'notes.title'}
        breadcrumb={
          drawer.context?.displayBreadcrumb &&
          personName && (
            <QelPersonBreadcrumb drawerContext={drawer.context} personName={personName} />
          )
        }
        information={isOwn || drawer.context?.displayBreadcrumb ? undefined : personName}
      />
      <div className="qel-drawer-body notes-list">
        {mayList && (
          <div className="notes-tools">
            <NoteFilterButton list={list} />
            {!isOwn && list.mayPrint && (
              <QelButton
                kind="tertiary"
                size="small"
                icon="print-printer"
                text="notes.printSeveral"
                onClick={list.printSeveral}
              />
            )}
          </div>
        )}
        {list.isForReview && <QelAlert status="INFORMATION" text="notes.reviewPeriod" />}
        <QelLoad
          load={load}
          header="notes.failed"
          autoId="hl-note-list-error"
          skeleton={<QelSkeleton rows={6} />}
        >
          {(found) =>
            typeof found === 'string' || found.length === 0 ? (
              <Empty list={list} found={found} />
            ) : (
              <Notes list={list} found={found} />
            )
          }
        </QelLoad>
      </div>
      {mayList && (
        <div className="qel-drawer-actions">
          <p className="notes-hint">
            {!isOwn && text('vandrel.app.humanresources.hrlog.conversations.tooltip.text')}
          </p>
          <QelButton
            kind="primary"
            icon="cross-plus"
            text="notes.new"
            disabled={!list.isSubjectKnown}
            onClick={list.add}
          />
        </div>
      )}
    </>
  );
});

const shownAtOnce = 20;

const Notes = observer(function Notes({
  list,
  found,
}: {
  list: NoteListController;
  found: readonly Note[];
}) {
  const text = useText<Key>();
  const { subject, openMenu, optionsOf, openReplies } = list;
  // Renders the first notes at once. Hundreds of others follow without blocking the page.
  const drawn = useDeferredValue(found, found.slice(0, shownAtOnce));
  return (
    <>
      <p role="status" className="notes-hint">
        {found.length === 1 ? text('notes.count.one') : text('notes.count', found.length)}
      </p>
      <ul className="notes-cards">
        {drawn.map((note) => (
          <li key={note.id}>
            <NoteCard
              subject={subject}
              note={note}
              onMenu={openMenu}
              optionsOf={optionsOf}
              onReplies={openReplies}
            />
          </li>
        ))}
      </ul>
    </>
  );
});

const Empty = observer(function Empty({
  list,
  found,
}: {
  list: NoteListController;
  found: readonly Note[] | NoNotesReason;
}) {
  if (found === 'own')
    return (
      <QelEmptyStateMessage
        icon="ico_document_list"
        title={`${hrLog}.nothingToSeeHere`}
        description={`${hrLog}.switchToYourPersonalAccount`}
      />
    );
  if (found === 'elsewhere')
    return <QelEmptyStateMessage icon="ico_document_list" title={`${hrLog}.youDontHaveAnyNotes`} />;
  if (isFiltered(list.filter))
    return (
      <QelEmptyStateMessage
        icon="no-search-results"
        title={`${hrLog}.noResultsFound`}
        description={`${hrLog}.tryAdjustingYourFilter`}
      >
        <QelButton kind="tertiary" text="notes.removeFilters" onClick={list.removeFilters} />
      </QelEmptyStateMessage>
    );
  return (
    <QelEmptyStateMessage
      icon="ico_document_list"
      title={`${hrLog}.noNotesAddedYet`}
      description={
        list.isOwn ? `${hrLog}.addANoteDescription.employee` : `${hrLog}.addANoteDescription`
      }
    />
  );
});
