import { analytics, leaveAnswerDimensions, outcome } from '@vandrel/framework/analytics';

const places = {
  calculator: 'Dashboard: Mileage Calculator',
  addTrip: 'Dashboard: Mileage Calculator: Add Trip',
  editTrip: 'Dashboard: Mileage Calculator: Edit Trip',
  summary: 'Dashboard: Mileage Calculator: Add Trip: Trip Summary',
  route: 'Dashboard: Mileage Calculator: Edit Trip: Edit Route',
  prompt: 'Dashboard: Add Trip',
};

/** The questions as analytics gets them. */
export const mileagePromptTexts = {
  cancel:
    "Are you sure you want to navigate away from here? If you do, you'll lose your trip and saved stops will be deleted.",
  leave:
    "Are you sure you want to navigate away from here? If you do, you'll lose your unsaved changes.",
  accuracy: 'GPS accuracy is low. You can edit this later in your trip details.',
};

const add = (number: string) => ({
  eventId: `TAA:${number}:20230216`,
  workflow: 'Add Trip Mobile',
});
const edit = (number: string) => ({
  eventId: `TAA:${number}:20230216`,
  workflow: 'Edit Trip Mobile',
});
const stopsOf = (stops: number) => `${stops} Stops`;
const milesOf = (miles: number) => `${miles} Miles`;
const yesOrNo = (value: boolean) => (value ? 'Yes' : 'No');

interface SavedTripFacts {
  stops: number;
  miles: number;
  /** The names of the changed details. */
  changes: string;
  hasNote: boolean;
  hasNewRoute: boolean;
}
const questionEvent = (number: string, place: string, text: string) => ({
  ...add(number),
  action: 'Add Trip: Dirty Prompt Displayed',
  label: 'Dirty Prompt Displayed',
  where: place,
  message: text,
});
const answerEvent = (stays: boolean) => ({
  action: 'Add Trip: Dirty Prompt Selection',
  ...leaveAnswerDimensions(stays),
  control: 'Button',
});

export const mileageAnalytics = analytics(
  { category: 'Time & Attendance', label: 'Mileage Calculator', area: 'Mileage Calculator' },
  {
    startTrip: {
      ...add('0426'),
      action: 'Add Trip: Initiate',
      where: places.calculator,
      control: 'Button',
      leadsTo: places.addTrip,
      controlText: 'Start Trip',
    },
    addStop: ({ isSuccess, stops }: { isSuccess: boolean; stops: number }) => ({
      ...add('0427'),
      action: 'Add Trip: Selections',
      where: places.addTrip,
      outcome: outcome(isSuccess),
      control: 'Button',
      shown: stopsOf(stops),
      controlText: 'Add Stop',
    }),
    errorShown: (title: string, text: string) => ({
      ...add('0427.4'),
      action: 'Add Trip: Error Banner Displayed',
      label: title,
      where: places.addTrip,
      message: text,
    }),
    askForAccuracy: {
      ...add('0427.1'),
      action: 'Add Trip: Location Accuracy Acceptance Displayed',
      where: places.prompt,
      message: mileagePromptTexts.accuracy,
    },
    acceptAccuracy: {
      ...add('0427.2'),
      action: 'Add Trip: Location Accuracy Acceptance Confirmed',
      where: places.prompt,
      message: mileagePromptTexts.accuracy,
      leadsTo: 'Dashboard',
      controlText: 'Yes',
    },
    dismissAccuracy: {
      ...add('0427.3'),
      action: 'Add Trip: Location Accuracy Acceptance Dismissed',
      where: places.prompt,
      message: mileagePromptTexts.accuracy,
      leadsTo: 'Dashboard',
      controlText: 'No',
    },
    endTrip: (stops: number) => ({
      ...add('0428'),
      action: 'Add Trip: Selections',
      where: places.addTrip,
      control: 'Link',
      leadsTo: places.summary,
      shown: stopsOf(stops),
      controlText: 'End Trip',
    }),

    cancelTrip: (stops: number, miles = 0) => ({
      ...add('0431'),
      action: 'Add Trip: Cancel',
      label: undefined,
      where: places.summary,
      control: 'Link',
      leadsTo: places.calculator,
      shown: stopsOf(stops),
      detail: milesOf(miles),
      controlText: 'Cancel trip',
    }),
    askToCancel: (text: string) => ({
      ...questionEvent('0432', places.addTrip, text),
      controlText: 'Cancel trip',
    }),
    answerToCancel: (text: string, stays: boolean) => ({
      ...questionEvent(stays ? '0434' : '0433', places.addTrip, text),
      ...answerEvent(stays),
    }),

    saveTrip: (isSuccess: boolean, stops: number, miles: number) => ({
      ...add('0430'),
      action: 'Add Trip: Save',
      label: 'End Trip: Confirm',
      where: places.summary,
      outcome: outcome(isSuccess),
      control: 'Button',
      leadsTo: places.calculator,
      shown: stopsOf(stops),
      detail: milesOf(miles),
      controlText: 'Submit',
    }),
    leaveSummary: (stops: number) => ({
      ...add('0429'),
      action: 'Add Trip: Selections',
      where: places.summary,
      control: 'Back Arrow',
      leadsTo: places.calculator,
      shown: stopsOf(stops),
      controlText: 'Back',
    }),
    leaveQuestionShown: (text: string) => ({
      ...questionEvent('0429.1', places.summary, text),
      controlText: 'Tripsummary Back',
    }),
    leaveQuestionAnswered: (text: string, stays: boolean) => ({
      ...questionEvent(stays ? '0429.3' : '0429.2', places.summary, text),
      ...answerEvent(stays),
    }),

    editRoute: (stops: number) => ({
      ...edit('0437'),
      action: 'Edit Trip: Selections',
      label: 'Edit Route: Initiate',
      where: places.editTrip,
      control: 'Button',
      leadsTo: places.route,
      shown: stopsOf(stops),
      controlText: 'Edit',
    }),
    cancelRoute: (stops: number) => ({
      ...edit('0441'),
      action: 'Edit Trip: Selections',
      label: 'Edit Route: Cancel',
      where: places.route,
      control: 'Button',
      leadsTo: places.editTrip,
      shown: stopsOf(stops),
      controlText: 'Cancel',
    }),
    saveRoute: (stops: number, isSuccess: boolean) => ({
      ...edit('0442'),
      action: 'Edit Trip: Selections',
      label: 'Edit Route: Save',
      where: places.route,
      outcome: outcome(isSuccess),
      control: 'Button',
      leadsTo: places.editTrip,
      shown: stopsOf(stops),
      controlText: 'Save',
    }),
    cancelDetails: (stops: number, miles: number, hasChanged: boolean) => ({
      ...edit('0444'),
      action: 'Edit Trip: Cancel',
      label: undefined,
      where: places.editTrip,
      control: 'Button',
      leadsTo: places.editTrip,
      shown: stopsOf(stops),
      detail: milesOf(miles),
      controlText: 'Cancel',
      option: yesOrNo(hasChanged),
    }),
    saveDetails: (
      isSuccess: boolean,
      { stops, miles, changes, hasNote, hasNewRoute }: SavedTripFacts,
    ) => ({
      ...edit('0445'),
      action: 'Edit Trip: Save',
      label: undefined,
      where: places.editTrip,
      outcome: outcome(isSuccess),
      control: 'Button',
      62: changes,
      leadsTo: places.calculator,
      shown: stopsOf(stops),
      detail: milesOf(miles),
      summary: yesOrNo(hasNote),
      controlText: 'Save',
      option: yesOrNo(hasNewRoute),
    }),
  },
);
