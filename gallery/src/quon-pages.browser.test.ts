/*
 * Runs checkPages with a pattern for names that start with quon-.
 */
import { checkPages } from './check-pages';

checkPages(/^quon-/);
