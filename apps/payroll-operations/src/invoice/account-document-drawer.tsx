import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { inject } from '@vandrel/framework/injector';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { useText } from '@vandrel/framework/locale';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { observer } from 'mobx-react-lite';
import { InvoicePayments } from './invoice-payments';
import { documentLimits, uploadAccountDocument } from './invoice-remote';
import type { Key } from './texts/en';

export interface AccountDocumentDrawerContext {
  caid: string;
  clientAccountBankAccountId: string;
  /** The process that the upload belongs to. The service keeps it for its own records. */
  businessProcessPrefix: string;
}

const documentDrawer = () =>
  new EditDrawer<{ file?: File }, AccountDocumentDrawerContext>({
    open: () => ({ file: undefined }),
    async save({ file }, { caid, clientAccountBankAccountId, businessProcessPrefix }) {
      if (!file) return;
      await uploadAccountDocument(caid, clientAccountBankAccountId, file, businessProcessPrefix);
      // Reloads the invoice, as the page behind the drawer doesn't know of the document yet.
      void inject(InvoicePayments)
        .findOut(caid)
        .catch(() => undefined);
    },
    toast: 'invoice.document.toast',
  });

/** Uploads a document which proves that the bank account belongs to the company. */
export const AccountDocumentDrawer = observer(function AccountDocumentDrawer() {
  const text = useText<Key>();
  const edit = useController(documentDrawer);
  return (
    <EditDrawerFrame
      edit={edit}
      title="invoice.document.title"
      save="invoice.document.button"
      canSave={edit.value?.file !== undefined}
    >
      {() => (
        <>
          <p>{text('invoice.document.text')}</p>
          <QelFilePicker
            label="invoice.document.file"
            {...documentLimits}
            onFiles={([file]) => {
              // Removes the errors of the file that was chosen before.
              inject(ServerMessageService).areas.clear(edit.formId);
              edit.change({ file });
            }}
            onRemove={() => edit.change({ file: undefined })}
          />
        </>
      )}
    </EditDrawerFrame>
  );
});
