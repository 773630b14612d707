import type { SetupTaskStatus } from '@vandrel/company/setup-tasks';
import { expect, test } from 'vitest';
import type { OnboardingTemplate } from '../records';
import { headerMessage, isDoneForNow } from './header-message';

const company = 'CSO_Company_Setup';
const fullService = 'CSO_Full_Service_Company_Setup';
const firms = 'CSO_Vandrel_Setup';
const signing = 'CSO_Document_Signing';

test.each<{ isInternalUser: boolean; statuses: Record<string, SetupTaskStatus>; title: string }>([
  {
    isInternalUser: false,
    statuses: { [company]: 'NOT_STARTED', [firms]: 'NOT_STARTED' },
    title: 'setup.home.welcome',
  },
  { isInternalUser: false, statuses: { [company]: 'IN_PROGRESS' }, title: 'setup.home.back' },
  // Without the firm's own area, the greeting never says that it is the firm's turn.
  { isInternalUser: false, statuses: { [fullService]: 'COMPLETED' }, title: 'setup.home.back' },
  {
    isInternalUser: false,
    statuses: { [fullService]: 'COMPLETED', [firms]: 'IN_PROGRESS' },
    title: 'setup.home.ourTurn',
  },
  {
    isInternalUser: true,
    statuses: { [fullService]: 'COMPLETED', [firms]: 'NOT_STARTED' },
    title: 'setup.home.yourTurn',
  },
  {
    isInternalUser: true,
    statuses: { [fullService]: 'COMPLETED', [firms]: 'COMPLETED', [signing]: 'NOT_STARTED' },
    title: 'setup.home.wrapUp',
  },
  {
    isInternalUser: false,
    statuses: { [firms]: 'COMPLETED', [signing]: 'COMPLETED' },
    title: 'setup.home.allSet',
  },
])(
  'Dashboard greeting for staff ($isInternalUser) with the areas $statuses: $title',
  ({ isInternalUser, statuses, title }) => {
    const templates = Object.entries(statuses).map(
      ([name, status]) => ({ name, status, numberOfCompletedActivities: 0 }) as OnboardingTemplate,
    );
    expect(headerMessage({ templates, isInternalUser }).title).toBe(title);
  },
);

test('A submitted setup shows as under review, even if the service only reports the step as on hold', () => {
  const activities = [
    { tasks: [{ name: 'SUBMIT_ONBOARDING', status: 'CREATED', onHoldDescription: 'SUBMIT_FAIL' }] },
  ];
  const templates = [
    { name: firms, status: 'COMPLETED' },
    { name: signing, status: 'IN_PROGRESS', activities },
  ] as OnboardingTemplate[];
  expect(headerMessage({ templates, isInternalUser: false }).subtitle).toBe('setup.home.submitted');
});

test.each<{ client: string; ownTemplate: object; firmsTemplate: object; isDone: boolean }>([
  {
    client: 'waits for the firm',
    ownTemplate: { isBlocked: true },
    firmsTemplate: { isBlocked: false },
    isDone: true,
  },
  {
    client: 'waits for colleagues',
    ownTemplate: { isBlocked: true },
    firmsTemplate: { isBlocked: true },
    isDone: false,
  },
  {
    client: 'has something left',
    ownTemplate: { isBlocked: false },
    firmsTemplate: { isBlocked: false },
    isDone: false,
  },
])('A client who $client is done for now: $isDone', ({ ownTemplate, firmsTemplate, isDone }) => {
  const open = { status: 'NOT_STARTED', isOnHold: false };
  const own = { ...open, name: signing, ...ownTemplate } as OnboardingTemplate;
  const ofFirm = { ...open, name: firms, ...firmsTemplate } as OnboardingTemplate;
  expect(isDoneForNow([own], [own, ofFirm])).toBe(isDone);
});
