export const en = {
  'vandrel.app.time.cards.layout.title': 'Columns',
  'vandrel.app.time.cards.layout.current': 'Columns: {0}',
  'vandrel.app.time.cards.layout.standard': 'Standard',
  'vandrel.app.time.cards.layout.first': 'Default',
  'vandrel.app.time.cards.layout.inForce': 'shown now',
  'vandrel.app.time.cards.layout.makeFirst': 'Make this my default',
  'vandrel.app.time.cards.layout.manage': 'Manage columns',
  'vandrel.app.time.cards.layout.manageText': 'Choose what you want to see in the time card list.',
  'vandrel.app.time.cards.layout.more': 'More for {0}',
  'vandrel.app.time.cards.layout.show': 'Show these columns',
  'vandrel.app.time.cards.layout.view': 'View',
  'vandrel.app.time.cards.layout.change': 'Edit',
  'vandrel.app.time.cards.layout.copy': 'Copy',
  'vandrel.app.time.cards.layout.delete': 'Delete',
  'vandrel.app.time.cards.layout.deleteHeader': 'Delete this column layout?',
  'vandrel.app.time.cards.layout.deleteText':
    '“{0}” will be deleted. The time cards themselves won’t change.',
  'vandrel.app.time.cards.layout.new': 'New column layout',
  'vandrel.app.time.cards.layout.newCopy': 'Copy column layout',
  'vandrel.app.time.cards.layout.copyOf': 'Copy of ',
  'vandrel.app.time.cards.layout.nameMissing': 'Enter a name.',
  'vandrel.app.time.cards.layout.taken':
    'You already have a column layout with this name. Choose another one.',
  'vandrel.app.time.cards.layout.gone':
    'This column layout no longer exists. It may have been deleted in another window.',
  'vandrel.app.time.cards.layout.columns': 'Column order',
  'vandrel.app.time.cards.layout.columnsText':
    'The employee always comes first. Drag the other columns into the order you want.',
  'vandrel.app.time.cards.layout.columnsFixed': 'Standard columns',
  'vandrel.app.time.cards.layout.fixedText':
    'Everyone has these columns, and they can’t be changed. Copy them to make your own.',
  'vandrel.app.time.cards.layout.take': 'Remove {0}',
  'vandrel.app.time.cards.layout.choose': 'Choose columns',
  'vandrel.app.time.cards.layout.empty': 'Choose at least one column.',
  'vandrel.app.time.cards.layout.type.1': 'Work',
  'vandrel.app.time.cards.layout.type.2': 'Time off',
  'vandrel.app.time.cards.layout.type.3': 'Overtime',
  'vandrel.app.time.cards.layout.type.4': 'Shift differential',
  'vandrel.app.time.cards.layout.type.5': 'Pay adjustment',
  'vandrel.app.time.cards.layout.type.6': 'Total',
  'vandrel.app.time.cards.layout.type.7': 'Approval',
  'vandrel.app.time.admin.timecard.summary.content.layouts.success.toast':
    'Your new column layout is saved.',
  'vandrel.app.time.admin.timecard.summary.content.layouts.success.toast.edit':
    'Your column layout is saved.',
  'vandrel.app.time.admin.timecard.summary.content.layouts.success.toast.default':
    'Your time cards will open with these columns from now on.',
};
export type Key = keyof typeof en;
