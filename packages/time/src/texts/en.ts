export const en = {
  'app.time.shared.unassigned': 'Unassigned',
  'app.time.shared.requiredField': 'This field is required.',
  'app.time.shared.useValidFormat': 'Enter a time, such as 8:30 AM.',
  'app.time.shared.thatTimeOverlapsPickAnother': 'This time overlaps with another. Pick a different one.',
};
export type Key = keyof typeof en;
