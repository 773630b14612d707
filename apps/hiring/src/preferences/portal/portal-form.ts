import { pickBy } from 'es-toolkit';
import type { JobPortal, JobPortalDraft } from '../records';

export type PortalForm = Required<JobPortalDraft>;

/**
 * Converts a short color like "#abc" to "#aabbcc", because the browser's color field needs the long
 * form. Adds a missing "#".
 */
export const longColor = (text: string) =>
  text
    .trim()
    .replace(/^(?=([\da-f]{3}){1,2}$)/i, '#')
    .replace(/^#([\da-f])([\da-f])([\da-f])$/i, '#$1$1$2$2$3$3');

export const formOf = ({
  companyName = '',
  description = '',
  urlName,
  color = '',
}: JobPortal): PortalForm => ({
  companyName,
  description,
  urlName,
  color: longColor(color),
});
export const draftOf = ({
  companyName,
  urlName,
  description,
  color,
}: PortalForm): JobPortalDraft => ({
  companyName: companyName.trim(),
  urlName: urlName.trim(),
  ...pickBy({ description: description.trim(), color: longColor(color) }, Boolean),
});

export const isColor = (text: string): boolean => /^#[\da-f]{6}$/i.test(longColor(text));
export const isUrlName = (text: string): boolean =>
  /^(?=.{3,60}$)[a-z\d]+(-[a-z\d]+)*$/.test(text.trim());

/**
 * Returns the portal's address with another name. Undefined if the current address doesn't end with
 * the current name.
 */
export function addressWith({ url, urlName }: JobPortal, name: string): string | undefined {
  if (!url?.endsWith(`/${urlName}`)) return undefined;
  return new URL(url.slice(0, -urlName.length) + name.trim(), location.href).href;
}

/** True if the company has changed anything except the default name. */
export const isSetUp = ({ description, color, logo, photo }: JobPortal): boolean =>
  Boolean(description || color || logo || photo);
