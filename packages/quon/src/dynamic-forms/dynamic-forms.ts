// Functions for forms that are built from a questionnaire of the server.
export * from './answers';
export * from './constants';
export * from './field-value';
export * from './is-field-hidden';
export * from './rules';
export * from './use-hide-expression';
