import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { AddDocumentsController } from '../adding/add-documents-controller';
import { NewDocumentSettings } from '../adding/add-documents-drawer';
import { neverDirty } from '../adding/adding-controller';
import { PickedFilesSection } from '../adding/picked-files-section';
import { drawerHeadProps } from '../parts/drawer-head';
import type { Key } from '../texts/en';

const prefix = 'vandrel.app.docmanagement.drawers.setAndSaveDrawer';

const ids = { drawer: prefix, picker: prefix, list: `${prefix}.settings.docRowItem` };

/** Publishes a form: the user chooses its readers, its category and its due date. */
export const PublishDrawer = observer(function PublishDrawer() {
  const text = useText<Key>();
  const documents = useController(() => new AddDocumentsController());
  const { adding, pickedFiles, canSend } = documents;
  const { isCopy, onPublished, onLost } = documents.form ?? {};
  const id = `${adding.guard}-settings`;
  useEffect(
    () => () => {
      if (documents.isPublished) onPublished?.();
      else if (documents.isReadOnly) onLost?.();
    },
    [documents, onPublished, onLost],
  );
  return (
    <DrawerFrame
      {...drawerHeadProps(prefix, {
        title: text(isCopy ? 'documents.publish.copy' : 'documents.publish.title'),
      })}
      actions={
        <>
          <QelButton
            kind="tertiary"
            text="qel.core.label.cancel"
            disabled={adding.batch.isRunning}
            autoId={`${prefix}.button.cancel`}
            onClick={() => void adding.cancel()}
          />
          <QelButton
            kind="primary"
            type="submit"
            form={id}
            text="qel.core.label.save"
            disabled={!canSend && !adding.batch.isRunning}
            loading={adding.batch.isRunning}
            autoId={`${prefix}.button.save`}
          />
        </>
      }
    >
      <QelLoad load={adding.categories} header="documents.categoriesFailed">
        {() => (
          <QelForm
            id={id}
            isDirty={neverDirty}
            onSubmit={documents.send}
            className="documents-adding"
          >
            {isCopy && (
              <QelAlert
                status="WARNING"
                text="documents.publish.copyText"
                autoId={`${prefix}.alert.saveAs`}
              />
            )}
            <PickedFilesSection
              pickedFiles={pickedFiles}
              companies={documents.companies}
              ids={ids}
            />
            <NewDocumentSettings documents={documents} />
          </QelForm>
        )}
      </QelLoad>
    </DrawerFrame>
  );
});
