import { analytics } from '@vandrel/framework/analytics';

const experienceOf = (isNew: boolean) =>
  `Time & Attendance: ${isNew ? 'HTML5 New Experience' : 'Classic'}`;
const banner = (
  value: number,
  application: string,
  isNew: boolean,
  area: string,
  click: string,
) => ({
  action: 'Time & Attendance Notification Banner',
  value,
  label: application,
  area: experienceOf(isNew),
  where: area,
  outcome: click,
});

export const stageAnalytics = analytics(
  { category: 'Time & Attendance' },
  {
    load: (isNewDefault: boolean, tab: string, tabs: readonly string[]) => ({
      action: 'Load Time & Attendance',
      label: experienceOf(isNewDefault),
      area: `Time & Attendance: ${tab}`,
      where: tabs.join(', '),
    }),
    chooseDefault: (isNew: boolean) =>
      banner(
        100,
        `Time & Attendance: Make ${isNew ? 'HTML' : 'Classic'} My Default`,
        isNew,
        '',
        `Make ${isNew ? 'this' : 'Classic'} my default`,
      ),
    dismiss: (isNewDefault: boolean) =>
      banner(
        101,
        `Time & Attendance: Make ${isNewDefault ? 'Classic' : 'HTML'} My Default`,
        isNewDefault,
        'X',
        'X',
      ),
  },
);
