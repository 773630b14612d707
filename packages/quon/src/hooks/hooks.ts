export * from './use-breakpoints';
export * from './use-data-call';
export * from './use-persistent-state';
export * from './use-quon-contexts';
export * from './use-search';
export * from './use-timing';
export * from './use-tracker';
