import { envelopeEvents } from '@vandrel/company/envelopes';
import { escape as escaped } from 'es-toolkit';
import { forAnybody, refuse } from './area';
import type { DocumentsToSign, SigningEvent } from './documents-to-sign';
import { outsidePage } from './outside-page';
import type { Company, World } from './world';

const buttons: Readonly<Record<SigningEvent, string>> = {
  signing_complete: 'Sign',
  decline: 'Decline to sign',
  cancel: 'Close',
  id_check_failed: 'Fail the identity check',
};
const isEvent = (text: string): text is SigningEvent => Object.hasOwn(buttons, text);
const outcomeTexts: Readonly<Record<string, string>> = {
  [envelopeEvents.signed]: 'You have signed.',
  [envelopeEvents.declined]: 'You have declined to sign.',
  [envelopeEvents.unverified]:
    'We couldn’t confirm your identity. Ask for the documents to be sent again.',
  [envelopeEvents.ended]: 'The time to sign has run out. Ask for the documents to be sent again.',
};

/** True if the signer can be sent back there: it must be the full address of a page. */
export const isReturnAddress = (returnTo: unknown): returnTo is string =>
  typeof returnTo === 'string' && /^https?:/.test(returnTo) && URL.canParse(returnTo);

/** Returns the address to which the signer returns. Its host is always replaced with this one. */
function returnAddressOf(returnTo: string, envelopeId: string, event: SigningEvent): string {
  const url = new URL(returnTo, 'http://portal');
  url.searchParams.set('envelopeId', envelopeId);
  url.searchParams.set('signingEvent', event);
  return `${url.pathname.replace(/^\/+/, '/')}${url.search}${url.hash}`;
}

/**
 * The website of another company, on which signers read and sign documents of an area.
 * `documentsOf` returns all documents that may have a link.
 */
export function signingSite(
  area: string,
  documentsOf: (company: Company, world: World) => readonly DocumentsToSign[],
) {
  const site = `/sandbox/outside/signing/${area}` as const;

  const page = forAnybody(async ({ world, parameters: { caid = '', token = '' }, request }) => {
    const company = world.company(caid);
    const documents = company && documentsOf(company, world).find(({ links }) => links.has(token));
    if (!documents)
      return outsidePage(
        'Documents to sign',
        '<p role="status">This link doesn’t work anymore.',
        404,
      );
    const now = world.now().getTime();
    const { name, signer, envelopeId, links } = documents;
    if (request.method === 'POST') {
      const form = await request.formData();
      const event = `${form.get('event')}`;
      if (!isEvent(event)) return refuse(400);
      if (documents.canBeSigned(now)) documents.end(event, now);
      const returnTo = links.get(token);
      if (returnTo)
        return new Response(null, {
          status: 303,
          headers: { location: returnAddressOf(returnTo, envelopeId, event) },
        });
      if (event === 'cancel')
        return outsidePage(name, '<p role="status">You can sign later, with the same link.');
    }
    const buttonMarkup = Object.entries(buttons).map(
      ([event, text]) => `<button name="event" value="${event}">${text}</button>`,
    );
    const formOrOutcome = documents.canBeSigned(now)
      ? `<form method="post">${buttonMarkup.join(' ')}</form>`
      : `<p role="status">${outcomeTexts[documents.stateAt(now)]}`;
    const introduction = escaped(`${signer.name} signs for ${company.name}.`);
    return outsidePage(name, `<p>${introduction}</p>${formOrOutcome}`);
  });

  return {
    signingAddress: ({ caid }: Company, token: string): string => `${site}/${caid}/${token}`,
    signingPages: {
      [`GET ${site}/:caid/:token` as const]: page,
      [`POST ${site}/:caid/:token` as const]: page,
    },
  };
}
