// One name for what every element needs to find its way in the page; the parts lie beside this file.
export { isEqual } from 'es-toolkit';
export * from './focus';
export * from './form-values';
export * from './markup';
export * from './tree';
export * from './visibility';
