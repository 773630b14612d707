import type { DrawerFrameProps } from '@vandrel/framework/kit/drawer-area';

/** What stands at the head of a drawer, with ids for tests and automation. */
export const headOf = (autoId: string, { title, subtitle }: Pick<DrawerFrameProps, 'title' | 'subtitle'>) => ({
  title: <span data-vndlautoid={`${autoId}.title`}>{title}</span>,
  subtitle: subtitle && <span data-vndlautoid={`${autoId}.subtitle`}>{subtitle}</span>,
});
