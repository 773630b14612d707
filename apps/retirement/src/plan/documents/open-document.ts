import { openOutside } from '@vandrel/framework/open-outside';
import { rels } from '../../shared/codes';
import { downloadLinkedFile } from '../../shared/downloads';
import type { DocumentContent } from '../../shared/plan-records';
import type { Link } from '../../shared/records';

const hostOf = (address = '') => (URL.canParse(address) ? new URL(address).host : undefined);

/** True if the document is a public file on the firm's own website, and not behind a service. */
export function isStatic(
  { rel, href }: Link,
  site: string | undefined = import.meta.env.VITE_DOWNLOAD_SITE,
): boolean {
  const host = hostOf(site);
  return rel === rels.staticDocument && host !== undefined && hostOf(href) === host;
}

/** Opens or downloads a document. `name` is used for the file. */
export async function openDocument(name: string, { link, body }: DocumentContent): Promise<void> {
  if (isStatic(link)) await openOutside(link.href);
  else await downloadLinkedFile(link, `${name}.pdf`, body);
}
