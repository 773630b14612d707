import { compact, escape as escaped } from 'es-toolkit';
import { imageAddress, type KeptPortal } from './preferences-portal';

/** How a company shows itself to applicants, above each of its pages. */
export function bannerOf({ companyName, color, logo, photo }: KeptPortal): string {
  const name = escaped(companyName);
  const pictures = [
    logo && `<img src="${imageAddress(logo)}" alt="${name}" style="display: block; max-width: 240px; max-height: 96px">`,
    photo && `<img src="${imageAddress(photo)}" alt="" style="display: block; width: 100%; max-height: 320px; object-fit: cover">`,
  ];
  return `<header style="border-top: 16px solid ${color ?? '#8a8f98'}">${compact(pictures).join('')}</header>`;
}
