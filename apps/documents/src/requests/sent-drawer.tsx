import '../parts/drawer.css';
import '../activity/activity.css';
import { initials } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelLoad } from '@vandrel/framework/kit/load';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { nameOfReader } from '../activity/activity';
import { dayWhen } from '../data/days';
import { nameOf } from '../data/name';
import type { SharedIndividual } from '../data/records';
import { DocumentUnavailable } from '../parts/document-unavailable';
import type { Key } from '../texts/en';
import { Sent } from './sent';

const autoId = 'vandrel.app.docmanagement.companyDocumentRequestActivityDrawer';

/** Who has sent what many people were asked for. Whoever is pressed shows their documents, with this one among them. */
export const SentDrawer = observer(function SentDrawer() {
  const text = useText<Key>();
  const sent = useController(() => new Sent());
  const { drawer, people, isGone } = sent;
  const { document, shelf } = drawer.context ?? {};
  const open = ({ weid }: SharedIndividual) =>
    drawer.open('vandrel.app.docmanagement.drawers.peopleDocumentsListDrawer', { ssoCaid: shelf!.caid, weid });
  return (
    <DrawerFrame title={text('documents.request.who')} subtitle={document && nameOf(document)}>
      <div className="documents-drawer documents-activity">
        {isGone ? (
          <DocumentUnavailable onContinue={() => void drawer.goBack()} />
        ) : (
          <QelLoad load={people} header="documents.activity.notLoaded" autoId={`${autoId}.error`}>
            {(all) => <People people={all} onOpen={(person) => void open(person)} />}
          </QelLoad>
        )}
      </div>
    </DrawerFrame>
  );
});

interface PeopleProps {
  people: readonly SharedIndividual[];
  onOpen(person: SharedIndividual): void;
}

function People({ people, onOpen }: PeopleProps) {
  const text = useText<Key>();
  const found = useController(() =>
    list<SharedIndividual>()({
      key: ({ weid }) => weid,
      load: async () => people,
      columns: {
        name: { text: 'documents.name', value: nameOfReader, search: true, sort: 'asc' },
        employeeId: { text: 'documents.activity.id', search: true, hidden: true },
      },
      sorted: 'name',
    }),
  );
  return (
    <section data-vndlautoid={`${autoId}.uploadedTable`}>
      <h3>{text('documents.activity.count', text('documents.request.came'), people.length)}</h3>
      <QelList
        list={found}
        label="documents.request.came"
        card={Person}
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
}

const Person = observer(function Person({ row }: { row: SharedIndividual }) {
  const text = useText<Key>();
  const dates = useDates();
  const { weid, givenName, familyName, employeeId, photoId, docModifiedDate } = row;
  return (
    <>
      <QelAvatar imageId={photoId} avatarKey={weid} initials={initials(givenName, familyName).toUpperCase()} />
      <div className="qel-list-main">
        <button type="button" className="qel-list-open">
          {nameOfReader(row)}
        </button>
        <p>
          {employeeId && (
            <span>
              {text('documents.activity.id')} {employeeId}
            </span>
          )}
          {docModifiedDate && <span>{text('documents.request.cameOn', dates.day(dayWhen(docModifiedDate)))}</span>}
        </p>
      </div>
    </>
  );
});
