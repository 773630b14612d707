/** A message that files could not be sent. Files that fail together share one notice. */
export interface FailureNotice {
  ids: readonly string[];
  isDismissed?: boolean;
}

interface OutgoingFileIds {
  /** The ids of all files that the service hasn't confirmed. */
  fileIds: readonly string[];
  /** The ids of those that could not be sent. */
  failedIds: readonly string[];
}

/** Returns the notices after a change. A notice disappears with the last of its files. */
export function nextNotices(
  notices: readonly FailureNotice[],
  { fileIds, failedIds }: OutgoingFileIds,
): readonly FailureNotice[] {
  const kept = notices.filter(({ ids }) => ids.some((id) => fileIds.includes(id)));
  const newlyFailedIds = failedIds.filter((id) => !kept.some(({ ids }) => ids.includes(id)));
  if (newlyFailedIds.length > 0) return [...kept, { ids: newlyFailedIds }];
  return kept.length < notices.length ? kept : notices;
}
