import { forAnybody, type Routes, refuse } from '@vandrel/sandbox/area';
import { outsidePage, paragraphMarkup } from '@vandrel/sandbox/outside-page';
import { compact } from 'es-toolkit';
import { offerStates } from '../src/candidates/codes';
import type { Salary } from '../src/records';
import type { KeptOffer } from './candidates-book';
import { configurationsOf } from './postings-rights';

const site = '/sandbox/outside/offers';
export const offerAddress = (caid: string, { token }: KeptOffer): string =>
  `${site}/${caid}/${token}`;

/** True while the applicant can still accept the offer. */
const isOpenOffer = ({ state, answerBy }: KeptOffer, today: string): boolean =>
  state === offerStates.sent && (!answerBy || answerBy >= today);

export function salaryText({ minimumPay, maximumPay, payPeriod }: Salary): string {
  const amounts = compact([minimumPay, maximumPay]).map((amount) => `$${amount}`);
  const range = amounts.join(' to ');
  const pay = minimumPay ? range : `up to ${range}`;
  return payPeriod ? `${pay} per ${payPeriod.toLowerCase()}` : pay;
}

const dayText = (day: string) =>
  new Intl.DateTimeFormat('en', { dateStyle: 'long', timeZone: 'UTC' }).format(new Date(day));

const stateTexts: Readonly<Record<string, string>> = {
  [offerStates.accepted]: 'You have accepted this offer.',
  [offerStates.declined]: 'You have declined this offer.',
  [offerStates.withdrawn]: 'This offer has been withdrawn.',
};
const buttons = `<form method="post">
  <button name="answer" value="${offerStates.accepted}">Accept</button>
  <button name="answer" value="${offerStates.declined}">Decline</button>
</form>`;

/** The page on which an applicant reads and answers an offer. */
const offerPage = forAnybody(async ({ world, parameters, request }) => {
  const company = world.company(parameters['caid'] ?? '');
  const book =
    company && configurationsOf(company).length > 0 ? world.book('candidates', company) : undefined;
  const offer = book?.offers.find(({ token }) => token === parameters['token']);
  // An offer is deleted with its job.
  if (!company || !book || !offer || !book.postings.applications.includes(offer.application))
    return refuse(404);
  const { application, text, salary, startDate, answerBy, sender } = offer;
  const { applicant, posting } = application;
  const isOpen = isOpenOffer(offer, company.today);
  if (request.method === 'POST' && isOpen) {
    const form = await request.formData();
    const answer = `${form.get('answer')}`;
    if (answer !== offerStates.accepted && answer !== offerStates.declined) return refuse(400);
    offer.state = answer;
    const name = `${applicant.firstName} ${applicant.lastName}`;
    const verb = answer === offerStates.accepted ? 'accepts' : 'declines';
    world.send({ to: sender, subject: `${name} ${verb} your offer`, text: posting.details.title });
  }
  const facts = compact([
    salary && `Pay: ${salaryText(salary)}`,
    `First day: ${dayText(startDate)}`,
    answerBy && `Please answer by ${dayText(answerBy)}.`,
  ]);
  const expiredText = isOpen ? undefined : 'This offer has expired.';
  const stateText = stateTexts[offer.state] ?? expiredText;
  const below = stateText ? `<p role="status"><strong>${stateText}</strong>` : buttons;
  return outsidePage(
    `${posting.details.title} at ${company.name}`,
    `${paragraphMarkup(text)}${paragraphMarkup(facts.join('\n'))}${below}`,
  );
});

export const offerPageRoutes: Routes<'candidates'> = {
  [`GET ${site}/:caid/:token`]: offerPage,
  [`POST ${site}/:caid/:token`]: offerPage,
};
