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
import type { RowMenuOption } from '@vandrel/framework/kit/row-menu';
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
  PersonDocumentListPair,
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
  const { value: access } = load;
  const { owner, right } = access ?? {};
  const name = owner && nameOfOwner(owner);
  return (
    <>
      <DrawerHeader drawerId={id} target={target}>
        <div className="documents-owner">
          {owner && <OwnerPicture owner={owner} weid={access!.shelf.weid} />}
          <div>
            <h2>{name ?? text('documents.person.title')}</h2>
            {owner && (
              <p>
                {text(
                  isContractor(owner) ? 'documents.person.contractor' : 'documents.person.employee',
                )}
              </p>
            )}
            {access && canOpenPerson() && (
              <OtherDrawers context={drawer.context!} weid={access.shelf.weid} />
            )}
          </div>
        </div>
      </DrawerHeader>
      <div className="qel-drawer-body">
        <div className="documents-drawer documents-person">
          <QelLoad load={load} skeleton={<QelSkeleton rows={8} />}>
            {(loaded) =>
              loaded.right.visible ? (
                <Documents key={`${loaded.shelf.caid} ${loaded.shelf.weid}`} access={loaded} />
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
      {access && right?.isEnabled && <DrawerButtons drawer={drawer} access={access} name={name} />}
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

interface DrawerButtonsProps {
  drawer: DrawerBase<PersonDocumentsDrawerContext>;
  access: OwnerAccess;
  name?: string;
}

const autoId = 'vandrel.app.docmanagement.employeeDocumentsListDrawer.actionsbutton';

/** The buttons that add a document for the person, or request one from them. */
function DrawerButtons({ drawer, access, name = '' }: DrawerButtonsProps) {
  const { shelf, owner } = access;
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

const Documents = observer(function Documents({ access }: { access: OwnerAccess }) {
  const text = useText<Key>();
  const { shelf, owner, right } = access;
  const lists = useController(() => new PersonDocumentListPair(shelf));
  const { attention, others, mayRead } = lists;
  const actions = useController(() => new DocumentActions(shelf, others));
  const requests = useController(() => new RequestActions(shelf, owner));
  const reporting = useAction((document: WorkerDocumentRecord) => {
    documentsAnalytics.signatureReport(document);
    return downloadSignatureReport(shelf.caid, document);
  });
  const isLoaded = !others.isNew;
  useEffect(() => {
    if (isLoaded) personAnalytics.show(attention.total, others.total);
  }, [isLoaded, attention, others]);
  const client = UserInfoHelper.helper.getClientByCaid(shelf.caid);
  const isLight = hasLightEdition(client?.getClientPlatformGroup().configurations ?? []);
  const open = (document: DocumentRecord) => {
    if (!mayRead(document)) return;
    if (isLink(document)) void openLinkedDocument('PEOPLE', document);
    else void openContents(shelf, document);
  };
  const edit = (document: WorkerDocumentRecord) =>
    openDrawer('vandrel.app.docmanagement.drawers.edit.peopleDocument', { shelf, document, owner });
  // False for documents that the company shares with many people. They are changed in the list of
  // company documents.
  const isOfPerson = ({ type }: DocumentRecord) => type === 'WORKER';
  const canEdit = (document: WorkerDocumentRecord) =>
    right.isEnabled && isOfPerson(document) && !document.externalReferences?.length;
  const menuOptionsOf = (document: WorkerDocumentRecord): RowMenuOption[] => {
    if (!mayRead(document)) return [];
    const options: RowMenuOption[] = [];
    if (canEdit(document))
      options.push({
        text: 'documents.edit',
        autoId: menuIdOf('PEOPLE', 'edit'),
        onClick: () => edit(document),
      });
    if (document.ackDate && isSignature(actionOf(document)))
      options.push({
        text: 'documents.signing.report',
        autoId: menuIdOf('PEOPLE', 'signatureReport'),
        disabled: reporting.isRunning,
        onClick: () => reporting.run(document),
      });
    return options;
  };
  const attentionContext: ListContextValue = {
    list: attention,
    actions,
    mayDelete: right.enableFull,
    mayRead,
    menuOptionsOf,
  };
  return (
    <>
      <ListContext value={attentionContext}>
        <Attention documents={lists} title="documents.person.attention">
          {(document) =>
            document.isRequest ? (
              right.isEnabled && (
                <RequestButtons isRequester requests={requests} request={document} />
              )
            ) : (
              <>
                {mayRead(document) ? (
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
        mayChange={right.isEnabled && !isLight && others.selected.every(isOfPerson)}
        mayDelete={right.enableFull}
        mayDeleteMany={right.enableFull && !isLight}
        mayRead={mayRead}
        menuOptionsOf={menuOptionsOf}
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
