import { checkPages } from './check-pages';

// Whatever the others leave.
checkPages(/^(?!qel-|view-|quon-|zrt-[a-r])/);
