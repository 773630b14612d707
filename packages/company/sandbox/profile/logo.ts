import type { Routes } from '@vandrel/sandbox/area';
import { imagesOf, keepPicture } from '@vandrel/sandbox/pictures';
import { refusedFile } from '@vandrel/sandbox/uploads';
import { type Asked, changing, refuseWith } from '../requests';

async function keep(asked: Asked) {
  const { world, company, request } = asked;
  const file = (await request.formData()).get('file');
  const refused = file instanceof File && refusedFile(file);
  if (refused) return refused;
  const id = keepPicture(world, file);
  if (!id) return refuseWith([{ id: 'LOGO244', field: 'file' }], asked);
  imagesOf(world).set(company.caid, id);
  return { id };
}

/** The company’s picture. */
export const logo: Routes<'company'> = {
  'POST /company-rem/:caid/logo': changing('profile', keep),
  'PUT /company-rem/:caid/logo/:logoId': changing('profile', keep),
  'DELETE /company-rem/:caid/logo/:logoId': changing('profile', ({ world, company }) => void imagesOf(world).delete(company.caid)),
};
