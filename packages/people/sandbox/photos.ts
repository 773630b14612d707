import { forUser, type Routes, refuse, type SandboxUserRequest } from '@vandrel/sandbox/area';
import { keepPicture, pictureIdsOf, picturesOf } from '@vandrel/sandbox/pictures';
import type { Person } from '@vandrel/sandbox/world';
import type { PhotoReference } from '../src/records/records';
import { refuseWith } from './messages';
import { aboutPerson, answer } from './personal';
import { type AreaRequest, isOwn, permissionsOf } from './rights';

/** Stores the picture of a request, and returns its id. */
async function storePhoto(asked: SandboxUserRequest): Promise<string> {
  const form = await asked.request.formData();
  return keepPicture(asked.world, form.get('photo')) ?? refuseWith('PEOPLE107', asked);
}

/** Finds the employee for a user's guid. All users at that company see the same picture of them. */
function workerOf(
  { world, companies }: SandboxUserRequest,
  guid: string | undefined,
): Person | undefined {
  const user = world.users.find((one) => one.guid === guid);
  const company = companies.find(({ caid }) => user?.weid && user.caids.includes(caid));
  return company && world.book('people', company).find(user?.weid);
}

/** Draws a simple portrait. The colours depend on the id. */
function portrait(id: string): string {
  const hue = [...id].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 360, 7);
  const skin = `hsl(${20 + (hue % 16)} 45% ${38 + (hue % 44)}%)`;
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96"><path fill="hsl(${hue} 38% 82%)" d="M0 0h96v96H0z"/><path fill="hsl(${(hue * 7) % 360} 42% 40%)" d="M12 96c0-22 14-34 36-34s36 12 36 34z"/><path fill="${skin}" d="M40 52h16v14a8 8 0 0 1-16 0z"/><ellipse cx="48" cy="40" fill="${skin}" rx="17" ry="20"/><path fill="hsl(${hue % 40} 40% ${12 + (hue % 30)}%)" d="M30 40c-3-18 6-27 18-27s21 9 18 27c-3-9-8-13-18-13s-15 4-18 13z"/></svg>`;
}

const mayChange = (asked: AreaRequest, person: Person) =>
  isOwn(asked, person) || permissionsOf(asked.user, asked.company).people.enabled;

export const photoRoutes: Routes<'people'> = {
  'PUT /party-rem/companies/:caid/people/:weid/photo': aboutPerson(async (asked, person) => {
    if (!mayChange(asked, person)) return refuse(403);
    const id = await storePhoto(asked);
    person.photoId = id;
    return answer<PhotoReference>({ photoId: id });
  }),
  'DELETE /party-rem/companies/:caid/people/:weid/photo': aboutPerson((asked, person) => {
    if (!mayChange(asked, person)) return refuse(403);
    person.photoId = undefined;
    return answer<PhotoReference>({});
  }),
  'GET /landing_remote/v1/user-image/:guid': forUser((asked) => {
    const { guid = '' } = asked.parameters;
    return { id: workerOf(asked, guid)?.photoId ?? pictureIdsOf(asked.world).get(guid) };
  }),
  'PUT /landing_remote/v1/user-image/:guid': forUser(async (asked) => {
    const { user, world } = asked;
    if (asked.parameters['guid'] !== user.guid) return refuse(403);
    const id = await storePhoto(asked);
    const worker = workerOf(asked, user.guid);
    if (worker) worker.photoId = id;
    else pictureIdsOf(world).set(user.guid, id);
    return { id };
  }),
  'GET /landing_remote/v1/company-images': forUser(({ world, companies }) => {
    const pictureIds = pictureIdsOf(world);
    return Object.fromEntries(
      companies.flatMap(({ caid }) => (pictureIds.has(caid) ? [[caid, pictureIds.get(caid)]] : [])),
    );
  }),
  'PUT /landing_remote/v1/company-images/:caid': async (asked) => {
    if (asked.user.kind !== 'admin') return refuse(403);
    const id = await storePhoto(asked);
    pictureIdsOf(asked.world).set(asked.company.caid, id);
    return { id };
  },
  'GET /photos-rem/workers/:file': forUser(({ world, parameters: { file = '' } }) => {
    const [id = ''] = file.split('.');
    const picture = picturesOf(world).get(id);
    if (!picture && !id.startsWith('photo-')) return refuse(404);
    const type = picture?.type ?? 'image/svg+xml';
    return new Response(picture ?? portrait(file), {
      headers: { 'content-type': type, 'cache-control': 'private, max-age=86400' },
    });
  }),
};
