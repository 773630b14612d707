export { benchmarks } from './benchmarks';
export { candidates } from './candidates';
export { jobs } from './jobs';
export { postings } from './postings';
export { hiringPreferences } from './preferences';
