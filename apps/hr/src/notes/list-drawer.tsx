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
          {(notes) =>
            typeof notes === 'string' || notes.length === 0 ? (
              <NoNotes list={list} reason={typeof notes === 'string' ? notes : undefined} />
            ) : (
              <Notes list={list} notes={notes} />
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

const countAtOnce = 20;

const Notes = observer(function Notes({
  list,
  notes,
}: {
  list: NoteListController;
  notes: readonly Note[];
}) {
  const text = useText<Key>();
  const { subject, openMenu, optionsOf, openReplies } = list;
  // Renders the first notes at once. Hundreds of others follow without blocking the page.
  const renderedNotes = useDeferredValue(notes, notes.slice(0, countAtOnce));
  return (
    <>
      <p role="status" className="notes-hint">
        {notes.length === 1 ? text('notes.count.one') : text('notes.count', notes.length)}
      </p>
      <ul className="notes-cards">
        {renderedNotes.map((note) => (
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

const NoNotes = observer(function NoNotes({
  list,
  reason,
}: {
  list: NoteListController;
  reason: NoNotesReason | undefined;
}) {
  if (reason === 'own')
    return (
      <QelEmptyStateMessage
        icon="ico_document_list"
        title={`${hrLog}.nothingToSeeHere`}
        description={`${hrLog}.switchToYourPersonalAccount`}
      />
    );
  if (reason === 'elsewhere')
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
