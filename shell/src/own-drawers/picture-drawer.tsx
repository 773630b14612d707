import { optionalRecord } from '@vandrel/framework/answers';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { sendEvent } from '@vandrel/framework/eventing';
import { workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { type AvatarChange, QEL_AVATAR_CHANGE } from '@vandrel/framework/kit/avatar';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelPictureEditor } from '@vandrel/framework/kit/picture-editor';
import { useText } from '@vandrel/framework/locale';
import { PartyNotificationFactory } from '@vandrel/framework/notices';
import { put, restService } from '@vandrel/framework/rest-service';
import { loadOwnWorker } from '@vandrel/people/client';
import { compact, uniq } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { CompanyImageGuidService, UserImageGuidService } from '../data/images';
import { type PictureDrawerContext, pictureAnalytics } from './picture-analytics';
import type { Key } from './texts/en';

const pictures = restService('', {
  user: optionalRecord(put<string, FormData>()('/landing_remote/v1/user-image/:key'), 'id'),
  company: optionalRecord(put<string, FormData>()('/landing_remote/v1/company-images/:key'), 'id'),
});

/** Loads the id of the new picture, if the service doesn't return it. */
const loadPictureId = {
  user: (guid: string) => inject(UserImageGuidService).getUserImageGuid(guid),
  async company(caid: string) {
    const pictureIds = await inject(CompanyImageGuidService).loadImageGuids([caid]);
    return pictureIds[caid] ?? '';
  },
};

/**
 * Returns all ids of the user. Other parts of the page identify them by their employee record in
 * the company.
 */
async function idsOfUser(guid: string): Promise<string[]> {
  const ownWorker = await loadOwnWorker(workingCompany()?.caid ?? '').catch(() => undefined);
  return compact([guid, ownWorker?.workerId?.entityKey, ownWorker?.weid]);
}

/** Updates the picture everywhere on the page. */
async function announceChange({ kind, key, source }: PictureDrawerContext, id: string) {
  const ids = uniq(kind === 'user' ? await idsOfUser(key) : [key]);
  for (const one of ids) {
    const change: AvatarChange = { key: one, action: 'update', id };
    sendEvent(source, QEL_AVATAR_CHANGE, change);
  }
  if (kind === 'user') inject(PartyNotificationFactory).emitPartyItem(source, ids.at(-1)!, {});
}

interface PictureForm {
  picture?: File;
}

const createEditDrawer = () =>
  new EditDrawer({
    open: (_: PictureDrawerContext): PictureForm => ({ picture: undefined }),
    async save({ picture }, context) {
      const form = new FormData();
      form.set('photo', picture!);
      const { kind, key } = context;
      const savedId = await pictureAnalytics.saving(context, () => pictures[kind]({ key }, form));
      const id = savedId ?? (await loadPictureId[kind](key));
      await announceChange(context, id);
      return kind;
    },
    toast: (kind: PictureDrawerContext['kind']): Key => `qel.landing.picture.${kind}.saved`,
  });

export const PictureDrawer = observer(function PictureDrawer() {
  const text = useText<Key>();
  const edit = useController(createEditDrawer);
  const { context } = edit;
  const kind = context?.kind ?? 'user';
  const changePicture = (picture: File | undefined) => {
    const hadPicture = edit.value?.picture !== undefined;
    if (context && picture && !hadPicture) pictureAnalytics.chosen(context);
    if (context && !picture && hadPicture) pictureAnalytics.cleared(context);
    edit.change({ picture });
  };
  return (
    <EditDrawerFrame
      edit={edit}
      title={`qel.landing.picture.${kind}` satisfies Key}
      canSave={edit.value?.picture !== undefined}
    >
      {() => (
        <>
          <p>{text(`qel.landing.picture.${kind}.text`)}</p>
          <QelPictureEditor
            label={`qel.landing.picture.${kind}`}
            isRound={kind === 'user'}
            keepsTransparency={kind === 'company'}
            onChange={changePicture}
          />
        </>
      )}
    </EditDrawerFrame>
  );
});
