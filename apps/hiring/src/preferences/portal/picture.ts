import type { OneOf } from '@vandrel/core/one-of';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { preferencesService } from '../client';
import { portalImages } from '../codes';
import type { JobPortal } from '../records';

export type ImageType = OneOf<typeof portalImages>;

export const imageIn = ({ logo, photo }: Partial<JobPortal>, type: ImageType): string | undefined =>
  type === portalImages.logo ? logo : photo;

interface Picture {
  caid: string;
  type: ImageType;
  /** The address of the one that is there. */
  former: string | undefined;
}

/** Applicants see it at once, also where the answer is lost: then the portal itself tells. */
export async function changePicture({ caid, type, former }: Picture, send: () => Promise<JobPortal | undefined>): Promise<JobPortal> {
  let portal: JobPortal | undefined;
  await new SingleEntry().send(
    async () => {
      portal = await send();
    },
    async () => {
      portal = await preferencesService.portal({ caid });
      return imageIn(portal, type) !== former;
    },
  );
  return portal ?? preferencesService.portal({ caid });
}
