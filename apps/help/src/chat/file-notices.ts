/** Says that files could not be sent, once for all that have failed together. */
export interface FailureNotice {
  ids: readonly string[];
  isDismissed?: boolean;
}

/** `present`: the files that are there, `failed` those of them that could not be sent. A notice goes with the last of its files. */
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
