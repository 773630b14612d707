const idPrefix = 'vandrel.app.time.timecard.payadjustment';

/** The ids by which the firm's automated tests find the parts of pay adjustments. */
export const adjustmentTestIds = {
  add: `${idPrefix}.addbutton.zrtbutton`,
  acknowledgeAll: `${idPrefix}.acknowledgeall.zrtbutton`,
  row: (index: number) => `${idPrefix}.details.table.row.${index}`,
  menu: {
    edit: (index: number) => `${idPrefix}.menu.edit.${index}`,
    acknowledge: (index: number) => `${idPrefix}.menu.acknowledge.${index}`,
    undo: (index: number) => `${idPrefix}.menu.undoacknowledge.${index}`,
    trip: (index: number) => `${idPrefix}.menu.viewtrip.${index}`,
    history: (index: number) => `${idPrefix}.menu.viewhistory.${index}`,
    delete: (index: number) => `${idPrefix}.menu.delete.${index}`,
  },
  page: {
    acknowledge: `${idPrefix}.mobiledetails.footer.acknowledge`,
    undo: `${idPrefix}.mobiledetails.footer.undoacknowledge`,
  },
  form: `${idPrefix}.addeditform`,
  repeat: `${idPrefix}.menu.copyrow.button`,
  dialog: `${idPrefix}.addeditdialog.dialog`,
  app: `${idPrefix}.addeditapp.app`,
} as const;

export const repeatTestIds = {
  dialog: 'vandrel.app.time.copymodal',
  /** 0 is Sunday. */
  weekday: (day: number) =>
    `vandrel.app.time.copymodal.dayofweek.button.${['SUN', 'MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT'][day]}`,
} as const;
