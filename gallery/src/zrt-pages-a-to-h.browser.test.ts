import { checkPages } from './check-pages';

checkPages(/^zrt-[a-h]/);
