export const en = {
  'setup.coverage.acceptance': 'Accept or decline',
  'setup.coverage.coverage': 'Coverage',
  'setup.coverage.submit': 'Submit',
  'setup.coverage.acceptOrDecline': 'Accept or decline the coverage',
  'setup.coverage.question': 'Do you want this coverage?',
  'setup.coverage.yes': 'Yes',
  'setup.coverage.no': 'No',
  'setup.coverage.for': 'Coverage for {0}',
  'setup.coverage.from': 'Coverage start date',
  'setup.coverage.declined': 'Coverage declined',
  'setup.coverage.declined.text': 'Selected no for {0}',
  'setup.coverage.accepting': 'Coverage for {0} from {1}',
  'setup.coverage.done': 'Thank you',
  'setup.coverage.done.accepted': 'We’re setting up your coverage.',
  'setup.coverage.done.declined': 'We won’t set up this coverage.',
};
export type Key = keyof typeof en;
