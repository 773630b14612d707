import type { World } from './world';

const largest = 5 * 1024 * 1024;

export const picturesOf = (world: World) => world.sharedBook('pictures', () => new Map<string, File>());
/** Ids of the pictures of companies, by `caid`, and of users who are nobody’s employees, by guid. */
export const pictureIdsOf = (world: World) => world.sharedBook('images', () => new Map<string, string>());

/** Its id, unless it is no picture to keep. Browsers keep what they have had from an address, so that each has one of its own. */
export function keepPicture(world: World, picture: unknown): string | undefined {
  const isTaken = picture instanceof File && /^image\/(jpeg|png)$/.test(picture.type) && picture.size > 0 && picture.size <= largest;
  if (!isTaken) return undefined;
  const id = crypto.randomUUID();
  picturesOf(world).set(id, picture);
  return id;
}
