import { expect, test } from 'vitest';
import type { DocumentRecord } from '../data/records';
import { addressOf, canonicalizeUrl } from './links';

test.each([
  ['osha.example/posters', 'http://osha.example/posters'],
  ['HTTPS://osha.example', 'HTTPS://osha.example'],
  ['javascript:alert(1)', undefined],
  ['osha.example:8080', undefined],
  ['ftp://osha.example', undefined],
  ['https://osha.example/a b', undefined],
  ['', undefined],
])('A link with the address "%s" opens as %s', (text, address) => {
  expect(canonicalizeUrl(text)).toBe(address);
});

const view = { referenceType: 'view', referenceValue: 'https://i9.example/view' };
const download = { referenceType: 'Download', referenceValue: 'https://i9.example/file' };
test.each<[Partial<DocumentRecord>, string | undefined, string | undefined]>([
  [
    { externalReferences: [download, view], webLink: 'a.example' },
    view.referenceValue,
    download.referenceValue,
  ],
  [{ externalReferences: [view], classification: 'I9' }, view.referenceValue, view.referenceValue],
  [{ externalReferences: [view] }, view.referenceValue, undefined],
  [{ externalReferences: [], webLink: 'a.example' }, 'a.example', 'a.example'],
])(
  'The document %j opens at %s and is downloaded from %s',
  (document, openedAddress, downloadedAddress) => {
    expect(addressOf(document as DocumentRecord, 'VIEW')).toEqual(openedAddress);
    expect(addressOf(document as DocumentRecord, 'DOWNLOAD')).toEqual(downloadedAddress);
  },
);
