export const en = {
  'vandrel.app.time.card.classic.rounded': 'Rounded: {0}',
  'vandrel.app.time.card.classic.actual': 'Punched: {0}',
  'vandrel.app.time.card.classic.scheduled': 'Scheduled: {0}',
  'vandrel.app.time.card.classic.unscheduled': 'none',
  'vandrel.app.time.card.classic.ignored': 'ignored',
  'vandrel.app.time.card.classic.note': 'Note: {0}',
  'vandrel.app.time.card.classic.showMissing': 'Show missing punch',
  'vandrel.app.time.card.classic.more': 'More for this time card',
  'vandrel.app.time.card.classic.calculate': 'Recalculate',
  'vandrel.app.time.card.classic.calculated': 'The time card is recalculated.',
  'vandrel.app.time.card.classic.as': 'Approve as {0}…',
  'vandrel.app.time.card.classic.takeBackAll': 'Remove all approvals…',
  'vandrel.app.time.card.classic.takeBack': 'Remove all approvals for this period?',
  'vandrel.app.time.card.classic.takeBack.text':
    'Every entry on the time card will need to be approved again.',
  'vandrel.app.time.card.classic.takeBack.yes': 'Remove',

  'vandrel.app.time.card.classic.people.search': 'Name or number',
  'vandrel.app.time.card.classic.people.filter': 'Who to show',
  'vandrel.app.time.card.classic.people.filter.active': 'All active employees',
  'vandrel.app.time.card.classic.people.filter.everybody': 'Everyone',
  'vandrel.app.time.card.classic.people.filter.asFound': 'Same as the time card list',
  'vandrel.app.time.card.classic.people.inactive': 'Inactive',
  'vandrel.app.time.card.classic.people.medical': 'Family or medical leave',

  'vandrel.app.time.card.range.views': 'What to show of these days',
  'vandrel.app.time.card.range.summary': 'Summary',
  'vandrel.app.time.card.range.approvals': 'Approvals',
  'vandrel.app.time.card.range.empty': 'Nothing to approve on these days',
  'vandrel.app.time.card.range.adjustmentsOpen': 'Pay adjustments to review: {0}',
  'vandrel.app.time.card.range.adjustmentsSeen': 'All pay adjustments acknowledged',
};
export type Key = keyof typeof en;
