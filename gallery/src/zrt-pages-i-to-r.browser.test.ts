import { checkPages } from './check-pages';

checkPages(/^zrt-[i-r]/);
