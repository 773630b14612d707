import { withPrefix } from '@vandrel/quon/test-ids';

/** How automation knows what integrated applications draw: first the component, then its part. */
export const testIdOf = withPrefix('vandrel', 'app', 'conappmgt', 'component');
