import { QelButton } from '@vandrel/framework/kit/button';
import { QelRowMenu, type RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { nameOf } from '../data/name';
import type { DocumentRecord, WorkerDocumentRecord } from '../data/records';
import type { Key } from '../texts/en';
import type { OpenRequests } from './open-requests';

interface RequestButtonsProps {
  requests: OpenRequests;
  request: DocumentRecord;
  /** The user has asked for it, and not been asked. */
  isAsking?: boolean;
}

/** For what somebody is asked to send. */
export const RequestButtons = observer(function RequestButtons({ requests, request, isAsking }: RequestButtonsProps) {
  const text = useText<Key>();
  const document = request as WorkerDocumentRecord;
  const { reminding, ending } = requests;
  const options = (): RowMenuOption[] => [
    ...(isAsking
      ? [
          { text: 'documents.edit', onClick: () => requests.edit(document) },
          {
            text: 'documents.activity.remind',
            disabled: reminding.isOn || requests.isReminded(document),
            onClick: () => reminding.run(document),
          },
        ]
      : []),
    {
      text: request.reqParent ? 'documents.request.dismiss' : 'documents.request.cancel',
      disabled: ending.isOn,
      onClick: () => ending.run(document),
    },
  ];
  return (
    <>
      <QelButton size="small" loading={reminding.isOnFor(document) || ending.isOnFor(document)} onClick={() => requests.answer(document)}>
        {text('documents.request.upload')} <span className="sr-only">{nameOf(request)}</span>
      </QelButton>
      {(isAsking || request.reqParent) && <QelRowMenu label={text('documents.actionsFor', nameOf(request))} options={options} />}
    </>
  );
});
