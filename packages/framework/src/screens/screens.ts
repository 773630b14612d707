export { FailureBoundary, ScreenFailure } from './failure-boundary';
