import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { UserCancellationError } from '@vandrel/framework/errors';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { codeText, useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { type UploadFault, uploadFault } from '@vandrel/framework/upload';
import { observer } from 'mobx-react-lite';
import {
  acceptedExtensions,
  type DocumentRequestDrawerContext,
  maxSizeMb,
  requestsService,
} from './requests-service';
import type { Key } from './texts/en';
import { UploadViewErrorProvider, useUploadErrors } from './upload-errors';

const accept = acceptedExtensions.map((extension) => `.${extension}`).join(',');

/**
 * Returns a file name that isn't used yet. Phones give all photos the same name, and a new file
 * would replace the earlier one.
 */
async function findFreeName(caid: string, bucketId: string, { name }: File): Promise<string> {
  const requests = await requestsService.requests({ caid });
  const { fileNames = [] } = requests.find((one) => one.bucketId === bucketId) ?? {};
  let freeName = name;
  for (let number = 2; fileNames.includes(freeName); number += 1)
    freeName = name.replace(/(?=\.\w+$)/, ` ${number}`);
  return freeName;
}

/** `onFault`: called if the service finds an error in the file itself. */
const requestDrawer = (caid: string, onFault: (fault: UploadFault) => void) => {
  // When a file is sent again, it keeps its name. Otherwise it could be stored twice.
  const names = new WeakMap<File, string>();
  return new EditDrawer<{ file?: File }, DocumentRequestDrawerContext>({
    open: () => ({}),
    async save({ file }, { bucketId }) {
      const name = names.get(file!) ?? (await findFreeName(caid, bucketId, file!));
      names.set(file!, name);
      const form = new FormData();
      form.append('file', file!, name);
      try {
        await requestsService.send({ caid, bucketId }, form);
      } catch (error) {
        const fault = uploadFault(error);
        if (!fault) throw error;
        onFault(fault);
        throw new UserCancellationError('Another file is needed.');
      }
    },
    toast: 'setup.requests.sent',
  });
};

/** The drawer in which a client uploads one of the requested documents. */
export const PcdcExampleDrawer = () => (
  <UploadViewErrorProvider>
    <Upload />
  </UploadViewErrorProvider>
);

const Upload = observer(function Upload() {
  const text = useText<Key>();
  const { company } = usePlace();
  const { errors, addErrors, removeError } = useUploadErrors<UploadFault>();
  const edit = useController(() =>
    requestDrawer(company?.caid ?? '', (fault) => {
      // The same error may already be shown from the previous try.
      removeError(fault);
      addErrors([fault]);
    }),
  );
  const changeFile = (file?: File) => {
    errors.forEach(removeError);
    edit.change({ file });
  };
  const { taskName } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title={codeText('setup.requests.', taskName && `${taskName}.taskTitle`)}
      save="setup.requests.send"
      canSave={edit.value?.file !== undefined}
    >
      {() => (
        <>
          {errors.map((error, index) => (
            <QelAlert
              key={index}
              status="ERROR"
              text={`qel.core.upload.${error}`}
              onDismiss={() => removeError(error)}
            />
          ))}
          <p>{text('setup.requests.pickText', maxSizeMb)}</p>
          <QelFilePicker
            label="setup.requests.pick"
            accept={accept}
            maxSizeMb={maxSizeMb}
            onFiles={([file]) => changeFile(file)}
            onRemove={() => changeFile()}
          />
        </>
      )}
    </EditDrawerFrame>
  );
});
