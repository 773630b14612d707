import { onlyIf, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { type Refusal, refuseWith } from './messages';

/**
 * Returns a route that answers only users who may see the company's taxes. `forEditors` does the
 * same for those who may change them.
 */
export const forViewers = onlyIf(({ world, company, user }: SandboxRequest<any>) =>
  world.book('company', company).maySee(user, 'taxCenter'),
);
export const forEditors =
  <Name>(handle: (request: SandboxRequest<Name>) => unknown) =>
  (request: SandboxRequest<Name>): unknown => {
    const { world, company, user } = request;
    const mayChange = world.book('company', company).mayChange(user, 'taxCenter');
    if (!mayChange) return refuse(403);
    const answer = handle(request);
    return isRefusal(answer) ? refuseWith(answer, request) : answer;
  };

const isRefusal = (answer: unknown): answer is Refusal =>
  typeof answer === 'object' && answer !== null && 'id' in answer;

/** The common settings of the pages on which administrators complete tax tasks. */
export const taxAppDefaults = {
  isHidden: true,
  modes: ['admin', 'applications', 'support'],
  // The pages belong to the company settings. Staff can select the next client there.
  systemAppCode: 'CMP',
  multiSelect: 'CLIENT_SEARCH',
  for: ['admin', 'bookkeeper', 'advisor', 'staff'],
} as const;
