import './document-viewer.css';
import { dayOf } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { useRights } from '@vandrel/framework/rights';
import { PageViewer } from '@vandrel/pdf/viewer';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { ProgressCard } from '../activity/progress-card';
import { viewerPlaceName } from '../analytics';
import { CategoryService } from '../data/category-service';
import { documentAdministrationRight } from '../data/codes';
import type { ViewType } from '../data/documents-service';
import { nameOf, previousSignerNameOf } from '../data/name';
import { whatIsDone } from '../data/status';
import {
  type DocumentDrawerName,
  documentDrawerNamesFor,
  documentDrawerTexts,
  openDocumentDrawer,
} from '../editing/document-menu';
import { DocumentUnavailable } from '../parts/document-unavailable';
import { PageSteps } from '../signing/page-steps';
import { useDocumentsStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { DocumentViewerController, signingMessageArea } from './document-viewer-controller';

/** Shows one document in place of the list from which it was opened. */
export const DocumentViewer = observer(function DocumentViewer() {
  const stage = useDocumentsStage();
  const { company } = usePlace();
  return stage.openedDocument && company ? (
    <Document key={stage.steps.place.subjectId} caid={company.caid} />
  ) : null;
});

const backTo: Record<Exclude<ViewType, 'PEOPLE'>, Key> = {
  COMPANY: 'documents.company.title',
  LIBRARY: 'documents.library.title',
  MY_DOCS: 'documents.own.title',
};

const rights = { documents: documentAdministrationRight };

const autoId = 'docmanagement.documentDetails';
const buttonIds = `${autoId}.footer.actions.button`;
const stepIds = {
  previous: `${autoId}.previousButton`,
  next: `${autoId}.nextButton`,
  sign: `${buttonIds}.sign`,
};

const Document = observer(function Document({ caid }: { caid: string }) {
  const text = useText<Key>();
  const dates = useDates();
  const stage = useDocumentsStage();
  const { category, from } = stage.openedDocument!;
  const viewer = useController(
    () => new DocumentViewerController(stage, stage.openedDocument!, caid),
  );
  const { document, shelf, pageViewer, downloading, isGone, canAcknowledge, canSign, signing } =
    viewer;
  const { isEnabled } = useRights(rights).documents;
  const drawerNames = documentDrawerNamesFor(
    { document, shelf },
    isEnabled && shelf.view === 'COMPANY',
  );
  const openDrawer = (name: DocumentDrawerName, waitingCount?: number) =>
    openDocumentDrawer(
      name,
      { document, shelf, mayRemind: isEnabled },
      { place: viewerPlaceName, waitingCount },
    );
  const { shareInfo } = viewer.details.value ?? {};
  const leave = () => void stage.leave();
  const place = useRef<HTMLDivElement>(null);
  const isAsked = canAcknowledge || canSign;
  const previousSigner = previousSignerNameOf(document);
  const done =
    document.ackDate &&
    text(`documents.status.${whatIsDone(document)}`, dates.day(dayOf(document.ackDate)));
  const information = [
    inject(CategoryService).nameOf(document.category) ?? category,
    previousSigner ? text('documents.signedBefore', previousSigner) : done,
  ];
  const cancel = from?.sourceApplication === 'ONBOARDING' && (
    <QelButton text="qel.core.label.cancel" autoId={`${buttonIds}.cancel`} onClick={leave} />
  );
  // The button that has opened the dialog disappears after acknowledging or signing, so the focus
  // moves to the document.
  useLayoutEffect(() => {
    if (!isAsked && window.document.activeElement === window.document.body)
      place.current?.focus({ preventScroll: true });
  }, [isAsked]);
  return (
    <>
      <QelUnifiedHeader
        titleKey={nameOf(document)}
        breadcrumb={
          <BackLink
            text={from ? 'documents.backToTasks' : backTo[shelf.view as keyof typeof backTo]}
            onClick={leave}
          />
        }
        actions={
          !isGone &&
          drawerNames
            .filter((name) => name !== 'Activity')
            .map((name) => (
              <QelButton
                key={name}
                text={documentDrawerTexts[name]}
                onClick={() => openDrawer(name)}
              />
            ))
        }
        information={information.filter(Boolean).join(' · ')}
      />
      {isGone ? (
        <DocumentUnavailable autoId={autoId} onContinue={leave} />
      ) : (
        <div ref={place} tabIndex={-1} className="documents-reader">
          {shareInfo && (
            <ProgressCard
              document={document}
              counts={shareInfo}
              onOpen={
                drawerNames.includes('Activity')
                  ? (waitingCount) => openDrawer('Activity', waitingCount)
                  : undefined
              }
            />
          )}
          {shelf.view === 'COMPANY' && !shareInfo && viewer.details.state === 'loading' && (
            <QelSkeleton rows={1} className="documents-progress" />
          )}
          {document.companyDocumentRequest ? (
            <QelEmptyStateMessage
              icon="cloud-arrow-up"
              title="documents.request.title"
              description={document.reqMessage}
            />
          ) : (
            <div
              data-vndlautoid={`${autoId}.${pageViewer.state === 'failed' ? 'errorContainer' : 'contents'}`}
            >
              <PageViewer
                viewing={pageViewer}
                label={nameOf(document)}
                download={downloading}
                isDownloadOff={viewer.isSignedHere}
                autoId={`${autoId}.viewer`}
              />
            </div>
          )}
          {shelf.view === 'COMPANY' && (
            <QelLoad
              load={viewer.details}
              className="documents-added"
              autoId={`${autoId}.footer.details`}
            >
              {(details) => (
                <Added createdOn={document.createdOn} name={details?.createdByUser?.name} />
              )}
            </QelLoad>
          )}
          {(isAsked || (cancel && pageViewer.state === 'failed')) && (
            <div className="documents-foot" data-vndlautoid={`${autoId}.footer.actions`}>
              {isAsked && from && document.classification === 'PEO_ONBOARDING' && (
                <p>{text('documents.tasks.organizationSigned')}</p>
              )}
              {canSign ? (
                <>
                  <QelMessages id={signingMessageArea} />
                  <PageSteps pageViewer={pageViewer} signing={signing} ids={stepIds}>
                    {cancel}
                  </PageSteps>
                </>
              ) : (
                cancel
              )}
              {canAcknowledge && (
                <QelButton
                  kind="primary"
                  text="documents.acknowledge"
                  autoId={`${buttonIds}.acknowledge`}
                  onClick={() => void viewer.acknowledge()}
                />
              )}
            </div>
          )}
        </div>
      )}
    </>
  );
});

function Added({
  createdOn,
  name,
}: {
  createdOn?: string;
  name?: { givenName?: string; familyName?: string };
}) {
  const text = useText<Key>();
  const dates = useDates();
  if (!createdOn) return null;
  const day = dates.day(dayOf(createdOn));
  const creator = standardFormatName(name?.givenName, name?.familyName);
  return creator ? text('documents.addedBy', day, creator) : text('documents.added', day);
}
