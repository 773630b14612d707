import '../parts/drawer.css';
import './person.css';
import { useAction } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import type { DrawerBase } from '@vandrel/framework/drawer-base';
import { openDrawer, useDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelQuickSwitch } from '@vandrel/framework/kit/quick-switch';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { DrawerHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { UserInfoHelper } from '@vandrel/framework/user';
import { canOpenPerson } from '@vandrel/people/drawers';
import { isContractor } from '@vandrel/people/person';
import { quickSwitchItemIds } from '@vandrel/people/switching';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { DocumentActions, openLinkedDocument } from '../actions/document-actions';
import { openContents } from '../actions/download';
import { isLink } from '../actions/links';
import { documentsAnalytics } from '../analytics';
import { actionOf, isSignature } from '../data/asked-action';
import { hasLightEdition } from '../data/codes';
import { nameOf, nameOfOwner } from '../data/name';
import type { DocumentRecord, WorkerDocumentRecord } from '../data/records';
import { menuIdOf } from '../editing/document-menu';
import { Attention } from '../lists/attention';
import { ListContext, type ListContextValue, RowMenu } from '../lists/cells';
import { DocumentList } from '../lists/document-list';
import { OwnerPicture } from '../parts/owner';
import { RequestActions } from '../requests/request-actions';
import { RequestButtons } from '../requests/request-buttons';
import { downloadSignatureReport } from '../signing/documents';
import type { Key } from '../texts/en';
import { personAnalytics } from './person-analytics';
import {
  type OwnerAccess,
  PaperListPair,
  PersonDocuments,
  type PersonDocumentsDrawerContext,
  personDocumentsMessageArea,
} from './person-documents';

/** Shows the documents of one employee, and the requests to them. */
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
          {owner && <OwnerPicture owner={owner} weid={found!.shelf.weid} />}
          <div>
            <h2>{name ?? text('documents.person.title')}</h2>
            {owner && (
              <p>
                {text(
                  isContractor(owner) ? 'documents.person.contractor' : 'documents.person.employee',
                )}
              </p>
            )}
            {found && canOpenPerson() && (
              <OtherDrawers context={drawer.context!} weid={found.shelf.weid} />
            )}
          </div>
        </div>
      </DrawerHeader>
      <div className="qel-drawer-body">
        <div className="documents-drawer documents-person">
          <QelLoad load={load} skeleton={<QelSkeleton rows={8} />}>
            {(all) =>
              all.right.visible ? (
                <Documents key={`${all.shelf.caid} ${all.shelf.weid}`} found={all} />
              ) : (
                <QelEmptyStateMessage
                  icon="lock-locked"
                  title="documents.noRight.title"
                  description="documents.noRight.text"
                />
              )
            }
          </QelLoad>
        </div>
      </div>
      {found && right?.isEnabled && <Foot drawer={drawer} found={found} name={name} />}
    </>
  );
});

/** The links to the other drawers about this person. */
function OtherDrawers({ context, weid }: { context: PersonDocumentsDrawerContext; weid: string }) {
  const { ssoCaid, clientId = '', workerId = weid } = context;
  return (
    <QelQuickSwitch
      selectedItemId={quickSwitchItemIds.documents}
      componentAccess={undefined}
      ssoCaid={ssoCaid}
      clientId={clientId}
      workerId={workerId}
      weid={weid}
    />
  );
}

interface FootProps {
  drawer: DrawerBase<PersonDocumentsDrawerContext>;
  found: OwnerAccess;
  name?: string;
}

const autoId = 'vandrel.app.docmanagement.employeeDocumentsListDrawer.actionsbutton';

/** The buttons that add a document for the person, or request one from them. */
function Foot({ drawer, found, name = '' }: FootProps) {
  const { shelf, owner } = found;
  const ask = () =>
    drawer.open('vandrel.app.docmanagement.drawers.request.peopleDocument', { shelf, owner });
  const add = () =>
    drawer.open('vandrel.app.docmanagement.drawers.add.peopleDocument', {
      shelf,
      name,
      isCompany: owner?.companyContractor === true,
    });
  return (
    <div className="qel-drawer-actions">
      <QelButton
        text="documents.person.ask"
        autoId={`${autoId}.button.request`}
        onClick={() => void ask()}
      />
      <QelButton
        kind="primary"
        text="documents.adding.title"
        autoId={`${autoId}.button.add`}
        onClick={() => void add()}
      />
    </div>
  );
}

const Documents = observer(function Documents({ found }: { found: OwnerAccess }) {
  const text = useText<Key>();
  const { shelf, owner, right } = found;
  const papers = useController(() => new PaperListPair(shelf));
  const actions = useController(() => new DocumentActions(shelf, papers.others));
  const requests = useController(() => new RequestActions(shelf, owner));
  const reporting = useAction((document: WorkerDocumentRecord) => {
    documentsAnalytics.signatureReport(document);
    return downloadSignatureReport(shelf.caid, document);
  });
  const { attention, others } = papers;
  const isThere = !others.isNew;
  useEffect(() => {
    if (isThere) personAnalytics.show(attention.total, others.total);
  }, [isThere, attention, others]);
  const { configurations: sold = [] } =
    UserInfoHelper.helper.getClientByCaid(shelf.caid)?.getClientPlatformGroup() ?? {};
  const isLight = hasLightEdition(sold);
  const open = (document: DocumentRecord) => {
    if (!papers.mayRead(document)) return;
    void (isLink(document)
      ? openLinkedDocument('PEOPLE', document)
      : openContents(shelf, document));
  };
  const edit = (document: WorkerDocumentRecord) =>
    openDrawer('vandrel.app.docmanagement.drawers.edit.peopleDocument', { shelf, document, owner });
  // False for documents that the company shares with many people. They are changed in the list of
  // company documents.
  const isTheirs = ({ type }: DocumentRecord) => type === 'WORKER';
  const changes = (document: WorkerDocumentRecord) => [
    ...(right.isEnabled &&
    papers.mayRead(document) &&
    isTheirs(document) &&
    !document.externalReferences?.length
      ? [
          {
            text: 'documents.edit',
            autoId: menuIdOf('PEOPLE', 'edit'),
            onClick: () => edit(document),
          },
        ]
      : []),
    ...(papers.mayRead(document) && document.ackDate && isSignature(actionOf(document))
      ? [
          {
            text: 'documents.signing.report',
            autoId: menuIdOf('PEOPLE', 'signatureReport'),
            disabled: reporting.isRunning,
            onClick: () => reporting.run(document),
          },
        ]
      : []),
  ];
  const waiting: ListContextValue = {
    list: papers.attention,
    actions,
    mayDelete: right.enableFull,
    mayRead: papers.mayRead,
    menuOptionsOf: changes,
  };
  return (
    <>
      <ListContext value={waiting}>
        <Attention documents={papers} title="documents.person.attention">
          {(document) =>
            document.isRequest ? (
              right.isEnabled && (
                <RequestButtons isRequester requests={requests} request={document} />
              )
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
        messageArea={personDocumentsMessageArea}
        mayChange={right.isEnabled && !isLight && others.selected.every(isTheirs)}
        mayDelete={right.enableFull}
        mayDeleteMany={right.enableFull && !isLight}
        mayRead={papers.mayRead}
        menuOptionsOf={changes}
        onOpen={open}
        empty={
          <QelEmptyStateMessage
            icon="ico_document_list"
            title="documents.person.empty"
            description="documents.person.emptyText"
          />
        }
      />
    </>
  );
});
