export const en = {
  'app.time.shared.unassigned': 'Unassigned',
  'app.time.shared.requiredField': 'This field is required.',
  'app.time.shared.useValidFormat': 'Enter a time, such as 8:30 AM.',
  'app.time.shared.thatTimeOverlapsPickAnother': 'This time overlaps with another. Pick a different one.',

  'vandrel.app.time.admin.dialogs.HashVarianceAlertPrompt.title': 'Somebody else was quicker',
  'vandrel.app.time.admin.dialogs.HashVarianceAlertPrompt.content':
    'This was changed while you had it open. Load it again to see what’s new, and decide then.',
  'vandrel.app.time.admin.dialogs.HashVarianceAlertPrompt.action.button.label': 'Load again',
};
export type Key = keyof typeof en;
