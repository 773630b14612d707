import { afterEach, expect, test, vi } from 'vitest';
import { type Envelope, returnAddress, signingReturn, stateOf } from './envelopes';

afterEach(() => vi.unstubAllGlobals());

const sent: Envelope = { envelopeId: 'E1', status: 'SENT', webhookInformation: { eventType: 'ENVELOPE_SENT' } };
const signed: Envelope = { envelopeId: 'E1', webhookInformation: { eventType: 'ENVELOPE_COMPLETED' } };

test.each<[envelope: Envelope, search: string, state: string]>([
  [sent, '', 'unsigned'],
  [sent, '?envelopeId=E1&signingEvent=signing_complete', 'confirming'],
  [sent, '?envelopeId=E2&signingEvent=signing_complete', 'unsigned'],
  [sent, '?envelopeId=E1&signingEvent=decline', 'unsigned'],
  [sent, '?signedBefore=E1&signedBefore=E2&envelopeId=E3&signingEvent=cancel', 'confirming'],
  [signed, '?envelopeId=E1&signingEvent=decline', 'signed'],
  [{ envelopeId: 'E1', status: 'DELIVERY_FAILED' }, '', 'undelivered'],
  [{ ...sent, status: 'DELIVERY_FAILED' }, '', 'undelivered'],
  [{ envelopeId: 'E1', status: 'VOIDED', webhookInformation: { eventType: 'ENVELOPE_RESENT' as any } }, '', 'expired'],
  [{ envelopeId: 'E1' }, '', 'unsigned'],
])('%j, back with "%s", is %s', (envelope, search, state) => {
  expect(stateOf(envelope, signingReturn(search))).toBe(state);
});

test.each([
  ['envelopeId=E1&signingEvent=cancel', ''],
  ['signedBefore=E1&envelopeId=E2&signingEvent=signing_complete', '&signedBefore=E1&signedBefore=E2'],
])('a signer with "%s" comes back to where they were, with "%s" of earlier visits', (former, kept) => {
  vi.stubGlobal('location', { href: `https://portal.example/?lang=es&${former}#?app=A&route=b` });
  expect(returnAddress()).toBe(`https://portal.example/?lang=es${kept}#?app=A&route=b`);
});
