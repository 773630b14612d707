import { forAnybody, type Routes, refuse, type SandboxPublicRequest } from '@vandrel/sandbox/area';
import { outsidePage, paragraphMarkup } from '@vandrel/sandbox/outside-page';
import type { World } from '@vandrel/sandbox/world';
import { schedulerScript } from './scheduler-script';

export const schedulerSitePath = '/sandbox/outside/scheduler';

interface Meeting {
  company: string;
  summary: string;
  minutes: number;
  time?: string;
}
const tokensOf = (world: World) =>
  world.sharedBook('scheduler tokens', () => new Map<string, { company: string; until: number }>());
const meetingsOf = (world: World) => world.sharedBook('meetings', () => new Map<string, Meeting>());

/** The token with which the portal identifies itself to the scheduler. */
export function newToken(world: World, company: string, hours: number): string {
  const token = ['embed', crypto.randomUUID(), crypto.randomUUID()].join('.');
  tokensOf(world).set(token, { company, until: world.now().getTime() + hours * 3_600_000 });
  return token;
}

function invite({ world, body }: SandboxPublicRequest) {
  const { token, email, name, summary, minutes } = body ?? {};
  const tokenOwner = tokensOf(world).get(`${token}`);
  if (!tokenOwner || tokenOwner.until <= world.now().getTime()) return refuse(401);
  if (!email || !(minutes > 0)) return refuse(400);
  const id = `sch-${meetingsOf(world).size + 1}`;
  meetingsOf(world).set(id, { company: tokenOwner.company, summary: `${summary}`, minutes });
  const address = `${schedulerSitePath}/meetings/${id}`;
  world.send({
    to: email,
    subject: `${tokenOwner.company} would like to meet you`,
    text: `Hello ${name}, choose a time at ${address}`,
  });
  return {
    scheduling_request_id: id,
    primary_select_url: address,
    dashboard_url: `${schedulerSitePath}/dashboard/${id}`,
    summary,
    duration: { minutes },
  };
}

const times = ['Monday, 9:00', 'Tuesday, 14:30', 'Thursday, 11:00'];
const offer = `<form method="post">${times.map((time) => `<p><button name="time" value="${time}">${time}</button>`).join('')}</form>`;

/** The page on which an applicant chooses the time of an interview. */
const choose = forAnybody(async ({ world, parameters, request }) => {
  const meeting = meetingsOf(world).get(parameters['id'] ?? '') ?? refuse(404);
  if (request.method === 'POST') {
    const form = await request.formData();
    const chosenTime = `${form.get('time')}`;
    if (times.includes(chosenTime)) meeting.time = chosenTime;
  }
  const { company, summary, minutes, time } = meeting;
  return outsidePage(
    summary,
    `${paragraphMarkup(`${company}, ${minutes} minutes`)}${time ? paragraphMarkup(`See you on ${time}.`) : offer}`,
  );
});

/** The website of the interview scheduler, which belongs to another company. */
export const schedulerSiteRoutes: Routes<'candidates'> = {
  [`GET ${schedulerSitePath}/button.js`]: forAnybody(
    () =>
      new Response(schedulerScript, {
        headers: { 'content-type': 'text/javascript; charset=utf-8' },
      }),
  ),
  [`POST ${schedulerSitePath}/meetings`]: forAnybody(invite),
  [`GET ${schedulerSitePath}/meetings/:id`]: choose,
  [`POST ${schedulerSitePath}/meetings/:id`]: choose,
  [`GET ${schedulerSitePath}/dashboard/:id`]: forAnybody(({ world, parameters }) => {
    const meeting = meetingsOf(world).get(parameters['id'] ?? '');
    return meeting
      ? outsidePage(
          meeting.summary,
          paragraphMarkup(meeting.time ?? 'No time has been chosen yet.'),
        )
      : refuse(404);
  }),
};
