/** For tests and automation. */
export const ids = {
  NEW: 'people.copying.new',
  NEW_BUTTON: 'people.copying.new.button',
  JOBS: 'people.copying.jobs',
  JOB: 'people.copying.job',
  COMPANY: 'people.copying.company',
  PEOPLE: 'people.copying.people',
  CHOOSE: 'people.copying.people.choose',
  CHOOSER: 'people.copying.chooser',
  START: 'people.copying.start',
  DETAILS: 'people.copying.details',
} as const;
