export { benchmarks } from './benchmarks';
export { jobs } from './jobs';
export { postings } from './postings';
