/** A message that files could not be sent. Files that fail together share one notice. */
export interface FailureNotice {
  ids: readonly string[];
  isDismissed?: boolean;
}

/**
 * Returns the notices after a change. `present` are the ids of all files, `failed` those that could
 * not be sent. A notice disappears with the last of its files.
 */
export function nextNotices(
  notices: readonly FailureNotice[],
  present: readonly string[],
  failed: readonly string[],
): readonly FailureNotice[] {
  const kept = notices.filter(({ ids }) => ids.some((id) => present.includes(id)));
  const fresh = failed.filter((id) => !kept.some(({ ids }) => ids.includes(id)));
  if (fresh.length > 0) return [...kept, { ids: fresh }];
  return kept.length < notices.length ? kept : notices;
}
