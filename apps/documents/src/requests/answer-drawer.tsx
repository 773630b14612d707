import './requests.css';
import { daysBetween, today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AddingFrame } from '../adding/adding-frame';
import { CategoryRestricted } from '../categories/category-field';
import { dayIn } from '../data/days';
import { nameOf } from '../data/name';
import type { WorkerDocumentRecord } from '../data/records';
import { ExpiryFields } from '../sharing/person-document-fields';
import type { Key } from '../texts/en';
import { AnswerRequestController } from './answer-request-controller';

const autoId = 'vandrel.app.docmanagement.addRequestedDocumentDrawer';

export const AnswerDrawer = observer(function AnswerDrawer() {
  const answering = useController(() => new AnswerRequestController());
  const { adding, pickedFiles, request, expiry, canSend } = answering;
  const category = adding.categories.value?.find(({ id }) => id === request?.category);
  return (
    <AddingFrame
      title={request ? nameOf(request) : 'documents.request.upload'}
      subtitle={adding.personContext?.name}
      hint="documents.request.hint"
      pickedFiles={pickedFiles}
      canSend={canSend}
      onSend={answering.send}
      autoId={autoId}
      above={request && <RequestNotice request={request} category={category?.displayName} />}
    >
      {category?.shouldDisplayRestrictedMessage && <CategoryRestricted autoId={autoId} />}
      <ExpiryFields
        value={expiry}
        isExpected={Boolean(request?.reqParent)}
        isReadOnly={adding.hasBegun}
        autoId={`${autoId}.expirationDate`}
        onChange={answering.change}
      />
    </AddingFrame>
  );
});

function expiryTextFor(daysLeft: number): Key {
  if (daysLeft === 0) return 'documents.request.expiresToday';
  if (daysLeft === 1) return 'documents.request.expiresTomorrow';
  if (daysLeft === -1) return 'documents.request.expiredYesterday';
  return daysLeft > 0 ? 'documents.request.expiresIn' : 'documents.request.expired';
}

/**
 * Shows the message of the request. If the document replaces one that expires, it also says when
 * that happens.
 */
function RequestNotice({
  request,
  category,
}: {
  request: WorkerDocumentRecord;
  category?: string;
}) {
  const text = useText<Key>();
  const [isShown, setIsShown] = useState(true);
  const { reqParent, reqMessage, reqDueDate } = request;
  const expiryDay = reqParent ? dayIn(reqDueDate) : undefined;
  const daysLeft = expiryDay ? daysBetween(today(), expiryDay) : undefined;
  const hasCategory = category !== undefined && !reqParent;
  if (!isShown) return null;
  const hide = () => setIsShown(false);
  return (
    <>
      {(reqMessage || hasCategory) && (
        <QelAlert
          status="INFORMATION"
          header={reqMessage && 'documents.request.asked'}
          autoId={`${autoId}.fileCard`}
          onDismiss={hide}
        >
          {reqMessage && <p className="documents-asked">{reqMessage}</p>}
          {hasCategory && <p>{text('documents.request.category', category)}</p>}
        </QelAlert>
      )}
      {daysLeft !== undefined && (
        <QelAlert
          status="WARNING"
          header={expiryTextFor(daysLeft)}
          text="documents.request.expiring"
          args={[Math.abs(daysLeft)]}
          autoId={`${autoId}.expiringCard`}
          onDismiss={hide}
        />
      )}
    </>
  );
}
