export const en = {
  'vandrel.app.time.cards.layout.title': 'Columns',
  'vandrel.app.time.cards.layout.current': 'Columns: {0}',
  'vandrel.app.time.cards.layout.standard': 'Standard',
  'vandrel.app.time.cards.layout.first': 'Default',
  'vandrel.app.time.cards.layout.inForce': 'shown now',
  'vandrel.app.time.cards.layout.makeFirst': 'Make this my default',
  'vandrel.app.time.admin.timecard.summary.content.layouts.success.toast.default': 'Your time cards begin with these columns from now on.',
};
export type Key = keyof typeof en;
