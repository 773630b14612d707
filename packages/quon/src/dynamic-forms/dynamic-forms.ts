// For forms that are made from a questionnaire of the server; the parts lie beside this file.
export * from './answers';
export * from './constants';
export * from './field-value';
export * from './is-field-hidden';
export * from './rules';
export * from './use-hide-expression';
