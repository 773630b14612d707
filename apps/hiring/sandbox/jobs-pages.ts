import { forUser, type Routes, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { outsidePage, paragraphMarkup } from '@vandrel/sandbox/outside-page';
import { escape as escaped, orderBy } from 'es-toolkit';
import { canConnectJobBoard, type KeptJob } from './jobs-book';

const site = '/sandbox/outside/job-board';
const boardPage = (title: string, body: string) => outsidePage(`${title} · Job board`, body);

/** The job board's addresses in the registry. */
export const jobBoardAddresses = Object.fromEntries(
  ['connect', 'recent', 'sponsor', 'sponsoredJobs.info', 'terms'].map((name) => [
    `tovlik.hiring.remote.partner.indeed.${name}.url`,
    `${site}/${name.replace('.', '/')}`,
  ]),
);

type AreaRequest = SandboxRequest<'jobs'>;

const askToAgree = (asked: AreaRequest) =>
  canConnectJobBoard(asked.user)
    ? boardPage(
        'Connect your account',
        `<p>Vandrel wants to post and sponsor jobs for ${escaped(asked.company.name)}, and to read who applies.</p>
         <form method="post"><button name="answer" value="allow">Allow</button> <button name="answer" value="refuse">Don’t allow</button></form>`,
      )
    : refuse(403);

async function connect(asked: AreaRequest): Promise<Response> {
  if (!canConnectJobBoard(asked.user)) return refuse(403);
  const form = await asked.request.formData();
  const isAllowed = form.get('answer') === 'allow';
  if (isAllowed) Object.assign(asked.book, { isConnected: true, isConnectionExpired: false });
  const title = isAllowed ? 'Your account is connected' : 'Your account is not connected';
  return boardPage(title, paragraphMarkup('You can close this window.'));
}

const sponsored = ({ budget }: KeptJob) =>
  budget?.plan ? `${budget.amount} / ${budget.plan}` : 'not sponsored';
const rowOf = (job: KeptJob) =>
  `<tr><td>${escaped(job.title ?? '–')}<td>${job.status}<td>${sponsored(job)}</tr>`;
/**
 * Lists the latest jobs of all companies of the user, because the request doesn't tell from which
 * company they come.
 */
const jobsPage = (title: string) =>
  forUser(({ companies, world }) => {
    const books = companies.map((company) => ({ company, book: world.book('jobs', company) }));
    const tables = books.map(({ company, book }) => {
      const latest = orderBy(book.jobs, ['postedAt'], ['desc']).slice(0, 20);
      return `<h2>${escaped(company.name)}</h2><table>${latest.map(rowOf).join('')}</table>`;
    });
    return boardPage(title, tables.join(''));
  });
const textPage = (title: string, text: string) =>
  forUser(() => boardPage(title, paragraphMarkup(text)));

export const jobBoardSiteRoutes: Routes<'jobs'> = {
  [`GET ${site}/connect`]: askToAgree,
  [`POST ${site}/connect`]: connect,
  [`GET ${site}/recent`]: jobsPage('Your jobs'),
  [`GET ${site}/sponsor`]: jobsPage('Sponsor your jobs'),
  [`GET ${site}/sponsoredJobs/info`]: textPage(
    'Sponsored jobs',
    'They are shown before others for as long as you pay for it.',
  ),
  [`GET ${site}/terms`]: textPage(
    'Terms',
    'The job board shows your jobs to everyone.\nOnly you see who applies.',
  ),
};
