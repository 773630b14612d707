import type { CompanyLink } from '@vandrel/company/links';
import { formats } from '@vandrel/quon/formats';
import { pick } from 'es-toolkit';

/** "ELSEWHERE": the record belongs to another user, so it can't be verified. */
export type LinkStatus = 'OPEN' | 'VERIFIED' | 'DECLINED' | 'ELSEWHERE';

/** The properties that a row has in common with its record. */
const shared = [
  'userId',
  'workerId',
  'caid',
  'clientName',
  'clientNumber',
  'phone',
  'email',
  'otherLinkedUserId',
] as const;

export interface LinkRow extends Pick<CompanyLink, (typeof shared)[number]> {
  /** Only for automation. */
  id: string;
  link: CompanyLink;
  hireDate: string;
  status: LinkStatus;
  explicitlyLinkedToOther: boolean;
}

function statusOf({ verification, explicitlyLinkedToOther }: CompanyLink): LinkStatus {
  if (verification) return verification;
  return explicitlyLinkedToOther ? 'ELSEWHERE' : 'OPEN';
}

export const linkRows = (links: readonly CompanyLink[] = []): LinkRow[] =>
  links.map((link, index) => ({
    ...pick(link, shared),
    id: `row-${index}`,
    link,
    hireDate: formats.date.display(link.hireDate) ?? '-',
    status: statusOf(link),
    explicitlyLinkedToOther: link.explicitlyLinkedToOther ?? false,
  }));
