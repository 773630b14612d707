import type { Routes } from '@vandrel/sandbox/area';
import { imagesOf, keepPicture } from '@vandrel/sandbox/pictures';
import { scan } from '@vandrel/sandbox/uploads';
import { refuseWith } from '../messages';
import { type Asked, changing } from '../requests';

async function keep(asked: Asked) {
  const { world, company, request } = asked;
  const file = (await request.formData()).get('file');
  if (file instanceof File) scan(file);
  const id = keepPicture(world, file) ?? refuseWith({ id: 'LOGO244', field: 'file' }, asked);
  imagesOf(world).set(company.caid, id);
  return { id };
}

/** The company’s picture. */
export const logo: Routes<'company'> = {
  'POST /company-rem/:caid/logo': changing('profile', keep),
  'PUT /company-rem/:caid/logo/:logoId': changing('profile', keep),
  'DELETE /company-rem/:caid/logo/:logoId': changing('profile', ({ world, company }) => void imagesOf(world).delete(company.caid)),
};
