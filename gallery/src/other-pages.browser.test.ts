import { checkPages } from './check-pages';

// All pages that the other test files don't check.
checkPages(/^(?!qel-|schedule-|view-|quon-|zrt-[a-r])/);
