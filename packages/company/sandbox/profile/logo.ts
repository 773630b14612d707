import type { Routes } from '@vandrel/sandbox/area';
import { keepPicture, pictureIdsOf } from '@vandrel/sandbox/pictures';
import { refuseInfectedFile } from '@vandrel/sandbox/uploads';
import { throwRefusal } from '../messages';
import { type AreaRequest, forEditors } from '../requests';

async function saveLogo(asked: AreaRequest) {
  const { world, company, request } = asked;
  const file = (await request.formData()).get('file');
  if (file instanceof File) refuseInfectedFile(file);
  const id = keepPicture(world, file) ?? throwRefusal({ id: 'LOGO244', field: 'file' }, asked);
  pictureIdsOf(world).set(company.caid, id);
  return { id };
}

export const logoRoutes: Routes<'company'> = {
  'POST /company-rem/:caid/logo': forEditors('profile', saveLogo),
  'PUT /company-rem/:caid/logo/:logoId': forEditors('profile', saveLogo),
  'DELETE /company-rem/:caid/logo/:logoId': forEditors(
    'profile',
    ({ world, company }) => void pictureIdsOf(world).delete(company.caid),
  ),
};
