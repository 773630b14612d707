/*
 * Runs checkPages for names that start with qel-, schedule- or view-.
 */
import { checkPages } from './check-pages';

checkPages(/^(qel|schedule|view)-/);
