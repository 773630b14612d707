export { hrCenter } from './checks';
export { events } from './events';
export { goals } from './goals';
export { notes } from './notes';
export { partners } from './partners';
export { performance } from './reviews/performance';
