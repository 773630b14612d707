import type { DocumentRecord } from './records';

/** A request is called by what is asked for. */
export const nameOf = ({ reqTitle, baseName }: DocumentRecord) => reqTitle || baseName;
