export const en = {
  'taxes.numbers.title': 'Missing Social Security numbers',
  'taxes.numbers.why':
    'Tax agencies need a number for everyone you pay. We can email your employees to ask for theirs.',
  'taxes.numbers.enter':
    'If you know a number, open the employee, and enter it under their personal details.',
  'taxes.numbers.onlyLook':
    'Tax agencies need a number for everyone you pay. An administrator who can change taxes can remind these employees.',
  'taxes.numbers.name': 'Name',
  'taxes.numbers.id': 'ID',
  'taxes.numbers.reminder': 'Reminder',
  'taxes.numbers.remind': 'Remind',
  'taxes.numbers.reminded': 'Reminded',
  'taxes.numbers.notYet': 'Not yet reminded',
  'taxes.numbers.noId': 'Needs an employee ID first',
  'taxes.numbers.question': 'Remind {0}?',
  'taxes.numbers.questionText': 'We’ll ask {0} by email for the Social Security number.',
  'taxes.numbers.done': 'We’ve reminded {0}.',
  'taxes.numbers.failed': 'We couldn’t remind {0}',
  'taxes.numbers.failedText': 'Try again in a moment. No one is reminded twice.',
  'taxes.numbers.none': 'No number is missing',
  'taxes.numbers.noneText': 'New hires without one will show up here.',
};
export type Key = keyof typeof en;
