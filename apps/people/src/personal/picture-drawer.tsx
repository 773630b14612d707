import { ensureDeleted } from '@vandrel/framework/answers';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { sendEvent } from '@vandrel/framework/eventing';
import { type AvatarChange, QEL_AVATAR_CHANGE } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelPictureEditor } from '@vandrel/framework/kit/picture-editor';
import { loadPerson } from '@vandrel/people/client';
import type { Person } from '@vandrel/people/person';
import type { PhotoReference } from '@vandrel/people/records';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import {
  peopleService,
  personAddressParams,
  refreshOnFailure,
  tellPersonChange,
} from '../data/people-service';

export interface PersonPictureDrawerContext {
  person: Person;
}

/**
 * Tells other pages about the new picture. They know pictures by different ids: payroll by the
 * worker's, the user menu by the account's.
 */
function tellPictureChange({ key }: Person, { photoId }: PhotoReference): void {
  for (const id of compact([key.workerId, key.ssoGuid])) {
    const change: AvatarChange = {
      key: id,
      action: photoId ? 'update' : 'delete',
      id: photoId,
    };
    sendEvent('vandrel.app.party', QEL_AVATAR_CHANGE, change);
  }
  tellPersonChange(key);
}

const pictureDrawer = () =>
  new EditDrawer({
    open: (_: PersonPictureDrawerContext): { picture?: File } => ({ picture: undefined }),
    async save({ picture }, { person }) {
      const form = new FormData();
      form.set('photo', picture!);
      const saved = await refreshOnFailure(
        person.key,
        peopleService.savePhoto(personAddressParams(person.key), form),
      );
      // Some services don't return the id of the new picture.
      tellPictureChange(person, saved ?? (await loadPerson(person.key)));
    },
    toast: 'people.picture.saved',
  });

export const PictureDrawer = observer(function PictureDrawer() {
  const edit = useController(pictureDrawer);
  const remove = () =>
    edit.send(
      async (_, { person }) => {
        const removal = peopleService.removePhoto(personAddressParams(person.key));
        const findPhoto = async () => {
          const { photoId } = await loadPerson(person.key);
          return photoId;
        };
        await ensureDeleted(refreshOnFailure(person.key, removal), findPhoto);
        tellPictureChange(person, {});
      },
      { toast: 'people.picture.removed' },
    );
  return (
    <EditDrawerFrame
      edit={edit}
      title="people.personal.picture"
      canSave={edit.value?.picture !== undefined}
      actions={
        edit.context?.person.photoId && (
          <QelButton
            kind="tertiary"
            destructive
            text="people.picture.remove"
            onClick={() => void remove()}
          />
        )
      }
    >
      {() => (
        <QelPictureEditor
          label="people.personal.picture"
          isRound
          onChange={(picture) => edit.change({ picture })}
        />
      )}
    </EditDrawerFrame>
  );
});
