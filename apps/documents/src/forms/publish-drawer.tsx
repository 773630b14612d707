import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { AddDocuments } from '../adding/add-documents';
import { Settings } from '../adding/add-documents-drawer';
import { unchanged } from '../adding/adding';
import { FilePart } from '../adding/file-part';
import { headOf } from '../parts/drawer-head';
import type { Key } from '../texts/en';

const prefix = 'vandrel.app.docmanagement.drawers.setAndSaveDrawer';

const ids = { drawer: prefix, picker: prefix, list: `${prefix}.settings.docRowItem` };

/** Who gets a form, where it is filed, and by when it has to be filled in. */
export const PublishDrawer = observer(function PublishDrawer() {
  const text = useText<Key>();
  const documents = useController(() => new AddDocuments());
  const { adding, picked, canSend } = documents;
  const { isCopy, onPublished, onLost } = documents.form ?? {};
  const id = `${adding.guard}-settings`;
  useEffect(
    () => () => {
      if (documents.isPublished) onPublished?.();
      else if (documents.isClosed) onLost?.();
    },
    [documents, onPublished, onLost],
  );
  return (
    <DrawerFrame
      {...headOf(prefix, { title: text(isCopy ? 'documents.publish.copy' : 'documents.publish.title') })}
      actions={
        <>
          <QelButton
            kind="tertiary"
            text="qel.core.label.cancel"
            disabled={adding.batch.isOn}
            autoId={`${prefix}.button.cancel`}
            onClick={() => void adding.cancel()}
          />
          <QelButton
            kind="primary"
            type="submit"
            form={id}
            text="qel.core.label.save"
            disabled={!canSend && !adding.batch.isOn}
            loading={adding.batch.isOn}
            autoId={`${prefix}.button.save`}
          />
        </>
      }
    >
      <QelLoad load={adding.categories} header="documents.categoriesFailed">
        {() => (
          <QelForm id={id} differs={unchanged} onSubmit={documents.send} className="documents-adding">
            {isCopy && <QelAlert status="WARNING" text="documents.publish.copyText" autoId={`${prefix}.alert.saveAs`} />}
            <FilePart picked={picked} companies={documents.companies} ids={ids} />
            <Settings documents={documents} />
          </QelForm>
        )}
      </QelLoad>
    </DrawerFrame>
  );
});
