import { checkPages } from './check-pages';

// Whatever the others leave.
checkPages(/^(?!qel-|schedule-|view-|quon-|zrt-[a-r])/);
