import type { CompanyLink } from '@vandrel/company/links';
import { formats } from '@vandrel/quon/formats';
import { pick } from 'es-toolkit';

/** "ELSEWHERE": the record belongs to another user, so it can't be verified. */
export type LinkStatus = 'OPEN' | 'VERIFIED' | 'DECLINED' | 'ELSEWHERE';

const copied = ['userId', 'workerId', 'caid', 'clientName', 'clientNumber', 'phone', 'email', 'otherLinkedUserId'] as const;

export interface LinkRow extends Pick<CompanyLink, (typeof copied)[number]> {
  /** Only for automation. */
  id: string;
  link: CompanyLink;
  hireDate: string;
  status: LinkStatus;
  explicitlyLinkedToOther: boolean;
}

function statusOf({ verification, explicitlyLinkedToOther }: CompanyLink): LinkStatus {
  return verification ?? (explicitlyLinkedToOther ? 'ELSEWHERE' : 'OPEN');
}

export const linkRows = (links: readonly CompanyLink[] = []): LinkRow[] =>
  links.map((link, at) => ({
    ...pick(link, copied),
    id: `row-${at}`,
    link,
    hireDate: formats.date.display(link.hireDate) ?? '-',
    status: statusOf(link),
    explicitlyLinkedToOther: link.explicitlyLinkedToOther ?? false,
  }));
