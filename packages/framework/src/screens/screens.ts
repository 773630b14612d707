export { FailureBoundary, ScreenFailure } from './failure-boundary';
export { OpenScreen } from './open-screen';
export { ScreenView } from './screen-view';
