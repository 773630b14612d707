import './portal.css';
import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelPictureEditor } from '@vandrel/framework/kit/picture-editor';
import { translator, useText } from '@vandrel/framework/locale';
import { DirtyPromptMessage } from '@vandrel/framework/messages';
import { observer } from 'mobx-react-lite';
import { preferencesService } from '../client';
import { imageFormats, maxImageBytes, portalImageTypes } from '../codes';
import type { JobPortal } from '../records';
import { changePicture, type ImageType } from './picture';
import { portalAnalytics } from './portal-analytics';
import type { Key } from './texts/en';

const textOf = translator<Key>();

export interface ImageDrawerContext {
  caid: string;
  type: ImageType;
  /** The address of the image that is replaced. */
  formerAddress: string | undefined;
  onUploaded(portal: JobPortal): void;
}

interface ImageForm {
  picture?: File;
  /** The file from which the user has cut the picture. */
  original?: File;
}

const megabytes = maxImageBytes / 1024 ** 2;
/** In pixels. This is twice the displayed size, for high-resolution screens. */
const sizes = {
  [portalImageTypes.logo]: { width: 480, height: 192 },
  [portalImageTypes.photo]: { width: 1800, height: 600 },
};
const unsaved: Key = 'portal.image.unsaved';

function imageDrawer() {
  return new EditDrawer<ImageForm, ImageDrawerContext>({
    open: () => ({ picture: undefined, original: undefined }),
    async save({ picture, original }, { caid, type, formerAddress, onUploaded }) {
      const form = new FormData();
      form.set('file', picture!);
      const formerId = formerAddress?.split('/').at(-1);
      const upload = changePicture({ caid, type, formerAddress }, () =>
        preferencesService.addImage({ caid, imageType: type, existingImageId: formerId }, form),
      );
      const portal = await trackOutcome(upload, (isDone) =>
        portalAnalytics.uploadImage(type, original!, {
          isDone,
          isReplaced: formerAddress !== undefined,
        }),
      );
      onUploaded(portal);
    },
    toast: 'portal.image.uploaded',
    message: new DirtyPromptMessage(unsaved),
    onLeaveQuestion: ({ cause }, { type }) => portalAnalytics.ask(cause, textOf(unsaved), type),
    onLeaveAnswer: (stays, { type }) => portalAnalytics.answer(stays, textOf(unsaved), type),
    onLeave: ({ cause }, { type, formerAddress }) =>
      cause !== 'saved' && portalAnalytics.cancelImage(type, cause, formerAddress !== undefined),
  });
}

/** Uploads an image. A logo is shown as a whole, but users can choose a part of a photo. */
export const ImageDrawer = observer(function ImageDrawer() {
  const text = useText<Key>();
  const edit = useController(imageDrawer);
  const type = edit.context?.type ?? portalImageTypes.logo;
  const isLogo = type === portalImageTypes.logo;
  return (
    <EditDrawerFrame
      edit={edit}
      title={
        `portal.image.${type}.${edit.context?.formerAddress ? 'update' : 'upload'}` satisfies Key
      }
      save="portal.image.upload"
      canSave={edit.value?.picture !== undefined}
    >
      {() => (
        <div className="job-portal">
          <p>{text('portal.image.limits', megabytes)}</p>
          <QelPictureEditor
            label={`portal.image.${type}` satisfies Key}
            {...sizes[type]}
            accept={imageFormats.join(',')}
            maxSizeMb={megabytes}
            keepsTransparency={isLogo}
            isWhole={isLogo}
            onChange={(picture, original) => edit.change({ picture, original })}
            onRefuse={({ caption, message }) => portalAnalytics.refuseImage(type, caption, message)}
          />
        </div>
      )}
    </EditDrawerFrame>
  );
});
