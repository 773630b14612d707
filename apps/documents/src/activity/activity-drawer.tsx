import { dayOf } from '@vandrel/core/day';
import { initials } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelList } from '@vandrel/framework/kit/list';
import { Marked } from '@vandrel/framework/kit/marked';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { dayIn } from '../data/days';
import type { DocumentAction, SharedIndividual } from '../data/records';
import type { Key } from '../texts/en';
import { Activity, activityMessageArea, isOverdue } from './activity';
import { NotificationCard } from './notification-card';
import { nameOfReader } from './reached-people';
import {
  LimitedAccessHint,
  NobodyReached,
  ReachedPeopleDrawerFrame,
} from './reached-people-drawer-frame';
import { RemindButton } from './remind-button';

const autoId = 'vandrel.app.docmanagement.documentActivityDrawer';
const idOf = (part: string) => `${autoId}.${part}`;

const signedTexts = {
  header: 'documents.activity.signed',
  withDate: 'documents.status.signed',
} as const;
const sharedTexts = {
  header: 'documents.activity.shared',
  withDate: 'documents.status.shared',
} as const;
/**
 * For each action: the header of the list of people who have done it, and the text with the date.
 */
const doneTexts: Record<DocumentAction, { header: Key; withDate: Key }> = {
  E_SIGNATURE: signedTexts,
  FILLABLE_ESIGN: signedTexts,
  ACKNOWLEDGE: {
    header: 'documents.activity.acknowledged',
    withDate: 'documents.status.acknowledged',
  },
  FILLABLE_FORM: {
    header: 'documents.activity.completed',
    withDate: 'documents.status.completed',
  },
  UPLOAD_REQUEST: sharedTexts,
  NONE: sharedTexts,
};

export function ActivityDrawer() {
  const activity = useController(() => new Activity());
  return (
    <ReachedPeopleDrawerFrame
      title="documents.activity.title"
      reachedPeople={activity.reachedPeople}
      autoId={autoId}
    >
      {(people) =>
        people.length > 0 ? (
          <Progress activity={activity} />
        ) : (
          <NobodyReached autoId={idOf('empty')} />
        )
      }
    </ReachedPeopleDrawerFrame>
  );
}

const Progress = observer(function Progress({ activity }: { activity: Activity }) {
  const text = useText<Key>();
  const { requiredAction, peopleToAct, peopleDone, overdueCount, search, reminder } = activity;
  const { header: doneHeader } = doneTexts[requiredAction];
  return (
    <>
      {requiredAction !== 'NONE' && (
        <KeyFigures>
          <KeyFigure label="documents.activity.waiting">{peopleToAct.length}</KeyFigure>
          <KeyFigure label={doneHeader}>{peopleDone.length}</KeyFigure>
          <KeyFigure
            label="documents.activity.overdue"
            isUrgent={overdueCount > 0}
            isMinor={overdueCount === 0}
          >
            {overdueCount}
          </KeyFigure>
        </KeyFigures>
      )}
      <LimitedAccessHint autoId={idOf('restrictedView.label')} />
      {reminder.isOffered && peopleToAct.length > 0 && <RemindAll activity={activity} />}
      <NotificationCard reminding={reminder} autoId={idOf('overrideNotificationsCard')} />
      <ZrtInputContainer>
        <input
          type="search"
          aria-label={text('documents.activity.search')}
          placeholder={text('documents.activity.search')}
          value={search}
          data-vndlautoid={idOf('search.searchBar')}
          onChange={({ target }) => activity.searchFor(target.value)}
        />
      </ZrtInputContainer>
      {peopleToAct.length > 0 && (
        <People
          activity={activity}
          part="peopleToAct"
          header="documents.activity.waiting"
          autoId={idOf('needsAttentionTable')}
        />
      )}
      {peopleDone.length > 0 && (
        <People
          activity={activity}
          part="peopleDone"
          header={doneHeader}
          autoId={idOf('sharedTable')}
        />
      )}
    </>
  );
});

const RemindAll = observer(function RemindAll({ activity }: { activity: Activity }) {
  const { requiredAction, peopleToAct, reminder } = activity;
  const action = requiredAction === 'FILLABLE_ESIGN' ? 'E_SIGNATURE' : requiredAction;
  const hasText = action !== 'NONE' && action !== 'UPLOAD_REQUEST';
  const prefix =
    peopleToAct.length === 1 ? 'documents.activity.nudgeOne' : 'documents.activity.nudge';
  return (
    <div>
      <QelMessages id={activityMessageArea} />
      <QelAlert
        status="INFORMATION"
        header="documents.activity.nudge"
        text={hasText ? `${prefix}.${action}` : undefined}
        args={[peopleToAct.length]}
        autoId={idOf('needsAttentionTable.remindAll')}
      >
        <QelButton
          size="small"
          text="documents.activity.remindAll"
          disabled={!reminder.canRemindAll}
          loading={reminder.isOnItsWay()}
          autoId={idOf('needsAttentionTable.remindAll.button')}
          onClick={() => void reminder.remind()}
        />
      </QelAlert>
    </div>
  );
});

interface PeopleProps {
  activity: Activity;
  part: 'peopleToAct' | 'peopleDone';
  header: Key;
  autoId: string;
}

const People = observer(function People({ activity, part, header, autoId: id }: PeopleProps) {
  const text = useText<Key>();
  const people = useController(() => peopleList(activity, part));
  const { reachedPeople, hasCopies } = activity;
  return (
    <section data-vndlautoid={id}>
      <h3>{text('documents.activity.count', text(header), activity[part].length)}</h3>
      <QelList
        list={people}
        label={header}
        narrowRow={(row) => <Person row={row} activity={activity} />}
        onOpen={part === 'peopleDone' && hasCopies ? reachedPeople.openDocuments : undefined}
        empty={<QelEmptyStateMessage title="qel.core.selector.notFound" />}
      />
    </section>
  );
});

/**
 * Returns the list of people who still have to act, or of those who are done. One search field
 * above filters both.
 */
function peopleList(activity: Activity, part: 'peopleToAct' | 'peopleDone') {
  const found = () => activity[part].filter(activity.matches);
  return list<SharedIndividual>()({
    key: ({ weid }) => weid,
    load: async () => found(),
    columns: { name: { text: 'documents.name', value: nameOfReader, sort: 'asc' } },
    sortedBy: 'name',
    onChange: (again) => reaction(found, again),
  });
}

const Person = observer(function Person({
  row,
  activity,
}: {
  row: SharedIndividual;
  activity: Activity;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { requiredAction, search, reminder, peopleToAct } = activity;
  const { weid, givenName, familyName, employeeId, photoId, ackDate, remindedOn } = row;
  const isWaiting = peopleToAct.includes(row);
  const name = <Marked text={nameOfReader(row)} sought={search} />;
  const due = isWaiting ? dayIn(row.ackDueDate) : undefined;
  const isLate = due !== undefined && isOverdue(row);
  const details = [
    ackDate && text(doneTexts[requiredAction].withDate, dates.day(dayOf(ackDate))),
    due && !isLate && text('documents.status.due', dates.day(due)),
    isWaiting &&
      remindedOn &&
      text('documents.activity.remindedOn', dates.moment(remindedOn, 'medium')),
  ].filter(Boolean);
  return (
    <>
      <QelAvatar
        imageId={photoId}
        avatarKey={weid}
        initials={initials(givenName, familyName).toUpperCase()}
      />
      <div className="qel-list-main">
        {!isWaiting && activity.hasCopies ? (
          <button type="button" className="qel-list-open">
            {name}
          </button>
        ) : (
          <strong>{name}</strong>
        )}
        <p>
          {employeeId && (
            <span>
              {text('documents.activity.id')} <Marked text={employeeId} sought={search} />
            </span>
          )}
          {isLate && (
            <QelStatusIndicator
              statusType="ERROR"
              text={text('documents.status.overdue', dates.day(due))}
            />
          )}
          {details.map((detail) => (
            <span key={detail as string}>{detail}</span>
          ))}
        </p>
      </div>
      {isWaiting && reminder.isOffered && <RemindButton reminder={reminder} person={row} />}
    </>
  );
});
