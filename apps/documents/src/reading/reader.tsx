import './reader.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { PageViewer } from '@vandrel/pdf/viewer';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import type { ViewType } from '../data/documents-service';
import { nameOf } from '../data/name';
import { useStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { Reading } from './reading';

/** One document, in place of the list that it has been opened from. */
export const Reader = observer(function Reader() {
  const stage = useStage();
  const { company } = usePlace();
  return stage.opened && company ? <Document key={stage.steps.place.of} caid={company.caid} /> : null;
});

const backTo: Record<ViewType, Key> = {
  COMPANY: 'documents.company.title',
  LIBRARY: 'documents.library.title',
  MY_DOCS: 'documents.own.title',
};

const Document = observer(function Document({ caid }: { caid: string }) {
  const text = useText<Key>();
  const dates = useDates();
  const stage = useStage();
  const { category, from } = stage.opened!;
  const reading = useController(() => new Reading(stage, stage.opened!, caid));
  const { document, shelf, viewing, downloading, isGone, canAcknowledge } = reading;
  const leave = () => void stage.leave();
  const place = useRef<HTMLDivElement>(null);
  // The button that has opened the dialog goes, once the document is acknowledged.
  useLayoutEffect(() => {
    if (!canAcknowledge && window.document.activeElement === window.document.body) place.current?.focus({ preventScroll: true });
  }, [canAcknowledge]);
  return (
    <>
      <QelUnifiedHeader
        titleKey={nameOf(document)}
        breadcrumb={<BackLink text={from ? 'documents.backToTasks' : backTo[shelf.view]} onClick={leave} />}
        information={[category, document.ackDate && text('documents.status.acknowledged', dates.day(new Date(document.ackDate)))]
          .filter(Boolean)
          .join(' · ')}
      />
      {isGone ? (
        <QelEmptyStateMessage icon="ico_document_list" title="documents.unavailable.title" description="documents.unavailable.text">
          <QelButton kind="primary" size="small" text="qel.core.label.continue" onClick={leave} />
        </QelEmptyStateMessage>
      ) : (
        <div ref={place} tabIndex={-1} className="documents-reader">
          {document.companyDocumentRequest ? (
            <QelEmptyStateMessage icon="cloud-arrow-up" title="documents.request.title" description={document.reqMessage} />
          ) : (
            <PageViewer viewing={viewing} label={nameOf(document)} download={downloading} autoId="docmanagement.documentDetails.viewer" />
          )}
          {shelf.view === 'COMPANY' && (
            <QelLoad load={reading.details} className="documents-added">
              {(details) => <Added createdOn={document.createdOn} name={details?.createdByUser?.name} />}
            </QelLoad>
          )}
          {canAcknowledge && (
            <div className="documents-foot">
              <QelButton kind="primary" text="documents.acknowledge" onClick={() => void reading.acknowledge()} />
            </div>
          )}
        </div>
      )}
    </>
  );
});

function Added({ createdOn, name }: { createdOn: string; name?: { givenName: string; familyName: string } }) {
  const text = useText<Key>();
  const day = useDates().day(new Date(createdOn));
  return name ? text('documents.addedBy', day, `${name.givenName} ${name.familyName}`) : text('documents.added', day);
}
