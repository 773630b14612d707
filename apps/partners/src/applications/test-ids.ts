import { withPrefix } from '@vandrel/quon/test-ids';

export const testIdOf = withPrefix('vandrel', 'app', 'conappmgt', 'component');
