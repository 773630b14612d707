import { analytics } from '@vandrel/framework/analytics';

const experienceOf = (isNew: boolean) =>
  `Time & Attendance: ${isNew ? 'HTML5 New Experience' : 'Classic'}`;
const bannerAction = 'Time & Attendance Notification Banner';

export const stageAnalytics = analytics(
  { category: 'Time & Attendance' },
  {
    load: (isNewDefault: boolean, tab: string, tabs: readonly string[]) => ({
      action: 'Load Time & Attendance',
      label: experienceOf(isNewDefault),
      area: `Time & Attendance: ${tab}`,
      where: tabs.join(', '),
    }),
    chooseDefault: (isNew: boolean) => ({
      action: bannerAction,
      value: 100,
      label: `Time & Attendance: Make ${isNew ? 'HTML' : 'Classic'} My Default`,
      area: experienceOf(isNew),
      where: '',
      outcome: `Make ${isNew ? 'this' : 'Classic'} my default`,
    }),
    dismiss: (isNewDefault: boolean) => ({
      action: bannerAction,
      value: 101,
      label: `Time & Attendance: Make ${isNewDefault ? 'Classic' : 'HTML'} My Default`,
      area: experienceOf(isNewDefault),
      where: 'X',
      outcome: 'X',
    }),
  },
);
