// Exports everything in this folder, for other packages. Elements in this package import the single
// files.
export { isEqual } from 'es-toolkit';
export * from './attributes';
export * from './focus';
export * from './form-values';
export * from './initial-focus';
export * from './list-predicates';
export * from './tree';
export * from './visibility';
