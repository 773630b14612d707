import { checkPages } from './check-pages';

checkPages(/^(qel|view)-/);
