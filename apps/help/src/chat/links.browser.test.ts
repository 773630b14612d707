import { hashQuery } from '@vandrel/framework/hash-query';
import { expect, test } from 'vitest';
import { buildDownloadUrl } from './files';
import { hasLink, openMessageLink } from './links';

test('A chat link opens its application and keeps the other parts of the address', () => {
  hashQuery.replace({ mode: 'admin', app: 'TASKS' });
  openMessageLink({ links: [{ appCode: 'PAY', caid: '123', mode: null }, { appCode: 'OTHER' }] });
  expect(hashQuery.read()).toEqual({ mode: 'admin', app: 'PAY', clients: '123' });
});

test('A chat link without a target counts as missing', () => {
  expect(hasLink({})).toBe(false);
  expect(hasLink({ links: [{ appCode: null }] })).toBe(false);
  expect(hasLink({ links: [{ appCode: 'PAY' }] })).toBe(true);
});

test.each([
  ['/chat-rem/files/1?size=2', `${location.origin}/chat-rem/files/1?size=2&conversationId=a%2Fb`],
  ['HTTP://files.example/1', 'https://files.example/1?conversationId=a%2Fb'],
  ['https://files.example/1?conversationId=c', 'https://files.example/1?conversationId=c'],
  ['javascript:alert(1)', ''],
  ['files/1', ''],
])('A chat file at %s gets a safe download address', (contentUrl, expected) => {
  expect(buildDownloadUrl(contentUrl, 'a/b')).toBe(expected);
});
