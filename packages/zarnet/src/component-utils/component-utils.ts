// All of this folder under one name, for other packages. The elements here import the file that they need.
export { isEqual } from 'es-toolkit';
export * from './attributes';
export * from './focus';
export * from './form-values';
export * from './initial-focus';
export * from './list-predicates';
export * from './tree';
export * from './visibility';
