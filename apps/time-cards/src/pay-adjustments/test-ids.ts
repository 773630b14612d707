const own = 'vandrel.app.time.timecard.payadjustment';

/** The ids by which the firm's automated tests find the parts of pay adjustments. */
export const adjustmentTestIds = {
  add: `${own}.addbutton.zrtbutton`,
  acknowledgeAll: `${own}.acknowledgeall.zrtbutton`,
  row: (index: number) => `${own}.details.table.row.${index}`,
  menu: {
    edit: (index: number) => `${own}.menu.edit.${index}`,
    acknowledge: (index: number) => `${own}.menu.acknowledge.${index}`,
    undo: (index: number) => `${own}.menu.undoacknowledge.${index}`,
    trip: (index: number) => `${own}.menu.viewtrip.${index}`,
    history: (index: number) => `${own}.menu.viewhistory.${index}`,
    delete: (index: number) => `${own}.menu.delete.${index}`,
  },
  page: {
    acknowledge: `${own}.mobiledetails.footer.acknowledge`,
    undo: `${own}.mobiledetails.footer.undoacknowledge`,
  },
  form: `${own}.addeditform`,
  repeat: `${own}.menu.copyrow.button`,
  dialog: `${own}.addeditdialog.dialog`,
  app: `${own}.addeditapp.app`,
} as const;

export const repeatTestIds = {
  dialog: 'vandrel.app.time.copymodal',
  /** 0 is Sunday. */
  weekday: (day: number) => `vandrel.app.time.copymodal.dayofweek.button.${['SUN', 'MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT'][day]}`,
} as const;
