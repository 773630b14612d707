import { type Asked, forAnybody, type Routes, refuse } from '@vandrel/sandbox/area';
import { outsidePage, paragraphs } from '@vandrel/sandbox/outside-page';
import { escape as escaped } from 'es-toolkit';
import { jobStates } from '../src/codes';
import { isPublic, type KeptPosting } from './postings-phases';
import { configurationsOf } from './postings-rights';

const site = '/sandbox/outside/openings';
export const applyUrlOf = (caid: string, { id }: KeptPosting): string => `${site}/${caid}/${id}`;

/** What others than the company’s own pages make of a posting. */
const partners: Readonly<Record<string, string>> = { jobtarget: 'JobTarget', findem: 'Findem' };
export const partnerUrlOf = (partner: 'jobtarget' | 'findem', caid: string, { id }: KeptPosting): string =>
  `/sandbox/outside/promoted/${partner}/${caid}/${id}`;

const form = `<form method="post">
  <p><label>First name <input name="firstName" required></label>
  <p><label>Last name <input name="lastName" required></label>
  <p><label>Email <input name="email" type="email" required></label>
  <p><button>Apply</button>
</form>`;

/** Where anybody reads about a job, and applies. */
const opening = forAnybody(async ({ world, parameters, request }) => {
  const company = world.company(parameters['caid'] ?? '');
  const book = company && configurationsOf(company).length > 0 ? world.book('postings', company) : undefined;
  const posting = book?.find(parameters['jobPostId']);
  if (!company || !book || !posting || !isPublic(posting, book.now())) return refuse(404);
  const { details, state } = posting;
  const isOpen = state === jobStates.active;
  let below = isOpen ? form : paragraphs('Nobody can apply for this job any more.');
  if (request.method === 'POST' && isOpen) {
    const sent = await request.formData();
    const [firstName = '', lastName = '', email = ''] = ['firstName', 'lastName', 'email'].map((name) => `${sent.get(name) ?? ''}`.trim());
    if (!firstName || !lastName || !email.includes('@')) return refuse(400);
    book.apply(posting, { firstName, lastName, email });
    below = paragraphs(`Thank you, ${firstName}. We will write to you.`);
  }
  const place = book.locations.find(({ id }) => id === details.locationId)?.name;
  return outsidePage(
    details.title,
    `<p>${escaped([company.name, place].filter(Boolean).join(' · '))}</p>${paragraphs(details.description)}${below}`,
  );
});

const promoted = ({ parameters, book }: Asked<'postings'>): Response => {
  const partner = partners[parameters['partner'] ?? ''];
  const posting = book.find(parameters['jobPostId']);
  return partner && posting ? outsidePage(`${posting.details.title} · ${partner}`, paragraphs('This job is promoted here.')) : refuse(404);
};

export const postingPages: Routes<'postings'> = {
  [`GET ${site}/:caid/:jobPostId`]: opening,
  [`POST ${site}/:caid/:jobPostId`]: opening,
  'GET /sandbox/outside/promoted/:partner/:caid/:jobPostId': promoted,
};
