import { onlyIf, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { type Refusal, refuseWith } from './messages';

/** For whoever may look at a company’s taxes, or may change them. */
export const forViewers = onlyIf(({ world, company, user }: SandboxRequest<any>) =>
  world.book('company', company).maySee(user, 'taxCenter'),
);
export const forEditors =
  <Name>(work: (asked: SandboxRequest<Name>) => unknown) =>
  (asked: SandboxRequest<Name>): unknown => {
    if (!asked.world.book('company', asked.company).mayChange(asked.user, 'taxCenter')) return refuse(403);
    const answer = work(asked);
    return isRefusal(answer) ? refuseWith(answer, asked) : answer;
  };

const isRefusal = (answer: unknown): answer is Refusal => typeof answer === 'object' && answer !== null && 'id' in answer;

/** Of the pages on which administrators settle them. */
export const taxAppDefaults = {
  isHidden: true,
  modes: ['admin', 'applications', 'support'],
  // They belong to the company settings, and staff go on to the next client from here, too.
  systemAppCode: 'CMP',
  multiSelect: 'CLIENT_SEARCH',
  for: ['admin', 'bookkeeper', 'advisor', 'staff'],
} as const;
