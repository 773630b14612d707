export const en = {
  'vandrel.app.time.many.step.people': 'Add people',
  'vandrel.app.time.many.step.details': 'Add details',
  'vandrel.app.time.many.step.review': 'Review',
  'vandrel.app.time.many.finish': 'Finish',
  'vandrel.app.time.many.ready': 'Done',
  'vandrel.app.time.many.none': 'There is nothing here that you may change for many people.',
  'vandrel.app.time.many.failed': 'We can’t open this right now. Try again.',

  'vandrel.app.time.many.people.list': 'People',
  'vandrel.app.time.many.people.skip': 'Skip the list',
  'vandrel.app.time.many.people.name': 'Name',
  'vandrel.app.time.many.people.number': 'Employee ID',
  'vandrel.app.time.many.people.empty': 'There is nobody for whom this can be done.',
  'vandrel.app.time.many.people.none': 'Choose at least one person.',
  'vandrel.app.time.many.people.failed': 'The list of people couldn’t be refreshed. Try again first.',

  'vandrel.app.time.many.people': 'People',
  'vandrel.app.time.many.others': 'Show {0} more',
  'vandrel.app.time.many.closed': 'Time cards that are closed or locked by then: {0}',
  'vandrel.app.time.many.closed.text': 'Nothing will change for these people:',
  'vandrel.app.time.many.nobodyLeft': 'Nobody is left for whom this can be done. Go back, and choose other people or another day.',

  'vandrel.app.time.many.lost':
    'We can’t tell whether this has arrived. Press “Finish” again once you’re connected: nobody will be changed twice.',
  'vandrel.app.time.many.unsure':
    'We can’t tell whether this has arrived. Check one of these people first: if you press “Finish” again, it may be done twice.',
  'vandrel.app.time.many.done': '{0} People: {1}.',
  'vandrel.app.time.many.nobody': 'Nothing was changed for anybody.',
  'vandrel.app.time.many.earlier':
    'An earlier try had arrived after all, and this is what it has done. What you have changed since then is not in it.',
  'vandrel.app.time.many.changed': 'Done for ({0})',
  'vandrel.app.time.many.refused': 'Not done for ({0})',
  'vandrel.app.time.many.refused.noReason': 'No reason was given.',
  'vandrel.app.time.many.leftOut': 'Left out, as their time cards are closed or locked ({0})',
  'vandrel.app.time.many.tryAgain': 'Try again for these ({0})',
};
export type Key = keyof typeof en;
