import type { FieldPart } from '@vandrel/framework/kit/field';

const page = 'vandrel.app.time.timecarddetails.stage.addeditentry.listview.body';
const missingPunch = 'vandrel.app.time.timecarddetails.stage.grid.shiftgrid.table.shiftrow.missingpunch';

/** By which automated tests of the firm know the parts of an entry. */
export const entryTestIds = {
  entryType: `${page}.entrytype`,
  punchTitle: `${page}.punchtitle`,
  clearPunch: `${page}.clearpunch`,
  punchType: `${page}.punchtype`,
  laborLevels: `${page}.laborlevelassignments.laborlevelselector`,
  workType: `${page}.worktype`,
  nonWorkType: `${page}.nonworktype`,
  notification: `${page}.notification.text`,
} as const;

/** The same for a punch that is missing, in the grid. */
export const missingPunchTestIds = {
  control: missingPunch,
  text: `${missingPunch}.text`,
  cancel: `${missingPunch}.popup.cancel`,
  apply: `${missingPunch}.popup.apply`,
} as const;
const missingParts = { type: 'paytype', time: 'punchtime', date: 'punchdate', note: 'note' } as const;

export interface PunchTestIdOptions {
  /** Of the form. */
  testId: string;
  /** The punch that is missing, where it is added in the grid. */
  missing?: 'in' | 'out';
}

/** Of a punch's field and its parts. All but its type follow the id of the form. */
export const punchTestIds = ({ testId, missing }: PunchTestIdOptions, end: 'in' | 'out', field: keyof typeof missingParts) => ({
  autoId: field === 'type' ? entryTestIds.punchType : `${testId}.${field}.form.${end}`,
  partId(part: FieldPart): string {
    if (part === 'id' && missing === end) return `${missingPunch}.${missingParts[field]}`;
    return field === 'type' ? `${entryTestIds.punchType}.${part}` : `${testId}.${field}.${part}.${end}`;
  },
});
