import { compact, escape as escaped } from 'es-toolkit';
import { imageAddress, type KeptPortal } from './preferences-portal';

/**
 * Returns the banner with the company's name and pictures, which is on top of each page for
 * applicants.
 */
export function bannerOf({ companyName, color, logo, photo }: KeptPortal): string {
  const name = escaped(companyName);
  const pictures = [
    logo &&
      `<img src="${imageAddress(logo)}" alt="${name}" style="display: block; max-width: 240px; max-height: 96px">`,
    photo &&
      `<img src="${imageAddress(photo)}" alt="" style="display: block; width: 100%; max-height: 320px; object-fit: cover">`,
  ];
  return `<header style="border-top: 16px solid ${color ?? '#8a8f98'}">${compact(pictures).join('')}</header>`;
}
