const own = 'vandrel.app.time.timecard.pointstracking';

/** The ids by which the firm's automated tests find the parts of attendance points. */
export const pointsTestIds = {
  add: `${own}.addpoints`,
  row: (index: number) => `${own}.row.${index}`,
  menu: (action: string, index: number) => `${own}.menu.${action}.${index}`,
  form: `${own}.addeditpoints`,
  rule: `${own}.addeditpoints.rulegroup`,
  history: `${own}.viewhistory`,
} as const;
