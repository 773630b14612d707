import { type Routes, refuse } from '@vandrel/sandbox/area';
import type { SchedulingRequest } from '../src/candidates/records';
import { type AreaRequest, aboutApplication, forFullHiringUsers } from './candidate-rights';
import type { KeptApplication } from './postings-book';
import { newToken } from './scheduler-site';

const invitationsOf = (
  { book }: AreaRequest,
  { applicant }: KeptApplication,
): SchedulingRequest[] =>
  book.invitations.flatMap((one) => (one.applicant === applicant ? one.invitation : []));

/** The scheduler's ID shows whether the invitation was already saved. */
function keep(asked: AreaRequest, { applicant }: KeptApplication): void {
  const { book, body } = asked;
  const {
    schedulingId,
    schedulingUrl,
    dashboardUrl,
    summary,
    companyName,
    duration,
  }: Partial<SchedulingRequest> = body ?? {};
  if (!schedulingId)
    refuse(400, { reason: 'See `SchedulingRequest` in `apps/hiring/src/candidates/records`.' });
  if (book.invitations.some(({ invitation }) => invitation.schedulingId === schedulingId)) return;
  const created = asked.world.now().toISOString();
  const invitation = {
    schedulingId,
    schedulingUrl,
    dashboardUrl,
    summary,
    companyName,
    duration,
    created,
  };
  book.invitations.unshift({ applicant, invitation });
}

function token({ world, body }: AreaRequest): string {
  const { tenantName, expiryHours } = body ?? {};
  return tenantName && expiryHours > 0 ? newToken(world, tenantName, expiryHours) : refuse(400);
}

const invitations = '/canman-rem/account/:caid/applicant/:applicantId/scheduling';
export const schedulingRoutes: Routes<'candidates'> = {
  [`GET ${invitations}`]: aboutApplication(invitationsOf, 'tools'),
  [`POST ${invitations}`]: aboutApplication(keep, 'tools'),
  'POST /canman-rem/account/:caid/scheduling/jwt': forFullHiringUsers(token),
};
