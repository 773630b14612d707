import './notes.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { observer } from 'mobx-react-lite';
import { type FormShown, noteFileAnalytics } from './analytics';
import type { Key } from './texts/en';

export interface FileDrawerContext {
  /** Only set for notes, because analytics records what users do with their files. */
  form?: FormShown;
}

const extensions = [
  'pdf',
  'doc',
  'docx',
  'xls',
  'xlsx',
  'ppt',
  'pptx',
  'csv',
  'txt',
  'rtf',
  'jpg',
  'jpeg',
  'png',
  'gif',
];
const accept = extensions.map((extension) => `.${extension}`).join();
const maxSizeMb = 25;

const createFileForm = () =>
  new EditDrawer<{ file?: File }, FileDrawerContext>({
    open: () => ({}),
    save({ file }, { form }) {
      if (form) noteFileAnalytics.save(form, extensionOf(file!.name));
      return { file };
    },
    returnsResult: true,
    skipsLeaveQuestion: true,
    onLeave({ cause }, { form }) {
      if (form && cause !== 'saved') noteFileAnalytics.cancel(form);
    },
  });

const id = 'vandrel.app.humanresources.hlDocumentAttachmentsDrawer';

/** Lets the user choose a file, and returns it to the note or goal in the drawer below. */
export const FileDrawer = observer(function FileDrawer() {
  const text = useText<Key>();
  const edit = useController(createFileForm);
  const { form } = edit.context ?? {};
  const fields = () => (
    <>
      <QelFilePicker
        label="notes.file.pick"
        accept={accept}
        maxSizeMb={maxSizeMb}
        autoId={`${id}.hlDocumentUploadCard`}
        onBrowse={() => form && noteFileAnalytics.browse(form)}
        onFiles={([file]) => edit.change({ file })}
        onRemove={({ name }) => {
          edit.change({ file: undefined });
          if (form) noteFileAnalytics.removeInDrawer(form, extensionOf(name));
        }}
      />
      <p className="notes-hint">{text('notes.file.limits', maxSizeMb)}</p>
    </>
  );
  return (
    <>
      <QelUnifiedHeader
        titleKey="vandrel.app.humanresources.hrLog.addDocument"
        autoId={`${id}.header`}
      />
      <div className="qel-drawer-body">
        {edit.value && <EditFields edit={edit}>{fields}</EditFields>}
      </div>
      <div className="qel-drawer-actions">
        <QelButton
          kind="tertiary"
          text="qel.core.label.cancel"
          autoId={`${id}.cancel.button`}
          onClick={() => void edit.cancel()}
        />
        <QelButton
          kind="primary"
          type="submit"
          form={edit.formId}
          text="vandrel.app.humanresources.hrLog.add"
          disabled={!edit.value?.file}
          autoId={`${id}.upload.button`}
        />
      </div>
    </>
  );
});
