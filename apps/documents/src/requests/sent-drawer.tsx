import { dayOf } from '@vandrel/core/day';
import { initials } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { Marked } from '@vandrel/framework/kit/marked';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { nameOfReader, ReachedPeople } from '../activity/reached-people';
import { ReachedPeopleDrawerFrame } from '../activity/reached-people-drawer-frame';
import type { SharedIndividual } from '../data/records';
import { readersOf } from '../data/sharing-service';
import type { Key } from '../texts/en';

const autoId = 'vandrel.app.docmanagement.companyDocumentRequestActivityDrawer';

/**
 * Lists the people who have sent the document that many were asked for. A click on a person opens
 * their documents, which include this one.
 */
export function SentDrawer() {
  const reachedPeople = useController(() => new ReachedPeople(sendersOf));
  return (
    <ReachedPeopleDrawerFrame
      title="documents.request.who"
      reachedPeople={reachedPeople}
      autoId={autoId}
    >
      {(people) => <People people={people} onOpen={reachedPeople.openDocuments} />}
    </ReachedPeopleDrawerFrame>
  );
}

const sendersOf: typeof readersOf = async (caid, document) => {
  const readers = await readersOf(caid, document);
  return readers.filter(({ isReqPending }) => !isReqPending);
};

interface PeopleProps {
  people: readonly SharedIndividual[];
  onOpen(person: SharedIndividual): void;
}

const People = observer(function People({ people, onOpen }: PeopleProps) {
  const text = useText<Key>();
  const found = useController(() =>
    list<SharedIndividual>()({
      key: ({ weid }) => weid,
      load: async () => people,
      columns: {
        name: { text: 'documents.name', value: nameOfReader, search: true, sort: 'asc' },
        employeeId: { text: 'documents.activity.id', search: true, hidden: true },
      },
      sortedBy: 'name',
    }),
  );
  return (
    <section data-vndlautoid={`${autoId}.uploadedTable`}>
      <h3>{text('documents.activity.count', text('documents.request.came'), people.length)}</h3>
      <QelList
        list={found}
        label="documents.request.came"
        narrowRow={(row) => <Person row={row} sought={found.search} />}
        onOpen={onOpen}
        empty={
          <QelEmptyStateMessage
            icon="cloud-arrow-up"
            title="documents.request.none"
            description="documents.request.noneText"
            autoId={`${autoId}.emptyTreatment`}
          />
        }
      />
    </section>
  );
});

const Person = observer(function Person({
  row,
  sought,
}: {
  row: SharedIndividual;
  sought: string;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { weid, givenName, familyName, employeeId, photoId, docModifiedDate } = row;
  return (
    <>
      <QelAvatar
        imageId={photoId}
        avatarKey={weid}
        initials={initials(givenName, familyName).toUpperCase()}
      />
      <div className="qel-list-main">
        <button type="button" className="qel-list-open">
          <Marked text={nameOfReader(row)} sought={sought} />
        </button>
        <p>
          {employeeId && (
            <span>
              {text('documents.activity.id')} <Marked text={employeeId} sought={sought} />
            </span>
          )}
          {docModifiedDate && (
            <span>{text('documents.request.cameOn', dates.day(dayOf(docModifiedDate)))}</span>
          )}
        </p>
      </div>
    </>
  );
});
