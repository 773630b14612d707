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

const storedSettings: ShareSettings = {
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
    { sharing: { ...storedSettings.sharing, groupIds: ['L1', 'L2'] } },
    { groupsAdded: ['L2'] },
  ],
  [
    'no way for people who are gone',
    { sharing: { ...sharedWithNobody, groupIds: ['L1'] }, notification: preferredNotification },
    { workersRemoved: ['W1'] },
  ],
])('Saving the share settings sends %s', (_what, next, update) => {
  const document = { acknowledge: true } as DocumentRecord;
  const sent = shareUpdateOf({ ...storedSettings, ...next }, storedSettings, document);
  expect(sent).toEqual(update && { ...nothing, ...update });
});

const onboarding: ShareSettings = {
  ...storedSettings,
  sharing: sharedWithNobody,
  daysUntilDue: '',
  placement: { onboarding: true, myDocuments: false },
};

test.each<{
  title: string;
  settings: ShareSettings;
  document: Partial<DocumentRecord>;
  isForNewWorkers: boolean;
}>([
  {
    title: 'to acknowledge',
    settings: onboarding,
    document: { acknowledge: true },
    isForNewWorkers: true,
  },
  { title: 'that asks for nothing', settings: onboarding, document: {}, isForNewWorkers: false },
  {
    title: 'that is due by a day',
    settings: { ...onboarding, daysUntilDue: '5' },
    document: { acknowledge: true },
    isForNewWorkers: false,
  },
  {
    title: 'for people chosen by name',
    settings: { ...onboarding, sharing: { ...sharedWithNobody, weids: ['W1'] } },
    document: { acknowledge: true },
    isForNewWorkers: false,
  },
  {
    title: 'that new workers go through already',
    settings: { ...onboarding, daysUntilDue: '5' },
    document: { onboarding: true },
    isForNewWorkers: true,
  },
])(
  'Checks whether new employees can get a document $title',
  ({ settings, document, isForNewWorkers }) => {
    const { placement } = withValidPlacement(settings, document as DocumentRecord);
    const inOwnList = { onboarding: false, myDocuments: true };
    expect(placement).toEqual(isForNewWorkers ? onboarding.placement : inOwnList);
  },
);

test('A document that nobody could find can’t be shared, unless people are asked to upload it', () => {
  const nowhere: ShareSettings = {
    ...storedSettings,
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
