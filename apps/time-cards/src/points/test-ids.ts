const idPrefix = 'vandrel.app.time.timecard.pointstracking';

/** The ids by which the firm's automated tests find the parts of attendance points. */
export const pointsTestIds = {
  add: `${idPrefix}.addpoints`,
  row: (index: number) => `${idPrefix}.row.${index}`,
  menu: (action: string, index: number) => `${idPrefix}.menu.${action}.${index}`,
  form: `${idPrefix}.addeditpoints`,
  rule: `${idPrefix}.addeditpoints.rulegroup`,
  history: `${idPrefix}.viewhistory`,
} as const;
