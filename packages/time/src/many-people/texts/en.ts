export const en = {
  'vandrel.app.time.many.step.people': 'Add people',
  'vandrel.app.time.many.step.details': 'Add details',
  'vandrel.app.time.many.step.review': 'Review',
  'vandrel.app.time.many.finish': 'Finish',
  'vandrel.app.time.many.ready': 'Done',
  'vandrel.app.time.many.none': 'You don’t have permission to make bulk changes here.',
  'vandrel.app.time.many.failed': 'We can’t open this right now. Try again.',

  'vandrel.app.time.many.people.list': 'Employees',
  'vandrel.app.time.many.people.skip': 'Skip the list',
  'vandrel.app.time.many.people.name': 'Name',
  'vandrel.app.time.many.people.number': 'Employee ID',
  'vandrel.app.time.many.people.empty': 'No employees can be changed this way.',
  'vandrel.app.time.many.people.droppedOut': 'These employees are no longer selected: {0}',
  'vandrel.app.time.many.people.none': 'Choose at least one employee.',
  'vandrel.app.time.many.people.failed':
    'The employee list couldn’t be refreshed. Refresh it before you continue.',

  'vandrel.app.time.many.people': 'Employees',
  'vandrel.app.time.many.others': 'Show {0} more',
  'vandrel.app.time.many.closed': 'Time cards closed or locked by then: {0}',
  'vandrel.app.time.many.closed.text': 'Nothing will change for these employees:',
  'vandrel.app.time.many.nobodyLeft':
    'There are no employees left to change. Go back and choose other employees or another day.',

  'vandrel.app.time.many.lost':
    'We’re not sure whether your changes went through. Choose “Finish” again when you’re back online: nothing will be changed twice.',
  'vandrel.app.time.many.unsure':
    'We’re not sure whether your changes went through. Check one of these employees first: if you choose “Finish” again, the changes may be made twice.',
  'vandrel.app.time.many.inDoubt':
    'We’re not sure whether your last changes went through. Check one of these employees before you make them again: {0}',
  'vandrel.app.time.many.done': '{0} Employees: {1}.',
  'vandrel.app.time.many.nobody': 'Nothing was changed.',
  'vandrel.app.time.many.earlier':
    'Your earlier attempt went through after all, with these results. Changes you’ve made since then aren’t included.',
  'vandrel.app.time.many.changed': 'Changed ({0})',
  'vandrel.app.time.many.refused': 'Not changed ({0})',
  'vandrel.app.time.many.refused.noReason': 'No reason was given.',
  'vandrel.app.time.many.off': 'They’re already off then, or have asked to be.',
  'vandrel.app.time.many.leftOut': 'Skipped because their time cards are closed or locked ({0})',
  'vandrel.app.time.many.tryAgain': 'Try these again ({0})',
};
export type Key = keyof typeof en;
