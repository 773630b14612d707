import type { OneOf } from '@vandrel/core/one-of';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { preferencesService } from '../client';
import { portalImageTypes } from '../codes';
import type { JobPortal } from '../records';

export type ImageType = OneOf<typeof portalImageTypes>;

export const imageIn = (
  { logo, photo }: Partial<JobPortal>,
  type: ImageType,
): string | undefined => (type === portalImageTypes.logo ? logo : photo);

interface ImageChange {
  caid: string;
  type: ImageType;
  /** The address of the current image. */
  formerAddress: string | undefined;
}

/**
 * Replaces or removes an image. Applicants see the change at once. If the response is lost, this
 * loads the portal to check whether it worked.
 */
export async function changePicture(
  { caid, type, formerAddress }: ImageChange,
  send: () => Promise<JobPortal | undefined>,
): Promise<JobPortal> {
  let portal: JobPortal | undefined;
  await new IdempotentRequest().send(
    async () => {
      portal = await send();
    },
    async () => {
      portal = await preferencesService.portal({ caid });
      return imageIn(portal, type) !== formerAddress;
    },
  );
  return portal ?? preferencesService.portal({ caid });
}
