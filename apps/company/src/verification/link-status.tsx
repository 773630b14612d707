import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import type { LinkStatus } from './link-rows';
import type { LinkKey } from './texts/en';

export const statusTexts = {
  OPEN: 'companyVerification.status.OPEN',
  VERIFIED: 'companyVerification.status.VERIFIED',
  DECLINED: 'companyVerification.status.DECLINED',
  ELSEWHERE: 'companyVerification.status.ELSEWHERE',
} as const satisfies Record<LinkStatus, LinkKey>;
const looks = {
  OPEN: 'WARNING',
  VERIFIED: 'SUCCESS',
  DECLINED: 'NEUTRAL',
  ELSEWHERE: 'ERROR',
} as const satisfies Record<LinkStatus, string>;

export const LinkStatusText = ({ status }: { status: LinkStatus }) => (
  <QelStatusIndicator statusType={looks[status]} text={statusTexts[status]} />
);
