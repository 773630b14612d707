import { forAnybody, type Routes, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { outsidePage, paragraphMarkup } from '@vandrel/sandbox/outside-page';
import { compact, escape as escaped } from 'es-toolkit';
import { jobStates } from '../src/codes';
import { salaryText } from './candidate-offer-page';
import { isPublic, type KeptPosting } from './postings-phases';
import { configurationsOf } from './postings-rights';
import { answersIn, questionFields } from './preferences-answers';
import { bannerOf } from './preferences-banner';
import { portalSitePath, portalsOf } from './preferences-portal';

const site = '/sandbox/outside/openings';
export const applyUrlOf = (caid: string, { id }: KeptPosting): string => `${site}/${caid}/${id}`;

/** The partners that promote a job on their own pages. */
const partners: Readonly<Record<string, string>> = { jobtarget: 'JobTarget', findem: 'Findem' };
export const partnerUrlOf = (
  partner: 'jobtarget' | 'findem',
  caid: string,
  { id }: KeptPosting,
): string => `/sandbox/outside/promoted/${partner}/${caid}/${id}`;

const contactFields = {
  firstName: { label: 'First name', type: 'text', autocomplete: 'given-name' },
  lastName: { label: 'Last name', type: 'text', autocomplete: 'family-name' },
  email: { label: 'Email', type: 'email', autocomplete: 'email' },
} as const;
const textIn = (sent: FormData | undefined, name: string) => `${sent?.get(name) ?? ''}`.trim();

/** `missing` has the required questions that the applicant left empty. */
function form(questions: string, sent?: FormData, missing: readonly string[] = []): string {
  const fields = Object.entries(contactFields).map(
    ([name, { label, type, autocomplete }]) =>
      `<p><label>${label} <input name="${name}" type="${type}" autocomplete="${autocomplete}" value="${escaped(textIn(sent, name))}" required></label>`,
  );
  const complaint =
    missing.length > 0
      ? `<div role="alert">${paragraphMarkup(`Still missing:\n${missing.join('\n')}`)}</div>`
      : '';
  return `${complaint}<form method="post">${fields.join('')}${questions}<p><button>Apply</button></form>`;
}

/** The public page on which anyone can read about a job and apply. */
const opening = forAnybody(async ({ world, parameters, request }) => {
  const company = world.company(parameters['caid'] ?? '');
  const book =
    company && configurationsOf(company).length > 0 ? world.book('postings', company) : undefined;
  const posting = book?.find(parameters['jobPostId']);
  if (!company || !book || !posting || !isPublic(posting, book.now())) return refuse(404);
  const { details, state } = posting;
  const questionnaire = book.questionnaireOf(posting) ?? { questions: [] };
  const place = book.locations.find(({ id }) => id === details.locationId)?.name;
  const portal = portalsOf(world).find(({ caid }) => caid === company.caid)!;
  const linkToAllJobs = `<p><a href="${portalSitePath}/${portal.urlName}">All jobs of ${escaped(portal.companyName)}</a>`;
  const facts = compact([portal.companyName, place, details.salary && salaryText(details.salary)]);
  const description = `<p>${escaped(facts.join(' · '))}</p>${paragraphMarkup(details.description)}`;
  const page = (below: string, status?: number) =>
    outsidePage(details.title, `${bannerOf(portal)}${description}${below}${linkToAllJobs}`, status);
  if (state !== jobStates.active)
    return page(paragraphMarkup('Nobody can apply for this job any more.'));
  if (request.method !== 'POST') return page(form(questionFields(questionnaire)));

  const sentForm = await request.formData();
  const firstName = textIn(sentForm, 'firstName');
  const lastName = textIn(sentForm, 'lastName');
  const email = textIn(sentForm, 'email');
  const { answers, missing } = answersIn(questionnaire, sentForm);
  const missingContacts = compact([
    !firstName && 'First name',
    !lastName && 'Last name',
    !email.includes('@') && 'Email',
  ]);
  const allMissing = [...missingContacts, ...missing];
  if (allMissing.length > 0)
    return page(form(questionFields(questionnaire, sentForm), sentForm, allMissing), 422);
  book.receive(
    posting,
    { firstName, lastName, email },
    { answers: answers.length > 0 ? answers : undefined },
  );
  return page(paragraphMarkup(`Thank you, ${firstName}. We will write to you.`));
});

const promoted = ({ parameters, book }: SandboxRequest<'postings'>): Response => {
  const partner = partners[parameters['partner'] ?? ''];
  const posting = book.find(parameters['jobPostId']);
  return partner && posting
    ? outsidePage(
        `${posting.details.title} · ${partner}`,
        paragraphMarkup('This job is promoted here.'),
      )
    : refuse(404);
};

export const postingPageRoutes: Routes<'postings'> = {
  [`GET ${site}/:caid/:jobPostId`]: opening,
  [`POST ${site}/:caid/:jobPostId`]: opening,
  'GET /sandbox/outside/promoted/:partner/:caid/:jobPostId': promoted,
};
