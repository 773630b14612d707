export const en = {
  'app.time.employee.mileageCalculator.title': 'Business trip',
  'app.time.employee.mileageCalculator.failed': 'We can’t show your trip right now',
  'app.time.employee.mileageCalculator.start.text':
    'Start your trip where you set out. We’ll track the miles from stop to stop, and you submit them at the end.',
  'app.time.employee.mileageCalculator.start.trip': 'Start trip',
  'app.time.employee.mileageCalculator.startNew.text': 'Your last trip is submitted: {0} miles.',
  'app.time.employee.mileageCalculator.startNew.trip': 'Start new trip',
  'app.time.employee.mileageCalculator.underWay': 'Trip in progress',
  'app.time.employee.mileageCalculator.last': 'Last location',
  'app.time.employee.mileageCalculator.here': 'You’re near',
  'app.time.employee.mileageCalculator.stops': 'Stops',
  'app.time.employee.mileageCalculator.miles': 'Miles so far',
  'app.time.employee.mileageCalculator.add-stop': 'Add stop',
  'app.time.employee.mileageCalculator.end-trip': 'End trip',
  'app.time.employee.mileageCalculator.add-stop.trip-controls.trip-details': 'Trip details',
  'app.time.employee.mileageCalculator.add-stop.trip-controls.cancel-trip': 'Cancel trip',
  'app.time.employee.mileageCalculator.full':
    'You’ve reached the limit of {0} stops. End the trip at your next one.',
  'app.time.employee.mileageCalculator.inaccurate':
    'Your device isn’t sure where you are. Wait a moment, or go outside.',
  'app.time.employee.mileageCalculator.ended': 'Your trip is ready to submit: {0} miles.',
  'app.time.employee.mileageCalculator.review': 'Review and submit',
  'app.time.employee.mileageCalculator.locationOff.title': 'Location is off',
  'app.time.employee.mileageCalculator.locationOff.text':
    'Allow the portal to use your location, then try again.',
  'app.time.employee.mileageCalculator.notLocated':
    'Your device couldn’t find your location. Try again outside.',
  'app.time.employee.mileageCalculator.notSaved': 'That didn’t work. Please try again.',
  'app.time.employee.mileageCalculator.refused': 'Your company’s time service didn’t accept this.',
  'app.time.employee.mileageCalculator.held.title': 'This place isn’t saved yet',
  'app.time.employee.mileageCalculator.held.text':
    'We noted your location and will save it when you’re back online.',
  'app.time.employee.mileageCalculator.held.save': 'Save now',
  'app.time.employee.mileageCalculator.held.drop': 'Discard',
  'app.time.employee.mileageCalculator.held.gone':
    'A stop wasn’t saved because its trip no longer exists.',
  'app.time.employee.mileageCalculator.start-trip-toast': 'Your trip has started.',
  'app.time.employee.mileageCalculator.add-stop-toast': 'Your stop is added.',
  'app.time.employee.mileageCalculator.cancel-trip-toast': 'Your trip is canceled.',
  'app.time.employee.mileageCalculator.cancel-trip-warning-prompt-header': 'Cancel this trip?',
  'app.time.employee.mileageCalculator.cancel-trip-warning-prompt-message':
    'The trip and all its stops will be deleted.',
  'app.time.employee.mileageCalculator.cancel-trip-warning-prompt-stay': 'Keep trip',
  'app.time.employee.mileageCalculator.cancel-trip-warning-prompt-leave': 'Cancel trip',

  'app.time.employee.dialogs.locationAccuracyPrompt.title': 'Is this the right place?',
  'app.time.employee.dialogs.locationAccuracyPrompt.description':
    'GPS accuracy is low. You can edit this later in your trip details.',
  'app.time.employee.dialogs.locationAccuracyPrompt.gps-location-header': 'You seem to be near',
  'app.time.employee.dialogs.locationAccuracyPrompt.button.no': 'No',
  'app.time.employee.dialogs.locationAccuracyPrompt.button.yes': 'Yes',

  'app.time.employee.drawers.MileageCalculator.summary.title': 'Trip summary',
  'app.time.employee.drawers.MileageCalculator.summary.back': 'Later',
  'app.time.employee.drawers.MileageCalculator.summary.submit': 'Submit',
  'app.time.employee.drawers.MileageCalculator.summary.submitted':
    'Your trip is submitted. It’s on your time card.',
  'app.time.employee.drawers.MileageCalculator.summary.gone':
    'This trip was submitted or canceled on another device.',
  'app.time.employee.drawers.MileageCalculator.summary.back-warning-prompt-header':
    'Leave this for later?',
  'app.time.employee.drawers.MileageCalculator.summary.back-warning-prompt-message':
    'We’ll keep your trip and its stops. Any unsaved changes here will be lost.',
  'app.time.employee.drawers.MileageCalculator.summary.back-warning-prompt-stay': 'Stay',
  'app.time.employee.drawers.MileageCalculator.summary.back-warning-prompt-leave': 'Leave',
  'app.time.employee.drawers.MileageCalculator.miles': '{0} miles',
  'app.time.employee.drawers.MileageCalculator.route': 'Route',
  'app.time.employee.drawers.MileageCalculator.edit': 'Edit',
  'app.time.employee.drawers.MileageCalculator.stop.first': 'Start',
  'app.time.employee.drawers.MileageCalculator.stop.between': 'Stop {0}',
  'app.time.employee.drawers.MileageCalculator.stop.last': 'End',
  'app.time.employee.drawers.MileageCalculator.details.title': 'Trip details',
  'app.time.employee.drawers.MileageCalculator.details.saved': 'Your trip details are saved.',
  'app.time.employee.drawers.MileageCalculator.type': 'Paid as',
  'app.time.employee.drawers.MileageCalculator.typeMissing': 'Choose how the trip is paid.',
  'app.time.employee.drawers.MileageCalculator.note.label': 'Note',
  'app.time.employee.drawers.MileageCalculator.note.place-holder': 'What was the trip for?',
  'app.time.employee.drawers.MileageCalculator.routeEdit.title': 'Edit route',
  'app.time.employee.drawers.MileageCalculator.routeEdit.text':
    'Correct any address your device got wrong. We’ll recalculate the miles.',
  'app.time.employee.drawers.MileageCalculator.routeEdit.address.placeholder': 'Street and city',
  'app.time.employee.drawers.MileageCalculator.routeEdit.address.missing': 'Enter an address.',
  'app.time.employee.drawers.MileageCalculator.routeEdit.address.suggested': 'Suggested addresses',
  'app.time.employee.drawers.MileageCalculator.routeEdit.address.unknown':
    'We couldn’t find “{0}” on the map. Choose one of the suggested addresses.',
  'app.time.employee.drawers.MileageCalculator.routeEdit.remove': 'Remove {0}',
  'app.time.employee.drawers.MileageCalculator.routeEdit.save.toast': 'Your route is saved.',
};
export type Key = keyof typeof en;
