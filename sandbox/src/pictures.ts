import type { World } from './world';

const mostBytes = 5 * 1024 * 1024;

export const picturesOf = (world: World) =>
  world.sharedBook('pictures', () => new Map<string, File>());
/** The ids of pictures: of companies by `caid`, and of users who aren't employees by guid. */
export const pictureIdsOf = (world: World) =>
  world.sharedBook('images', () => new Map<string, string>());

/**
 * Stores a picture and returns its id. Returns `undefined` if it isn't a valid picture. Each
 * picture gets a new id, as browsers cache pictures by address.
 */
export function keepPicture(world: World, picture: unknown): string | undefined {
  const isValid =
    picture instanceof File &&
    /^image\/(jpeg|png)$/.test(picture.type) &&
    picture.size > 0 &&
    picture.size <= mostBytes;
  if (!isValid) return undefined;
  const id = crypto.randomUUID();
  picturesOf(world).set(id, picture);
  return id;
}
