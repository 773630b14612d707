import './notes.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { textMatcher } from '@vandrel/core/search-text';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { isWebAddress } from '@vandrel/framework/open-outside';
import { isStaff } from '@vandrel/framework/runtime-config';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import type { NoteAdministrator } from '../data/notes';
import { noteFormAnalytics } from './analytics';
import { FileField } from './file-field';
import { isNewFile } from './files';
import { NoteController } from './note-controller';
import type { NoteForm } from './note-form';
import { isOwn } from './notes-service';
import { TagField } from './tags';
import type { Key } from './texts/en';

const hrLog = 'vandrel.app.humanresources.hrLog';

export const NoteDrawer = observer(function NoteDrawer() {
  const controller = useController(() => new NoteController());
  const { edit } = controller;
  const { subject, logId } = edit.context ?? {};
  const isEmployee = subject !== undefined && isOwn(subject);
  return (
    <EditDrawerFrame
      edit={edit}
      title={logId ? 'notes.edit' : 'notes.new'}
      subtitle={subject?.personName}
      canSave={edit.context && controller.maySave}
    >
      {(form) =>
        isEmployee ? (
          <EmployeeFields controller={controller} form={form} />
        ) : (
          <Fields controller={controller} form={form} />
        )
      }
    </EditDrawerFrame>
  );
});

interface PartProps {
  controller: NoteController;
  form: NoteForm;
}

/** Shows the form only to employees whose supervisor can read the note. */
const EmployeeFields = observer(function EmployeeFields({ controller, form }: PartProps) {
  return (
    <QelLoad load={controller.worker} autoId="get-log-error">
      {(worker) => {
        if (!worker)
          return (
            <QelEmptyStateMessage
              icon="ico_document_list"
              title={`${hrLog}.youCannotAddNotesInThisCompany`}
            />
          );
        if (worker.supervisor?.user?.userId) return <Fields controller={controller} form={form} />;
        return (
          <div className="notes-form">
            <QelAlert
              status="WARNING"
              header="notes.noSupervisor.title"
              text="notes.noSupervisor.text"
            />
          </div>
        );
      }}
    </QelLoad>
  );
});

const Fields = observer(function Fields({ controller, form }: PartProps) {
  const text = useText<Key>();
  const { edit, subject, scheduler, worker } = controller;
  const { givenName, familyName } = worker.value?.supervisor?.user ?? {};
  const supervisor = standardFormatName(givenName, familyName);
  const meetingUrl = form.meetingUrl.trim();
  return (
    <div className="notes-form">
      {isStaff() && <QelAlert status="INFORMATION" text="notes.staff" />}
      <QelField
        {...edit.field('title')}
        label="notes.noteTitle"
        required
        error="notes.titleMissing"
      />
      <QelField
        {...edit.field('text')}
        rows={8}
        label="notes.text"
        required
        error="notes.textMissing"
      />
      <TagField {...edit.field('tags')} onTick={controller.tick} />
      {isOwn(subject) ? (
        <p className="notes-hint">
          {supervisor ? text('notes.toNamedSupervisor', supervisor) : text('notes.toSupervisor')}
        </p>
      ) : (
        <Visibility controller={controller} form={form} />
      )}
      <FileField
        value={form.file}
        onAdd={controller.chooseFile}
        onRemove={controller.removeFile}
        onDownload={form.file && !isNewFile(form.file) ? controller.download : undefined}
      />
      <QelField
        {...edit.field('meetingUrl')}
        label="notes.meetingLink"
        error="notes.meetingLinkWrong"
        isWrong={meetingUrl !== '' && !isWebAddress(meetingUrl)}
      >
        {(control) => (
          <input
            {...control}
            inputMode="url"
            placeholder={text(`${hrLog}.cronofy.cronofyLinkOrOtherMeetingInvitations`)}
          />
        )}
      </QelField>
      {scheduler && <Scheduler controller={controller} />}
    </div>
  );
});

const nameOf = ({
  userId,
  searchDisplayName = userId,
  displayName = searchDisplayName,
}: NoteAdministrator) => displayName;

const Visibility = observer(function Visibility({ controller, form }: PartProps) {
  const text = useText<Key>();
  const { edit, subject, administrators, formShown } = controller;
  /** The text with which the user searches the administrators. */
  const searchText = useRef('');
  const readerFields = (allAdministrators: readonly NoteAdministrator[]) => {
    const options = allAdministrators.map((one) => ({ id: one.userId, displayName: nameOf(one) }));
    const chosenReaders = options.filter(({ id }) => form.readers.includes(id));
    const foundCount = () => {
      const matches = textMatcher(searchText.current);
      return options.filter(({ displayName }) => matches(displayName)).length;
    };
    const search = (typed: string) => {
      const isFirstInput = searchText.current === '' && typed !== '';
      searchText.current = typed;
      if (isFirstInput)
        noteFormAnalytics.searchPeople(formShown, options.length, foundCount(), typed);
    };
    return (
      // Catches the input of the search field in the open list, because input events bubble.
      <div
        className="notes-choices"
        onInput={({ target }) => search((target as HTMLInputElement).value)}
      >
        <QelOptionSelector
          multiple
          header={`${hrLog}.individualAdmins`}
          options={options}
          value={chosenReaders}
          launcher={<QelButton size="small" icon="cross-plus" text={`${hrLog}.individualAdmins`} />}
          onOpen={() => {
            searchText.current = '';
            noteFormAnalytics.openPeople(formShown);
          }}
          onApply={(now) => {
            noteFormAnalytics.choosePeople(formShown, now.length);
            edit.change({ readers: now.map(({ id }) => String(id)) });
          }}
          onCancel={() =>
            noteFormAnalytics.cancelPeople(formShown, foundCount(), searchText.current)
          }
        />
        {chosenReaders.map(({ id, displayName }) => (
          <QelCapsule
            key={id}
            text={displayName}
            onDismiss={() => edit.change({ readers: form.readers.filter((one) => one !== id) })}
          />
        ))}
      </div>
    );
  };
  return (
    <fieldset className="notes-group">
      <legend>{text('notes.visibility')}</legend>
      <p className="notes-hint">{text(`${hrLog}.visibility.warning`)}</p>
      <QelCheck
        name="isShared"
        label={text('notes.shareWith', subject.workerFirstName ?? text('notes.them'))}
        value={form.isShared}
        onChange={controller.share}
      />
      <QelLoad load={administrators} header="notes.administratorsFailed">
        {(all) => all.length > 0 && readerFields(all)}
      </QelLoad>
    </fieldset>
  );
});

const card = 'vandrel.app.humanresources.hlCronofyCard';

/**
 * Opens an outside service that plans meetings. The link to the meeting belongs in the field above.
 */
function Scheduler({ controller }: { controller: NoteController }) {
  const text = useText<Key>();
  return (
    <section className="notes-scheduler" aria-label={text(`${hrLog}.cronofy.scheduler`)}>
      <div data-vndlautoid={`${card}.header`}>
        <strong>{text(`${hrLog}.cronofy.scheduler`)}</strong>
        <small data-vndlautoid={`${card}.header.cronofy.text`}>
          {text(`${hrLog}.cronofy.poweredBy`)}
        </small>
        <p className="notes-hint" data-vndlautoid={`${card}.subHeader`}>
          {text(`${hrLog}.cronofy.sendMeetingRequestLinks`)}
        </p>
      </div>
      <QelButton
        size="small"
        icon="linkout"
        text={`${hrLog}.cronofy.createMeeting`}
        autoId={`${card}.action.link`}
        onClick={controller.schedule}
      />
    </section>
  );
}
