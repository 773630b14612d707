export const en = {
  'vandrel.app.time.card.changes.title': 'Changes: {0}',
  'vandrel.app.time.card.changes.none': 'No changes recorded',
  'vandrel.app.time.card.changes.added': 'Added',
  'vandrel.app.time.card.changes.edited': 'Changed',
  'vandrel.app.time.card.changes.by': 'By {0}',
};
export type Key = keyof typeof en;
