export const en = {
  'taxes.numbers.title': 'Missing Social Security numbers',
  'taxes.numbers.why': 'Tax offices need a number for everybody you pay. We can ask your people for theirs by email.',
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
  'taxes.numbers.failedText': 'Please try again in a moment. Nobody is reminded twice.',
  'taxes.numbers.none': 'No number is missing',
  'taxes.numbers.noneText': 'Whoever is hired without one will show here.',
};
export type Key = keyof typeof en;
