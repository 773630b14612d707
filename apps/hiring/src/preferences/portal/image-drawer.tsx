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
  former: string | undefined;
  onUploaded(portal: JobPortal): void;
}

interface Chosen {
  picture?: File;
  /** The original file. */
  from?: File;
}

const megabytes = maxImageBytes / 1024 ** 2;
/** In pixels. This is twice the displayed size, for high-resolution screens. */
const sizes = {
  [portalImageTypes.logo]: { width: 480, height: 192 },
  [portalImageTypes.photo]: { width: 1800, height: 600 },
};
const unsaved: Key = 'portal.image.unsaved';

function uploading() {
  const said = () => textOf(unsaved);
  return new EditDrawer<Chosen, ImageDrawerContext>({
    open: () => ({ picture: undefined, from: undefined }),
    async save({ picture, from }, { caid, type, former, onUploaded }) {
      const form = new FormData();
      form.set('file', picture!);
      const asked = { caid, imageType: type, existingImageId: former?.split('/').at(-1) };
      const report = (isDone: boolean) =>
        portalAnalytics.uploadImage(type, isDone, from!, former !== undefined);
      const sent = changePicture({ caid, type, former }, () =>
        preferencesService.addImage(asked, form),
      );
      onUploaded(await trackOutcome(sent, report));
    },
    toast: 'portal.image.uploaded',
    message: new DirtyPromptMessage(unsaved),
    onAsked: ({ cause }, { type }) => portalAnalytics.ask(cause, said(), type),
    onAnswered: (stays, { type }) => portalAnalytics.answer(stays, said(), type),
    onLeft: ({ cause }, { type, former }) =>
      cause !== 'saved' && portalAnalytics.cancelImage(type, cause, former !== undefined),
  });
}

/** Uploads an image. A logo is shown as a whole, but users can choose a part of a photo. */
export const ImageDrawer = observer(function ImageDrawer() {
  const text = useText<Key>();
  const edit = useController(uploading);
  const type = edit.context?.type ?? portalImageTypes.logo;
  const isLogo = type === portalImageTypes.logo;
  return (
    <EditDrawerFrame
      edit={edit}
      title={`portal.image.${type}.${edit.context?.former ? 'update' : 'upload'}` satisfies Key}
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
            onChange={(picture, from) => edit.change({ picture, from })}
            onRefuse={({ caption, message }) => portalAnalytics.refuseImage(type, caption, message)}
          />
        </div>
      )}
    </EditDrawerFrame>
  );
});
