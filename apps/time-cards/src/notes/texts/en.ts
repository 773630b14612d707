export const en = {
  'vandrel.app.time.shared.components.taaNotesModal.title': 'Notes',
  'vandrel.app.time.shared.components.taaNotesModal.manager.label': 'Manager',
  'vandrel.app.time.shared.components.taaNotesModal.unanswered': 'Not answered',
};
export type Key = keyof typeof en;
