import type { SetupTaskStatus } from '@vandrel/company/setup-tasks';
import { expect, test } from 'vitest';
import type { OnboardingTemplate } from '../records';
import { headerMessage, isDoneForNow } from './header-message';

const company = 'CSO_Company_Setup';
const fullService = 'CSO_Full_Service_Company_Setup';
const firms = 'CSO_Vandrel_Setup';
const signing = 'CSO_Document_Signing';

test.each<[isInternalUser: boolean, statuses: Record<string, SetupTaskStatus>, title: string]>([
  [false, { [company]: 'NOT_STARTED', [firms]: 'NOT_STARTED' }, 'setup.home.welcome'],
  [false, { [company]: 'IN_PROGRESS' }, 'setup.home.back'],
  // Without the firm's own area, the greeting never says that it is the firm's turn.
  [false, { [fullService]: 'COMPLETED' }, 'setup.home.back'],
  [false, { [fullService]: 'COMPLETED', [firms]: 'IN_PROGRESS' }, 'setup.home.ourTurn'],
  [true, { [fullService]: 'COMPLETED', [firms]: 'NOT_STARTED' }, 'setup.home.yourTurn'],
  [
    true,
    { [fullService]: 'COMPLETED', [firms]: 'COMPLETED', [signing]: 'NOT_STARTED' },
    'setup.home.wrapUp',
  ],
  [false, { [firms]: 'COMPLETED', [signing]: 'COMPLETED' }, 'setup.home.allSet'],
])(
  'Dashboard greeting for staff (%s) with the areas %o: %3$s',
  (isInternalUser, statuses, title) => {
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

test.each<[who: string, ownTemplate: object, firmsTemplate: object, isDone: boolean]>([
  ['waits for the firm', { isBlocked: true }, { isBlocked: false }, true],
  ['waits for colleagues', { isBlocked: true }, { isBlocked: true }, false],
  ['has something left', { isBlocked: false }, { isBlocked: false }, false],
])('A client who %s is done for now: %4$s', (_, ownTemplate, firmsTemplate, expected) => {
  const open = { status: 'NOT_STARTED', isOnHold: false };
  const own = { ...open, name: signing, ...ownTemplate } as OnboardingTemplate;
  const ofFirm = { ...open, name: firms, ...firmsTemplate } as OnboardingTemplate;
  expect(isDoneForNow([own], [own, ofFirm])).toBe(expected);
});
