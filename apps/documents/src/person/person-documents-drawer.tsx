import '../parts/drawer.css';
import './person.css';
import { initials, lastNameFirst } from '@vandrel/core/person-name';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import type { DrawerBase } from '@vandrel/framework/drawer-base';
import { openDrawer, useDrawer } from '@vandrel/framework/drawers';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { DrawerHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { DocumentActions, follow } from '../actions/document-actions';
import { openContents } from '../actions/download';
import { isLink } from '../actions/links';
import { documentsAnalytics } from '../analytics';
import { actionOf, isSignature } from '../data/asked-action';
import { hasLightEdition } from '../data/codes';
import { nameOf } from '../data/name';
import type { DocumentRecord, PersonRecord, WorkerDocumentRecord } from '../data/records';
import { menuIdOf } from '../editing/document-menu';
import { Attention } from '../lists/attention';
import { ListContext, type ListInUse, RowMenu } from '../lists/cells';
import { DocumentList } from '../lists/document-list';
import { OpenRequests } from '../requests/open-requests';
import { RequestButtons } from '../requests/request-buttons';
import { saveSignatureReport } from '../signing/documents';
import type { Key } from '../texts/en';
import { errors, type Found, Papers, PersonDocuments, type PersonDocumentsContext } from './person-documents';
import { personReports } from './reports';

/** "Alvarez, Marisol", or what a contractor is called that is a company. */
function nameOfOwner({ companyContractor, companyName, firstName, middleName, lastName }: PersonRecord): string | undefined {
  return (companyContractor ? companyName : lastNameFirst(lastName, firstName, middleName)) || undefined;
}

/** As far as anybody knows. */
const hasAccount = ({ owner }: Found) => !owner || Boolean(owner.userId);

/** One of a company's people with their documents, and with what they are asked for. */
export const PersonDocumentsDrawer = observer(function PersonDocumentsDrawer() {
  const text = useText<Key>();
  const person = useController(() => new PersonDocuments());
  const { drawer, load } = person;
  const { id, target } = useDrawer()!;
  const { value: found } = load;
  const { owner, right } = found ?? {};
  const name = owner && nameOfOwner(owner);
  return (
    <>
      <DrawerHeader drawerId={id} target={target}>
        <div className="documents-owner">
          {owner && (
            <QelAvatar
              imageId={owner.photoId}
              avatarKey={found!.shelf.weid}
              initials={owner.companyContractor ? initials(name) : initials(owner.firstName, owner.lastName)}
              round={!owner.companyContractor}
            />
          )}
          <div>
            <h2>{name ?? text('documents.person.title')}</h2>
            {owner && <p>{text(owner.workerType === 'EMPLOYEE' ? 'documents.person.employee' : 'documents.person.contractor')}</p>}
          </div>
        </div>
      </DrawerHeader>
      <div className="qel-drawer-body">
        <div className="documents-drawer documents-person">
          <QelLoad load={load} skeleton={<QelSkeleton rows={8} />}>
            {(all) =>
              all.right.visible ? (
                <Documents key={`${all.shelf.caid} ${all.shelf.weid}`} found={all} name={name} />
              ) : (
                <QelEmptyStateMessage icon="lock-locked" title="documents.noRight.title" description="documents.noRight.text" />
              )
            }
          </QelLoad>
        </div>
      </div>
      {found && right?.isEnabled && <Foot drawer={drawer} found={found} name={name} />}
    </>
  );
});

interface FootProps {
  drawer: DrawerBase<PersonDocumentsContext>;
  found: Found;
  name?: string;
}

const autoId = 'vandrel.app.docmanagement.employeeDocumentsListDrawer.actionsbutton';

/** What can be added for them, and asked of them. */
function Foot({ drawer, found, name = '' }: FootProps) {
  const { shelf, owner } = found;
  const ask = () => drawer.open('vandrel.app.docmanagement.drawers.request.peopleDocument', { shelf, name, hasAccount: hasAccount(found) });
  const add = () =>
    drawer.open('vandrel.app.docmanagement.drawers.add.peopleDocument', { shelf, name, isCompany: owner?.companyContractor === true });
  return (
    <div className="qel-drawer-actions">
      <QelButton text="documents.person.ask" autoId={`${autoId}.button.request`} onClick={() => void ask()} />
      <QelButton kind="primary" text="documents.adding.title" autoId={`${autoId}.button.add`} onClick={() => void add()} />
    </div>
  );
}

const Documents = observer(function Documents({ found, name }: { found: Found; name?: string }) {
  const text = useText<Key>();
  const { shelf, owner, right } = found;
  const { company } = usePlace();
  const papers = useController(() => new Papers(shelf));
  const actions = useController(() => new DocumentActions(shelf, papers.others));
  const requests = useController(() => new OpenRequests(shelf, { name, hasAccount: hasAccount(found) }));
  const [reporting] = useState(
    () =>
      new Action((document: WorkerDocumentRecord) => {
        documentsAnalytics.signatureReport(document);
        return saveSignatureReport(shelf.caid, document);
      }),
  );
  const { attention, others } = papers;
  const isThere = !others.isNew;
  useEffect(() => {
    if (isThere) personReports.show(attention.total, others.total);
  }, [isThere, attention, others]);
  const { configurations: sold = [] } = company?.getClientPlatformGroup() ?? {};
  const isLight = hasLightEdition(sold);
  const open = (document: DocumentRecord) => {
    if (!papers.mayRead(document)) return;
    void (isLink(document) ? follow('PEOPLE', document) : openContents(shelf, document));
  };
  const edit = (document: WorkerDocumentRecord) =>
    openDrawer('vandrel.app.docmanagement.drawers.edit.peopleDocument', { shelf, document, isCompany: owner?.companyContractor });
  // What the company shares with many is changed among the company's documents.
  const isTheirs = ({ type }: DocumentRecord) => type === 'WORKER';
  const changes = (document: WorkerDocumentRecord) => [
    ...(right.isEnabled && papers.mayRead(document) && isTheirs(document) && !document.externalReferences
      ? [{ text: 'documents.edit', autoId: menuIdOf('PEOPLE', 'edit'), onClick: () => edit(document) }]
      : []),
    ...(papers.mayRead(document) && document.ackDate && isSignature(actionOf(document))
      ? [
          {
            text: 'documents.signing.report',
            autoId: menuIdOf('PEOPLE', 'signatureReport'),
            disabled: reporting.isOn,
            onClick: () => reporting.run(document),
          },
        ]
      : []),
  ];
  const waiting: ListInUse = { list: papers.attention, actions, mayDelete: right.enableFull, mayRead: papers.mayRead, changes };
  return (
    <>
      <ListContext value={waiting}>
        <Attention documents={papers} title="documents.person.attention">
          {(document) =>
            document.isRequest ? (
              right.isEnabled && <RequestButtons isAsking requests={requests} request={document} />
            ) : (
              <>
                {papers.mayRead(document) ? (
                  <QelButton size="small" onClick={() => open(document)}>
                    {text('documents.read')} <span className="sr-only">{nameOf(document)}</span>
                  </QelButton>
                ) : (
                  <small>{text('documents.person.closed')}</small>
                )}
                <RowMenu row={document} />
              </>
            )
          }
        </Attention>
      </ListContext>
      <DocumentList
        list={others}
        actions={actions}
        label="documents.person.title"
        errors={errors}
        mayChange={right.isEnabled && !isLight && others.selected.every(isTheirs)}
        mayDelete={right.enableFull}
        mayDeleteMany={right.enableFull && !isLight}
        mayRead={papers.mayRead}
        changes={changes}
        onOpen={open}
        empty={<QelEmptyStateMessage icon="ico_document_list" title="documents.person.empty" description="documents.person.emptyText" />}
      />
    </>
  );
});
