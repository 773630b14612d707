import type { FieldPart } from '@vandrel/framework/kit/field';

const page = 'vandrel.app.time.timecarddetails.stage.addeditentry.listview.body';
const missingPunch =
  'vandrel.app.time.timecarddetails.stage.grid.shiftgrid.table.shiftrow.missingpunch';

/** The ids by which the firm's automated tests find the parts of an entry. */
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

export const missingPunchTestIds = {
  control: missingPunch,
  text: `${missingPunch}.text`,
  cancel: `${missingPunch}.popup.cancel`,
  apply: `${missingPunch}.popup.apply`,
} as const;
const missingParts = {
  type: 'paytype',
  time: 'punchtime',
  date: 'punchdate',
  note: 'note',
} as const;

export interface PunchTestIdOptions {
  testId: string;
  /** The missing punch, if it is added in the grid. */
  missing?: 'in' | 'out';
}

/**
 * Returns the test ids for a punch field and its parts. All except the type are based on the id of
 * the form.
 */
export const punchTestIds = (
  { testId, missing }: PunchTestIdOptions,
  end: 'in' | 'out',
  field: keyof typeof missingParts,
) => ({
  autoId: field === 'type' ? entryTestIds.punchType : `${testId}.${field}.form.${end}`,
  partId(part: FieldPart): string {
    if (part === 'id' && missing === end) return `${missingPunch}.${missingParts[field]}`;
    return field === 'type'
      ? `${entryTestIds.punchType}.${part}`
      : `${testId}.${field}.${part}.${end}`;
  },
});
