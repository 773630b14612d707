const page = 'vandrel.app.time.timecarddetails.stage.addeditentry.listview.body';
const missingPunch = 'vandrel.app.time.timecarddetails.stage.grid.shiftgrid.table.shiftrow.missingpunch';

/** By which automated tests of the firm know the fields of an entry; those of a punch follow the id of their form. */
export const entryIds = {
  entryType: { form: `${page}.entrytype.form`, id: `${page}.entrytype.id`, option: `${page}.entrytype.option` },
  punchTitle: `${page}.punchtitle`,
  clearPunch: `${page}.clearpunch`,
  punchType: { punch: `${page}.punchtype`, id: `${page}.punchtype.id`, option: `${page}.punchtype.option` },
  time: { form: 'time.form', id: 'time.id' },
  date: { form: 'date.form', id: 'date.id' },
  note: { form: 'note.form', id: 'note.id' },
  laborLevels: `${page}.laborlevelassignments.laborlevelselector`,
  workType: `${page}.worktype`,
  nonWorkType: `${page}.nonworktype`,
  notification: `${page}.notification.text`,
} as const;

/** The same for a punch that is missing, in the grid. */
export const missingPunchIds = {
  control: missingPunch,
  payType: `${missingPunch}.paytype`,
  text: `${missingPunch}.text`,
  time: `${missingPunch}.punchtime`,
  date: `${missingPunch}.punchdate`,
  note: `${missingPunch}.note`,
  cancel: `${missingPunch}.popup.cancel`,
  apply: `${missingPunch}.popup.apply`,
  remove: `${missingPunch}.popup.removepunch`,
} as const;
