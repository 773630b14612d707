import { expect, test, vi } from 'vitest';
import { type Envelope, envelopeStateOf, signedEnvelopeIds } from './envelopes';

const sentEnvelope: Envelope = {
  envelopeId: 'E1',
  status: 'SENT',
  webhookInformation: { eventType: 'ENVELOPE_SENT' },
};
const signed: Envelope = {
  envelopeId: 'E1',
  webhookInformation: { eventType: 'ENVELOPE_COMPLETED' },
};

test.each<[envelope: Envelope, justSigned: string[], state: string]>([
  [sentEnvelope, [], 'unsigned'],
  [sentEnvelope, ['E2', 'E1'], 'confirming'],
  [sentEnvelope, ['E2'], 'unsigned'],
  [signed, ['E1'], 'signed'],
  [{ envelopeId: 'E1', status: 'DELIVERY_FAILED' }, [], 'undelivered'],
  [{ ...sentEnvelope, status: 'DELIVERY_FAILED' }, [], 'undelivered'],
  [
    {
      envelopeId: 'E1',
      status: 'VOIDED',
      webhookInformation: { eventType: 'ENVELOPE_RESENT' as any },
    },
    [],
    'expired',
  ],
  [{ envelopeId: 'E1' }, [], 'unsigned'],
])('Envelope %j, with %j just signed, is %s', (envelope, justSigned, state) => {
  expect(envelopeStateOf(envelope, justSigned)).toBe(state);
});

test('The ID of a signed envelope is removed from the URL and remembered until the tab is closed', () => {
  const sessionValues = new Map<string, string>();
  const page = { href: '' };
  vi.stubGlobal('location', page);
  vi.stubGlobal('history', {
    state: null,
    replaceState: (_state: unknown, _title: string, href: string) => Object.assign(page, { href }),
  });
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => sessionValues.get(key),
    setItem: (key: string, value: string) => sessionValues.set(key, value),
  });
  const comeBack = (search: string) => {
    page.href = `https://portal.example/?lang=es${search}#?app=A&route=b`;
    return signedEnvelopeIds();
  };
  expect(comeBack('&envelopeId=E1&signingEvent=signing_complete')).toEqual(['E1']);
  expect(page.href).toBe('https://portal.example/?lang=es#?app=A&route=b');
  expect(comeBack('&envelopeId=E2&signingEvent=cancel')).toEqual(['E1']);
  expect(page.href).toBe('https://portal.example/?lang=es#?app=A&route=b');
  expect(comeBack('&envelopeId=E3&signingEvent=signing_complete')).toEqual(['E1', 'E3']);
  expect(comeBack('')).toEqual(['E1', 'E3']);
});
