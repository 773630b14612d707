import { QelButton } from '@vandrel/framework/kit/button';
import { QelRowMenu, type RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { nameOf } from '../data/name';
import type { DocumentRecord, WorkerDocumentRecord } from '../data/records';
import type { Key } from '../texts/en';
import type { RequestActions } from './request-actions';

interface RequestButtonsProps {
  requests: RequestActions;
  request: DocumentRecord;
  /** True if the user manages the request, and false if they were asked for the document. */
  isRequester?: boolean;
}

export const RequestButtons = observer(function RequestButtons({
  requests,
  request,
  isRequester,
}: RequestButtonsProps) {
  const text = useText<Key>();
  const document = request as WorkerDocumentRecord;
  const { reminding, ending } = requests;
  const options = (): RowMenuOption[] => {
    const end = {
      text: request.reqParent ? 'documents.request.dismiss' : 'documents.request.cancel',
      disabled: ending.isRunning,
      onClick: () => ending.run(document),
    };
    if (!isRequester) return [end];
    const edit = { text: 'documents.edit', onClick: () => requests.edit(document) };
    const remind = {
      text: 'documents.activity.remind',
      disabled: reminding.isRunning || requests.isReminded(document),
      onClick: () => reminding.run(document),
    };
    return [edit, remind, end];
  };
  return (
    <>
      <QelButton
        size="small"
        loading={reminding.isRunningFor(document) || ending.isRunningFor(document)}
        onClick={() => requests.answer(document)}
      >
        {text('documents.request.upload')} <span className="sr-only">{nameOf(request)}</span>
      </QelButton>
      {(isRequester || request.reqParent) && (
        <QelRowMenu label={text('documents.actionsFor', nameOf(request))} options={options} />
      )}
    </>
  );
});
