import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { DocumentRecord } from '../data/records';
import { preferredNotification } from '../sharing/notification';
import { sharedWithNobody } from '../sharing/sharing';
import {
  isReadyToShare,
  loadShareSettings,
  type ShareSettings,
  shareUpdateOf,
  withValidPlacement,
} from './sharing-changes';

const before: ShareSettings = {
  sharing: { ...sharedWithNobody, groupIds: ['L1'], weids: ['W1'] },
  daysUntilDue: '14',
  placement: { onboarding: false, myDocuments: true },
  notification: { isOverridden: true, methods: ['sms', 'email'] },
  reachedCount: 12,
  recipients: { individuals: [], groups: {}, shareAllId: 'G1' },
};
const nothing = { groupsAdded: [], groupsRemoved: [], workersAdded: [], workersRemoved: [] };

test.each<[what: string, next: Partial<ShareSettings>, update: object | undefined]>([
  ['nothing', { notification: { isOverridden: true, methods: ['email', 'sms'] } }, undefined],
  ['no days any more', { daysUntilDue: '' }, { ackDaysUntilDue: 0 }],
  [
    'another place',
    { placement: { onboarding: true, myDocuments: false } },
    { onboarding: true, myDocumentsHide: true },
  ],
  [
    'everybody’s own way again',
    { notification: preferredNotification },
    { notificationOverrides: [] },
  ],
  [
    'more groups',
    { sharing: { ...before.sharing, groupIds: ['L1', 'L2'] } },
    { groupsAdded: ['L2'] },
  ],
  [
    'no way for people who are gone',
    { sharing: { ...sharedWithNobody, groupIds: ['L1'] }, notification: preferredNotification },
    { workersRemoved: ['W1'] },
  ],
])('Saving the share settings sends %s', (_what, next, update) => {
  const document = { acknowledge: true } as DocumentRecord;
  const sent = shareUpdateOf({ ...before, ...next }, before, document);
  expect(sent).toEqual(update && { ...nothing, ...update });
});

const onboarding: ShareSettings = {
  ...before,
  sharing: sharedWithNobody,
  daysUntilDue: '',
  placement: { onboarding: true, myDocuments: false },
};

test.each<
  [what: string, shared: ShareSettings, document: Partial<DocumentRecord>, isForNewWorkers: boolean]
>([
  ['to acknowledge', onboarding, { acknowledge: true }, true],
  ['that asks for nothing', onboarding, {}, false],
  ['that is due by a day', { ...onboarding, daysUntilDue: '5' }, { acknowledge: true }, false],
  [
    'for people chosen by name',
    { ...onboarding, sharing: { ...sharedWithNobody, weids: ['W1'] } },
    { acknowledge: true },
    false,
  ],
  [
    'that new workers go through already',
    { ...onboarding, daysUntilDue: '5' },
    { onboarding: true },
    true,
  ],
])(
  'Checks whether new employees can get a document %s',
  (_what, shared, document, isForNewWorkers) => {
    const { placement } = withValidPlacement(shared, document as DocumentRecord);
    const inOwnList = { onboarding: false, myDocuments: true };
    expect(placement).toEqual(isForNewWorkers ? onboarding.placement : inOwnList);
  },
);

test('A document that nobody could find can’t be shared, unless people are asked to upload it', () => {
  const nowhere: ShareSettings = {
    ...before,
    placement: { onboarding: false, myDocuments: false },
  };
  expect(isReadyToShare(nowhere, {} as DocumentRecord)).toBe(false);
  const uploadRequest = { companyDocumentRequest: true } as DocumentRecord;
  expect(isReadyToShare(nowhere, uploadRequest)).toBe(true);
});

test('A former employee is still listed among the recipients of a document', async () => {
  const { conditions } = signInToSandbox('admin');
  const ann = { weid: 'W9', name: { familyName: 'Reed', givenName: 'Ann' } };
  conditions.add({ address: 'share/document', body: { content: [{ individuals: [ann] }] } });
  const { sharing, recipients } = await loadShareSettings({
    document: { id: 'D1' } as DocumentRecord,
    shelf: { view: 'COMPANY', caid: 'A10071' },
  });
  expect(sharing.weids).toEqual(['W9']);
  expect(recipients.individuals).toContainEqual(ann);
});
