import type { Key } from './texts/en';

const own = 'vandrel.app.time.admin.drawers.AddCommentTaskDrawer.toast.request';

export const toasts = {
  approved: `${own}.approved.message`,
  denied: `${own}.denied.message`,
  partly: 'vandrel.app.time.admin.tasks.partly',
} as const satisfies Record<string, Key>;
