import { analytics, leaveAnswer, outcome } from '@vandrel/framework/analytics';

const places = {
  calculator: 'Dashboard: Mileage Calculator',
  addTrip: 'Dashboard: Mileage Calculator: Add Trip',
  editTrip: 'Dashboard: Mileage Calculator: Edit Trip',
  summary: 'Dashboard: Mileage Calculator: Add Trip: Trip Summary',
  route: 'Dashboard: Mileage Calculator: Edit Trip: Edit Route',
  prompt: 'Dashboard: Add Trip',
};

/** What somebody is asked. */
export const prompts = {
  cancel: "Are you sure you want to navigate away from here? If you do, you'll lose your trip and saved stops will be deleted.",
  leave: "Are you sure you want to navigate away from here? If you do, you'll lose your unsaved changes.",
  accuracy: 'GPS accuracy is low. You can edit this later in your trip details.',
};

const add = (number: string) => ({ 5: `TAA:${number}:20230216`, 200: 'Add Trip Mobile' });
const edit = (number: string) => ({ 5: `TAA:${number}:20230216`, 200: 'Edit Trip Mobile' });
const stopsOf = (stops: number) => `${stops} Stops`;
const milesOf = (miles: number) => `${miles} Miles`;
const yesOrNo = (isSo: boolean) => (isSo ? 'Yes' : 'No');
const asked = (number: string, place: string, text: string) => ({
  ...add(number),
  action: 'Add Trip: Dirty Prompt Displayed',
  label: 'Dirty Prompt Displayed',
  32: place,
  70: text,
});
const answered = (stays: boolean) => ({ action: 'Add Trip: Dirty Prompt Selection', ...leaveAnswer(stays), 34: 'Button' });

export const mileageAnalytics = analytics(
  { category: 'Time & Attendance', label: 'Mileage Calculator', 31: 'Mileage Calculator' },
  {
    startTrip: {
      ...add('0426'),
      action: 'Add Trip: Initiate',
      32: places.calculator,
      34: 'Button',
      92: places.addTrip,
      170: 'Start Trip',
    },
    addStop: (isSuccess: boolean, stops: number) => ({
      ...add('0427'),
      action: 'Add Trip: Selections',
      32: places.addTrip,
      33: outcome(isSuccess),
      34: 'Button',
      93: stopsOf(stops),
      170: 'Add Stop',
    }),
    showError: (title: string, text: string) => ({
      ...add('0427.4'),
      action: 'Add Trip: Error Banner Displayed',
      label: title,
      32: places.addTrip,
      70: text,
    }),
    askForAccuracy: {
      ...add('0427.1'),
      action: 'Add Trip: Location Accuracy Acceptance Displayed',
      32: places.prompt,
      70: prompts.accuracy,
    },
    acceptAccuracy: {
      ...add('0427.2'),
      action: 'Add Trip: Location Accuracy Acceptance Confirmed',
      32: places.prompt,
      70: prompts.accuracy,
      92: 'Dashboard',
      170: 'Yes',
    },
    dismissAccuracy: {
      ...add('0427.3'),
      action: 'Add Trip: Location Accuracy Acceptance Dismissed',
      32: places.prompt,
      70: prompts.accuracy,
      92: 'Dashboard',
      170: 'No',
    },
    endTrip: (stops: number) => ({
      ...add('0428'),
      action: 'Add Trip: Selections',
      32: places.addTrip,
      34: 'Link',
      92: places.summary,
      93: stopsOf(stops),
      170: 'End Trip',
    }),

    cancelTrip: (stops: number, miles = 0) => ({
      ...add('0431'),
      action: 'Add Trip: Cancel',
      label: undefined,
      32: places.summary,
      34: 'Link',
      92: places.calculator,
      93: stopsOf(stops),
      127: milesOf(miles),
      170: 'Cancel trip',
    }),
    askToCancel: (text: string) => ({ ...asked('0432', places.addTrip, text), 170: 'Cancel trip' }),
    answerToCancel: (text: string, stays: boolean) => ({ ...asked(stays ? '0434' : '0433', places.addTrip, text), ...answered(stays) }),

    saveTrip: (isSuccess: boolean, stops: number, miles: number) => ({
      ...add('0430'),
      action: 'Add Trip: Save',
      label: 'End Trip: Confirm',
      32: places.summary,
      33: outcome(isSuccess),
      34: 'Button',
      92: places.calculator,
      93: stopsOf(stops),
      127: milesOf(miles),
      170: 'Submit',
    }),
    leaveSummary: (stops: number) => ({
      ...add('0429'),
      action: 'Add Trip: Selections',
      32: places.summary,
      34: 'Back Arrow',
      92: places.calculator,
      93: stopsOf(stops),
      170: 'Back',
    }),
    asked: (text: string) => ({ ...asked('0429.1', places.summary, text), 170: 'Tripsummary Back' }),
    answered: (text: string, stays: boolean) => ({ ...asked(stays ? '0429.3' : '0429.2', places.summary, text), ...answered(stays) }),

    editRoute: (stops: number) => ({
      ...edit('0437'),
      action: 'Edit Trip: Selections',
      label: 'Edit Route: Initiate',
      32: places.editTrip,
      34: 'Button',
      92: places.route,
      93: stopsOf(stops),
      170: 'Edit',
    }),
    cancelRoute: (stops: number) => ({
      ...edit('0441'),
      action: 'Edit Trip: Selections',
      label: 'Edit Route: Cancel',
      32: places.route,
      34: 'Button',
      92: places.editTrip,
      93: stopsOf(stops),
      170: 'Cancel',
    }),
    saveRoute: (stops: number, isSuccess: boolean) => ({
      ...edit('0442'),
      action: 'Edit Trip: Selections',
      label: 'Edit Route: Save',
      32: places.route,
      33: outcome(isSuccess),
      34: 'Button',
      92: places.editTrip,
      93: stopsOf(stops),
      170: 'Save',
    }),
    cancelDetails: (stops: number, miles: number, hasChanged: boolean) => ({
      ...edit('0444'),
      action: 'Edit Trip: Cancel',
      label: undefined,
      32: places.editTrip,
      34: 'Button',
      92: places.editTrip,
      93: stopsOf(stops),
      127: milesOf(miles),
      170: 'Cancel',
      172: yesOrNo(hasChanged),
    }),
    saveDetails: (isSuccess: boolean, stops: number, miles: number, changes: string, hasNote: boolean, hasNewRoute: boolean) => ({
      ...edit('0445'),
      action: 'Edit Trip: Save',
      label: undefined,
      32: places.editTrip,
      33: outcome(isSuccess),
      34: 'Button',
      62: changes,
      92: places.calculator,
      93: stopsOf(stops),
      127: milesOf(miles),
      154: yesOrNo(hasNote),
      170: 'Save',
      172: yesOrNo(hasNewRoute),
    }),
  },
);
